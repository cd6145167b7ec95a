// Soft round patches on the ground map: contact shadows below objects, and lamplight.
#include frame

#ifdef VERTEX
uniform vec4 uAt;       // centre and half size, along x and z
out vec2 vUv;

void main() {
    vUv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2. - 1.;
    gl_Position = vec4((vUv * uAt.zw + uAt.xy - uTopRect.xy) / uTopRect.zw * 2. - 1., 0, 1);
}
#endif

#ifdef FRAGMENT
in vec2 vUv;
out vec4 oColor;
uniform float uStrength;

void main() {
    float r = length(vUv);
#ifdef LAMP
    oColor = vec4(0, 0, uStrength * pow(max(1. - r, 0.), 1.6), 1);
#else
    oColor = vec4(1, 1. - uStrength * (1. - smoothstep(.2, 1., r)), 1, 1);
#endif
}
#endif
