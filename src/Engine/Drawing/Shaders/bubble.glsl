// A soap bubble: transparent in the middle, with a coloured rim and the reflection of a window at its upper left.
#include frame
#include place

#ifdef FRAGMENT
in vec3 vPos, vNormal;
in vec4 vColor;
out vec4 oColor;

void main() {
    vec3 n = normalize(vNormal), v = normalize(uEye.xyz - vPos);
    float f = 1. - max(dot(n, v), 0.);
    vec3 right = normalize(cross(vec3(0, 1, 0), -v));
    vec2 q = vec2(dot(n, right), dot(n, cross(-v, right)));
    vec3 c = mix(vec3(.35, .85, 1.), vec3(1., .62, .9), smoothstep(-.4, .8, q.x + n.y * .5));
    float d = length(q), k = dot(q / max(d, .01), vec2(-.64, .77));
    float s = smoothstep(.64, .67, d) * (1. - smoothstep(.79, .82, d)) * smoothstep(.90, .93, k)
        + .8 * smoothstep(.70, .73, d) * (1. - smoothstep(.79, .82, d)) * smoothstep(.955, .97, -k);
    s = min(s, 1.);
    float alpha = max(.10 + .80 * smoothstep(.45, .95, f), s * .92) * vColor.a;
    oColor = vec4(mix(c, vec3(1), s) * alpha, alpha);
}
#endif
