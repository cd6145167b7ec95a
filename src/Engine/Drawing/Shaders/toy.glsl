// Soft vinyl in the sun, and all that effects make of it. One program for each pass and look: a software renderer pays for
// both sides of an if. Passes: OUTLINE draws the ink line, SHADOW the shadow on the ground map, else the toy itself.
#include frame

#if defined(FRAGMENT) && !defined(SHADOW)
in vec3 vPos, vNormal, vFacing, vSky, vLook;
in vec4 vColor;
in vec2 vUv;
in float vHaze;
#endif
#include effects

#ifdef VERTEX
layout(location = 0) in vec3 aPos;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec2 aUv;
#ifdef SKIN
layout(location = 4) in vec4 aSkin;     // two bones, two weights
uniform vec4 uBone[144];                // three rows for each bone, from the mesh at rest to the world
uniform vec4 uTint;
#else
layout(location = 5) in vec4 aRow1;
layout(location = 6) in vec4 aRow2;
layout(location = 7) in vec4 aRow3;
layout(location = 8) in vec4 aTint;
#endif
#ifdef LINED
uniform float _Outline;
#endif
#ifndef SHADOW
out vec3 vPos, vNormal;
out vec3 vFacing;           // how far the surface is turned to the sun, to the eye, and halfway between
out vec3 vSky, vLook;       // the light that doesn't come from the sun, and the way to the eye
out vec4 vColor;
out vec2 vUv;
out float vHaze;
#ifdef MARKED
out vec3 vRest;
#endif
#ifdef FLOOR
out vec3 vSun, vShown;      // the floor is flat and its cells are small: its light changes only from corner to corner
#endif
#endif

void main() {
#ifdef SKIN
    int i = int(aSkin.x) * 3, k = int(aSkin.y) * 3;
    vec4 row1 = uBone[i] * aSkin.z + uBone[k] * aSkin.w;
    vec4 row2 = uBone[i + 1] * aSkin.z + uBone[k + 1] * aSkin.w;
    vec4 row3 = uBone[i + 2] * aSkin.z + uBone[k + 2] * aSkin.w;
    vec4 tint = uTint;
#else
    vec4 row1 = aRow1, row2 = aRow2, row3 = aRow3, tint = aTint;
#endif
    vec4 at = vec4(aPos, 1);
    vec3 p = vec3(dot(row1, at), dot(row2, at), dot(row3, at));
#ifdef SWAY
    p.xz += vec2(.06, .03) * p.y * sin(uMisc.x * 2.2 + p.x * 1.3 + p.z * .9);
#endif
    p = moved(p);
#ifdef SHADOW
    p -= uSun.xyz * ((p.y - uSun.w) / uSun.y);
    gl_Position = vec4((p.xz - uTopRect.xy) / uTopRect.zw * 2. - 1., 0, 1);
#else
    vNormal = normalize(vec3(dot(row1.xyz, aNormal), dot(row2.xyz, aNormal), dot(row3.xyz, aNormal)));
    vPos = p;
    vLook = normalize(uEye.xyz - p);
    vFacing = vec3(dot(vNormal, uSun.xyz), dot(vNormal, vLook), dot(vNormal, normalize(uSun.xyz + vLook)));
    vHaze = hazeAt(p);
    handOn(p);
    vColor = aColor * tint;
    vUv = aUv;
    vSky = mix(uGround.rgb, uSky.rgb, vNormal.y * .5 + .5);
#ifdef MARKED
    vRest = aPos;
#endif
#ifdef FLOOR
    float l = vFacing.x;
    vSky *= vColor.rgb;
    vSun = vColor.rgb * uSunColor.rgb * (smoothstep(-.06, .20, l) * (.82 + .18 * l));
    vShown = shown(mix(vSky + vSun, uHaze.rgb, vHaze));
#endif
#if defined(OUTLINE) && defined(LINED)
    p += vNormal * _Outline;
#endif
    gl_Position = uView * vec4(p, 1);
#ifdef OUTLINE
#ifndef LINED
    vec2 d = (uView * vec4(vNormal, 0)).xy * vec2(uMisc.y, 1);
    gl_Position.xy += normalize(d + 1e-6) / vec2(uMisc.y, 1) * uMisc.z * gl_Position.w * step(.75, aColor.a);
#endif
    gl_Position.z += .0006 * gl_Position.w;
#endif
#endif
}
#endif

#ifdef FRAGMENT
out vec4 oColor;
#ifdef SHADOW
void main() { oColor = vec4(0); }
#else
#ifdef TEXTURED
uniform sampler2D uAlbedo;
uniform vec4 uAlbedoPlace;

vec3 albedo() {
    vec3 texel = texture(uAlbedo, vUv * uAlbedoPlace.zw + uAlbedoPlace.xy).rgb;
    return texel * texel;
}
#else
float albedo() { return 1.; }
#endif

#if defined(FLOOR) && defined(BRIGHT) && !defined(TEXTURED)
in vec3 vShown;

void main() { oColor = vec4(vShown, 1); }
#elif defined(FLOOR) && !defined(OUTLINE)
in vec3 vSun;

void main() {
    vec3 g = ground();
    vec3 c = vSky + vSun * g.r;
#ifdef LAMPS
    c += vColor.rgb * lamp * (g.b * fEye.w);
#endif
    c *= g.g * albedo();
    oColor = vec4(shown(mix(c, fHaze.rgb, vHaze)), 1);
}
#else
#ifdef FINE
uniform float _ProbeScaler, _LumLerp;       // how strongly the sky is mirrored, and how grey
#endif

void main() {
#ifdef DISSOLVE
    if (left() < 0.) discard;
#endif
    vec3 base = vColor.rgb * albedo();
#ifdef OUTLINE
    vec4 seen = inked(base * base * .35 + vec3(.018, .008, .035));
#else
    // Between corners the normal is too short, and all that was made of it.
    float longer = inversesqrt(dot(vNormal, vNormal));
    vec3 n = vNormal * longer, facing = vFacing * longer;
    float l = facing.x, lit = smoothstep(-.06, .20, l) * (.82 + .18 * l), e = 1. - max(facing.y, 0.);
    vec3 c = base * (vSky + fSunColor * lit);
#ifdef LAMPS
    c += base * lamp * (fEye.w * .8 * ground().b);
#endif
#ifndef SIMPLE
    c += fRim.rgb * (e * e * e * smoothstep(-.3, .6, n.y + .3 * l) * (.25 + base));
    float gloss = fRim.a;
#ifdef METAL
    gloss *= 2.;
#endif
    c += fSunColor * (gloss * smoothstep(.90, .97, facing.z) * step(.75, vColor.a));
#endif
#ifdef FINE
    // Vinyl mirrors the sky with its clouds, most where one looks along it.
    vec3 r = reflect(-vLook, n);
    vec3 sky = mix(fHaze.rgb, vec3(.25, .48, .85), smoothstep(-.1, .8, r.y)) + smoothstep(.0, .35, sin(r.x * 5. + sin(r.z * 4.)) * sin(r.z * 6. + 1.)) * .5;
    sky = mix(sky, vec3(dot(sky, vec3(.3, .59, .11))), _LumLerp) * (fSky + fSunColor);
    c += sky * (_ProbeScaler * (.09 + .8 * e * e) * smoothstep(-.2, .3, r.y) * step(.75, vColor.a));
#endif
    c = mix(base * 1.6 + .05, c, smoothstep(.1, .4, vColor.a));
    vec4 seen = changed(c, base, e);
#endif
    oColor = vec4(shown(mix(seen.rgb, fHaze.rgb, vHaze)) * seen.a, seen.a);
}
#endif
#endif
#endif
