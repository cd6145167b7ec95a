// Temporary effects on an object: they move its vertices, remove parts of it, and change the colours of its surface and its outline. Each
// is turned on by a word that its shader defines. Without one, everything stays as it is.
#if defined(DISSOLVE) || defined(FROST) || defined(FLASH)
#define MARKED              // the pattern depends on positions on the object itself, so that it moves with the object
#endif

#ifdef VERTEX
#ifdef FLATTEN
uniform float _PlaneY;
uniform vec4 _LightFactor;
#endif

vec3 moved(vec3 p) {
#ifdef FLATTEN
    float height = p.y - _PlaneY;
    p.xz -= _LightFactor.xz * height;
    p.y = _PlaneY + .02 + .05 * height;     // a little height remains, so that the upper side covers the lower one
#endif
    return p;
}
#endif

#if defined(FRAGMENT) && !defined(SHADOW)
#if defined(FADE) || defined(STATE)
uniform vec4 _Color;
#endif
#ifdef RIM
uniform vec4 _RimColor;
#endif
#ifdef HIDE
uniform float _TimeFlow;
#endif
#ifdef LINED
uniform vec4 _OutLineColor;
#endif
#ifdef FLASH
uniform float _Flash;
#endif
#if defined(DISSOLVE) || defined(FROST)
uniform float _Amount, _StartAmount;
uniform vec4 _DissolveColor;

float spot(vec3 p) { return fract(sin(dot(p, vec3(12.9898, 78.233, 37.719))) * 43758.5453); }
float cloud(vec3 p) {
    vec3 i = floor(p), f = smoothstep(0., 1., p - i);
    vec2 o = vec2(0, 1);
    vec4 x = mix(vec4(spot(i), spot(i + o.xyx), spot(i + o.xxy), spot(i + o.xyy)),
        vec4(spot(i + o.yxx), spot(i + o.yyx), spot(i + o.yxy), spot(i + o.yyy)), f.x);
    return mix(mix(x.x, x.y, f.y), mix(x.z, x.w, f.y), f.z);
}
#endif
#ifdef MARKED
in vec3 vRest;
#endif

#ifdef DISSOLVE
// How far a point is from being dissolved; below 0 it is gone.
float left() { return cloud(vRest * 9.) - _Amount * 1.05; }
#endif

#ifdef STATE
// The part of the tint above 1 covers the object's own colours.
vec3 tinted(vec3 c) {
    float over = clamp(max(max(_Color.r, _Color.g), _Color.b) - 1., 0., 1.);
    vec3 tint = min(_Color.rgb, 1.);
    return mix(c * tint * tint, _Color.rgb / (1. + over), over);
}
#endif

vec4 inked(vec3 c) {
    float alpha = 1.;
#ifdef LINED
    c = _OutLineColor.rgb * _OutLineColor.rgb;
#endif
#ifdef GREY
    c = vec3(dot(c, vec3(.3, .59, .11)));
#endif
#ifdef STATE
    c = mix(c, tinted(c), .15);
#endif
#ifdef FADE
    alpha = min(_Color.a * 2., 1.);
#endif
#ifdef RIM
    c = _RimColor.rgb * _RimColor.rgb;
#endif
#ifdef HIDE
    alpha = .7;
#endif
    return vec4(c, alpha);
}

// e: 0 where the surface faces the camera, 1 at its edges.
vec4 changed(vec3 c, float e) {
    float alpha = 1.;
#ifdef GREY
    c = vec3(dot(c, vec3(.3, .59, .11)));
#endif
#ifdef STATE
    c = tinted(c);
#endif
#ifdef BLINK
    c = mix(c, vec3(1), .08 + .42 * smoothstep(-.2, .9, sin(uMisc.x * 13.)));    // two flashes per second: faster ones can cause seizures
#endif
#ifdef FLASH
    c += vec3(1., .95, .8) * (1. - smoothstep(0., .22, abs(vRest.y + .5 * vRest.x - mix(-1.2, 2.4, _Flash))));
#endif
#ifdef DISSOLVE
    c = mix(_DissolveColor.rgb * _DissolveColor.rgb, c, smoothstep(0., .06 + _StartAmount, left()));
#endif
#ifdef FROST
    // The ice climbs from the feet, with a bright rim.
    float ice = _Amount * 2.1 - vRest.y - .5 * cloud(vRest * 5.);
    vec3 frozen = mix(c, vec3(.42, .74, 1.), .52) + vec3(.9) * e * e + smoothstep(.66, .74, cloud(vRest * 17.)) * .5;
    c = mix(c, frozen, smoothstep(0., .05, ice));
    c = mix(c, _DissolveColor.rgb, (1. - smoothstep(0., .10 + _StartAmount, abs(ice - .03))) * step(_Amount, .99));
#endif
#ifdef FADE
    c *= _Color.rgb * 2.;
    alpha = min(_Color.a * 2., 1.);
#endif
#ifdef RIM
    c = mix(c, _RimColor.rgb, e * e);
    alpha = .55 + .45 * e;
#endif
#ifdef HIDE
    c = mix(c, vec3(.75, .9, 1.), .15 + .6 * e * e);
    alpha = .42 + .5 * e * e + .12 * smoothstep(.6, 1., sin(vPos.y * 7. - _TimeFlow * 4.));
#endif
    return vec4(c, alpha);
}
#endif
