// The sea around a map, the rims of its holes, and the puddles, ice and ashes on its ground. The map for the sea and the rims holds: r
// the distance to the shore (.5 at the shore, .25 per cell), g the cells of holes, b the distance again, precise enough for the edges of
// foam (1 at the shore, 1.6 per cell). Cells are blurred, so that a threshold of one half gives them round corners.
#define ON_MAP
#include frame
#include place

#ifdef FRAGMENT
in vec3 vPos, vNormal;
in vec4 vColor;
in vec2 vUv;
flat in vec2 fMapScale;
flat in vec4 fEye, fHaze;
flat in vec3 fSunColor, fSky, fHazeRange;
flat in float fTime;
out vec4 oColor;
uniform sampler2D _MainTex;
uniform vec4 _Shallow, _Deep, _Foam;

// An approximate sine made of parabolas, which takes a tenth of the time.
float wave(float x) {
    float f = fract(x * .1591549) - .5;
    return f * (16. * abs(f) - 8.);
}

vec3 shown(vec3 c) {
    c = mix(c, fHaze.rgb, fHazeRange.z * smoothstep(fHazeRange.x, fHazeRange.y, distance(vPos, fEye.xyz)));
    return sqrt(max(corrected(c, fHaze.a), 0.));
}

#ifndef SEA
vec3 light() {
    vec3 g = ground();
    vec3 c = mix(vec3(.55, .55, .75), vec3(1), g.r);
#ifdef LAMPS
    c = c * mix(vec3(1), fSunColor + fSky, fEye.w) + lamp * (g.b * fEye.w * .6);
#endif
    return c * g.g;
}
#endif

#ifdef SEA
void main() {
    vec2 p = vPos.xz;
    vec3 map = texture(_MainTex, vUv).rgb;
    float t = fTime, shore = map.r, e = map.b;
    vec3 c = mix(_Deep.rgb, _Shallow.rgb, smoothstep(.02, .46, shore));
#ifndef SIMPLE
    float w = wave(p.x * 1.7 + wave(p.y * 1.3 + t * .5) * 1.4) * wave(p.y * 3.1 + wave(p.x * 1.1 - t * .4) * 1.6);
    c = mix(c, _Foam.rgb, smoothstep(.90, .93, w) * .26);
    e += .077 * wave(p.x * 5. + t) * wave(p.y * 5. - t);
#endif
#ifdef FINE
    // Light patterns on the shallow ground, and the glitter of the sun.
    vec2 q = p * 2.6 + vec2(sin(p.y * 2.1 + t * .9), sin(p.x * 2.3 - t * .8)) * .7;
    float net = 1. - abs(sin(q.x + sin(q.y * 1.3 - t * .5))), glint = sin(p.x * 9. + 2. * sin(p.y * 3. + t)) * sin(p.y * 13. + 2. * sin(p.x * 4. - t * 1.3));
    vec3 play = vec3(.30, .34, .26) * (net * net * net * smoothstep(.05, .45, shore)) + vec3(.9) * smoothstep(.94, .98, glint) * (1. - smoothstep(.30, .45, shore));
    c += play * (1. - smoothstep(fHazeRange.x, fHazeRange.y, distance(vPos, fEye.xyz) * 1.3));     // in the distance it would only flicker
#endif
    c = mix(c, _Foam.rgb, smoothstep(.757, .808, e) + .5 * smoothstep(.328, .360, e) * (1. - smoothstep(.488, .520, e)));
    vec3 g = ground();
    c *= mix(vec3(.52, .56, .72), vec3(1), g.r) * (g.g * .5 + .5);
#ifdef LAMPS
    c = c * mix(vec3(1), fSunColor + fSky, fEye.w) + lamp * (g.b * fEye.w * .5);
#endif
    oColor = vec4(shown(c), 1);
}
#elif defined(RIMS)
void main() {
    float hole = texture(_MainTex, vUv).g;
    if (hole < .24 || hole > .56) discard;
    vec3 c = mix(vec3(.62, .36, .20), mix(vec3(1., .90, .66), vec3(.80, .52, .36), smoothstep(.47, .50, hole)), smoothstep(.26, .30, hole));
    oColor = vec4(shown(c * light()), 1);
}
#else
// Oil, ice, water and ashes each have their own channel of the map and their own program. Where liquids
// meet, the one with the largest amount is visible.
void main() {
    vec2 p = vPos.xz;
    vec4 m = texture(_MainTex, vUv + .10 * vec2(wave(p.y * 2.7), wave(p.x * 2.7 + 2.)) * fMapScale);
    float k = max(max(m.r, m.g), m.b);
#ifdef ASHES
    // Ashes have no sharp edge, but thin out in flakes.
    float flakes = sin(p.x * 9. + sin(p.y * 7.) * 2.) * sin(p.y * 11. + sin(p.x * 5.) * 2.), burnt = smoothstep(.26, .62, m.a + flakes * .06);
    if (k >= .5 || burnt <= 0.) discard;
    vec4 c = vec4(mix(vec3(.16, .10, .19), vec3(.055, .035, .075), smoothstep(.3, .9, m.a + flakes * .12)), burnt * .88);
#else
    float edge = 1. - smoothstep(.54, .57, k), glint = smoothstep(.80, .84, wave((p.x + p.y * .55) * 3.6)) * smoothstep(.60, .66, k);
#ifdef OIL
    if (k < .5 || m.r < k) discard;
    vec4 c = vec4(mix(vec3(.020, .105, .105), vec3(.012, .040, .050), smoothstep(.52, .95, k))
        + (1. - smoothstep(0., .035, abs(k - .66))) * vec3(.060, .090, .020) + glint * vec3(.020, .060, .055) + edge * vec3(.02, .10, .09), 1);
#elif defined(ICE)
    if (k < .5 || m.g < k || m.r == k) discard;
    vec4 c = vec4(mix(vec3(.42, .80, .95), vec3(.62, .92, 1.), smoothstep(.6, .9, k)) + glint * .3 + edge * .4, .86 + edge * .14);
#else
    if (k < .5 || max(m.r, m.g) == k) discard;
    float w = sin(p.x * 5. + fTime * 1.5) * sin(p.y * 6. - fTime * 1.2);
    vec4 c = vec4(mix(vec3(.24, .86, .96), vec3(.06, .58, .82), smoothstep(.52, .9, k)) + glint * .3, .80);
    c = mix(c, vec4(.92, 1., 1., .95), max(edge, .5 - .5 * smoothstep(0., .02, abs(k - .68 + w * .03))));
#endif
#endif
    oColor = vec4(shown(c.rgb * light()) * c.a, c.a);
}
#endif
#endif
