// The sea round the island, and puddles on it. The map holds: r the distance to the shore (.5 at the shore, .25 a cell),
// g, b and a the cells of oil, ice and holes, blurred; cut at one half they become puddles and holes with round corners.
#include frame
#include place

#ifdef FRAGMENT
in vec3 vPos, vNormal;
in vec4 vColor;
out vec4 oColor;
uniform sampler2D _MainTex;
uniform vec4 _MapRect, _Shallow, _Deep, _Foam;

#ifdef SEA
void main() {
    vec2 p = vPos.xz;
    float t = uMisc.x, shore = texture(_MainTex, (p - _MapRect.xy) / _MapRect.zw).r;
    vec3 c = mix(_Deep.rgb, _Shallow.rgb, smoothstep(.02, .46, shore));
    float w = sin(p.x * 1.7 + sin(p.y * 1.3 + t * .5) * 1.4) * sin(p.y * 3.1 + sin(p.x * 1.1 - t * .4) * 1.6);
    c = mix(c, _Foam.rgb, smoothstep(.90, .93, w) * .26);
    float e = shore + .012 * sin(p.x * 5. + t) * sin(p.y * 5. - t);
    c = mix(c, _Foam.rgb, smoothstep(.462, .470, e) + .5 * smoothstep(.395, .40, e) * smoothstep(.425, .42, e));
    vec3 g = ground(vPos);
    c *= mix(vec3(.52, .56, .72), vec3(1), g.r) * (g.g * .5 + .5) * mix(vec3(1), uSunColor.rgb + uSky.rgb, uEye.w);
    c += lamp * g.b * uEye.w * .5;
    oColor = vec4(shown(haze(c, vPos)), 1);
}
#else
void main() {
    vec2 p = vPos.xz;
    vec3 m = texture(_MainTex, (p + .10 * sin(p.yx * 2.7 + vec2(0, 2)) - _MapRect.xy) / _MapRect.zw).rgb;
    float k = max(m.g, m.b), hole = texture(_MainTex, (p - _MapRect.xy) / _MapRect.zw).a;
    bool rim = hole > .24 && hole < .56;
    if (k < .5 && !rim) discard;
    float edge = smoothstep(.57, .54, k), glint = smoothstep(.80, .84, sin((p.x + p.y * .55) * 3.6)) * smoothstep(.60, .66, k);
    vec3 oil = mix(vec3(.105, .045, .17), vec3(.040, .020, .075), smoothstep(.52, .95, k))
        + smoothstep(.035, .0, abs(k - .66)) * vec3(.055, .025, .085) + glint * vec3(.035, .028, .060) + edge * vec3(.07, .03, .12);
    vec3 ice = mix(vec3(.42, .80, .95), vec3(.62, .92, 1.), smoothstep(.6, .9, k)) + glint * .3 + edge * .4;
    vec3 g = ground(vPos);
    vec3 light = mix(vec3(.55, .55, .75), vec3(1), g.r) * mix(vec3(1), uSunColor.rgb + uSky.rgb, uEye.w) + lamp * g.b * uEye.w * .6;
    vec3 c = m.g > m.b ? oil : ice;
    if (rim) c = mix(vec3(.62, .36, .20), mix(vec3(1., .90, .66), vec3(.80, .52, .36), smoothstep(.47, .50, hole)), smoothstep(.26, .30, hole));
    oColor = vec4(shown(haze(c * light * g.g, vPos)), 1);
}
#endif
#endif
