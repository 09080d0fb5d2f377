// What can't be used now: the picture without its colours. Textures hold premultiplied colours.
precision mediump float;

uniform sampler2D u_texture;

varying vec4 v_color;
varying vec2 v_texCoord;

void main() {
    vec4 colour = texture2D(u_texture, v_texCoord) * v_color;
    float grey = dot(colour.rgb, vec3(0.299, 0.587, 0.114));
    gl_FragColor = vec4(vec3(grey), colour.a);
}
