// Rivers on the map: a net of light drifts over blue-green places, the banks stay as they are. The map fills the
// screen, so this reads the picture only once and does without sines.
precision mediump float;

uniform sampler2D u_texture;
uniform float u_time;

varying vec4 v_color;
varying vec2 v_texCoord;

void main() {
    vec4 colour = texture2D(u_texture, v_texCoord);
    float water = clamp((min(colour.g, colour.b) - colour.r) * 8.0 - 0.3, 0.0, 1.0);
    // The painted waves bend the net, or it would look woven.
    float bend = colour.b * 6.0;
    vec2 net = fract(vec2(v_texCoord.x * 9.0 + v_texCoord.y * 34.0 + u_time * 0.3 + bend,
                          v_texCoord.y * 26.0 - v_texCoord.x * 12.0 - u_time * 0.2 + bend)) - 0.5;
    colour.rgb += water * (dot(net, net) * 0.35 - 0.06);
    gl_FragColor = colour * v_color;
}
