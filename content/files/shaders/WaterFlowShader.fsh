// Rivers on the map: only blue-green places sway, the banks stay where they are.
precision mediump float;

uniform sampler2D u_texture;
uniform float u_time;

varying vec4 v_color;
varying vec2 v_texCoord;

void main() {
    vec4 still = texture2D(u_texture, v_texCoord);
    float water = smoothstep(0.04, 0.16, min(still.g, still.b) - still.r);
    vec2 sway = vec2(sin(v_texCoord.y * 90.0 + u_time * 2.0), cos(v_texCoord.x * 70.0 + u_time * 1.6));
    vec4 moved = texture2D(u_texture, v_texCoord + sway * 0.0022 * water);
    float glint = water * 0.05 * sin(u_time * 2.4 + v_texCoord.x * 160.0 + v_texCoord.y * 120.0);
    gl_FragColor = vec4(moved.rgb + glint * moved.a, moved.a) * v_color;
}
