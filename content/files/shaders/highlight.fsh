// What is pressed or chosen: brighter, but never beyond its own opacity.
precision mediump float;

uniform sampler2D u_texture;

varying vec4 v_color;
varying vec2 v_texCoord;

void main() {
    vec4 colour = texture2D(u_texture, v_texCoord) * v_color;
    gl_FragColor = vec4(min(colour.rgb * 1.35 + 0.08 * colour.a, vec3(colour.a)), colour.a);
}
