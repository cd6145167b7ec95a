// Darkens the corners of the image.
#ifdef VERTEX
uniform vec4 uAt;       // centre and half size of the image
out vec2 vUv;

void main() {
    vUv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2. - 1.;
    gl_Position = vec4(vUv * uAt.zw + uAt.xy, 0, 1);
}
#endif

#ifdef FRAGMENT
in vec2 vUv;
out vec4 oColor;
uniform float uAmount;

void main() { oColor = vec4(mix(vec3(1), vec3(.70, .62, .80), uAmount * smoothstep(.6, 1.7, dot(vUv * vec2(.80, .86), vUv))), 1); }
#endif
