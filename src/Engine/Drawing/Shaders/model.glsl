// Models in the light of the scene, with all effects. Each pass and each look has its own program, because a software renderer runs both
// branches of an if. Passes: OUTLINE draws the outline, SHADOW the shadow on the ground map, otherwise the model itself is drawn.
//
// With software rendering, reading the uniforms for each pixel takes longer than computing the light. So the vertices compute the colour of
// the surface in each light, including haze and colour correction, and the fragments only determine how strong each light is.
#include frame

#if defined(FRAGMENT) && !defined(SHADOW)
in vec3 vPos;
in vec2 vUv;
#endif
#include effects

#ifdef VERTEX
layout(location = 0) in vec3 aPos;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec2 aUv;
#ifdef SKIN
layout(location = 4) in vec4 aSkin;     // two bones, two weights
uniform vec4 uBone[144];                // three matrix rows for each bone, from the mesh in its rest pose to the world
uniform vec4 uTint;
#ifdef OUTLINE
uniform vec4 uOutline;                  // a colour for the outline, or transparent for the usual one
#endif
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
out vec3 vPos;
out vec2 vUv;
#ifdef MARKED
out vec3 vRest;
#endif
#ifdef OUTLINE
out vec3 vInk;
#else
out vec3 vSky, vSun, vLamp;     // the surface in the light of the sky, the sun and a lamp
#ifdef FLOOR
out vec3 vFar, vShown;
#else
out vec3 vRim, vShine;          // light from behind, and the sun's reflection
out vec3 vNormal;
out vec3 vFacing;               // how much the surface faces the sun, the camera, and the direction halfway between
#ifdef FINE
out vec3 vLook;
out float vMirror;
#endif
#endif
#endif

// Applies colour correction and haze, but doesn't add the colour of the haze itself.
vec3 seen(vec3 c, float haze) { return corrected(c, uHaze.a) * (1. - haze); }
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
    vec3 n = normalize(vec3(dot(row1.xyz, aNormal), dot(row2.xyz, aNormal), dot(row3.xyz, aNormal)));
    vec4 surface = aColor * tint;
    vec3 base = surface.rgb;
    float haze = hazeAt(p);
    vec3 far = corrected(uHaze.rgb, uHaze.a) * haze;
    vPos = p;
    vUv = aUv;
#ifdef MARKED
    vRest = aPos;
#endif
#ifdef OUTLINE
    vec3 ink = base * base * .35 + vec3(.018, .008, .035);
    float width = uMisc.z;
#ifdef SKIN
    ink = mix(ink, uOutline.rgb * uOutline.rgb, uOutline.a);
    width *= 1. + 1.5 * uOutline.a;
    gl_ClipDistance[0] = p.y - uSun.w + .1;     // cuts off what is below the floor, if enabled
#endif
    vInk = seen(ink, haze) + far;
#ifdef LINED
    gl_Position = uView * vec4(p + n * _Outline, 1);
#else
    gl_Position = uView * vec4(p, 1);
    vec2 d = (uView * vec4(n, 0)).xy * vec2(uMisc.y, 1);
    gl_Position.xy += normalize(d + 1e-6) / vec2(uMisc.y, 1) * width * gl_Position.w * step(.75, aColor.a);
#endif
    gl_Position.z += .0006 * gl_Position.w;
#else
    vTop = topAt(p);
    vec3 sky = base * mix(uGround.rgb, uSky.rgb, n.y * .5 + .5), sun = base * uSunColor.rgb;
#ifdef FLOOR
    // The floor is flat and its cells are small, so its lighting is computed only for the vertices.
    float l = dot(n, uSun.xyz);
    vSky = seen(sky, haze);
    vSun = seen(sun * (smoothstep(-.06, .20, l) * (.82 + .18 * l)), haze);
    vLamp = seen(base * lamp * uEye.w, haze);
    vFar = far;
    vShown = sqrt(max(vSky + vSun + far, 0.));
#else
    // Glowing surfaces need no light.
    float painted = smoothstep(.1, .4, surface.a), gloss = uRim.a * step(.75, surface.a);
#ifdef METAL
    gloss *= 2.;
#endif
    vSky = seen(mix(base * 1.6 + .05, sky, painted), haze) + far;
    vSun = seen(sun * painted, haze);
    vLamp = seen(base * lamp * (uEye.w * .8 * painted), haze);
    vRim = seen(uRim.rgb * (.25 + base) * painted, haze);
    vShine = seen(uSunColor.rgb * gloss, haze);
    vec3 look = normalize(uEye.xyz - p);
    vNormal = n;
    vFacing = vec3(dot(n, uSun.xyz), dot(n, look), dot(n, normalize(uSun.xyz + look)));
#ifdef FINE
    vLook = look;
    vMirror = step(.75, surface.a) * (1. - haze);
#endif
#endif
    gl_Position = uView * vec4(p, 1);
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
#elif defined(FLOOR)
in vec3 vSky, vSun, vLamp, vFar;

void main() {
    vec3 g = ground(), c = vSky + vSun * g.r;
#ifdef LAMPS
    c += vLamp * g.b;
#endif
    oColor = vec4(sqrt(max(c * (g.g * albedo()) + vFar, 0.)), 1);
}
#elif defined(OUTLINE)
in vec3 vInk;

void main() {
#ifdef DISSOLVE
    if (left() < 0.) discard;
#endif
    vec4 c = inked(vInk);
    oColor = vec4(sqrt(max(c.rgb, 0.)) * c.a, c.a);
}
#else
in vec3 vSky, vSun, vLamp, vRim, vShine, vNormal, vFacing;
#ifdef FINE
in vec3 vLook;
in float vMirror;
uniform float _ProbeScaler, _LumLerp;       // how strongly the sky is reflected, and how grey
#endif

void main() {
    // Between vertices the interpolated normal is too short, and so is everything computed from it.
    float longer = inversesqrt(dot(vNormal, vNormal));
    vec3 n = vNormal * longer, facing = vFacing * longer;
    float l = facing.x, e = 1. - max(facing.y, 0.);
    vec3 c = vSky + vSun * (smoothstep(-.06, .20, l) * (.82 + .18 * l));
#ifdef LAMPS
    c += vLamp * ground().b;
#endif
    c *= albedo();
#ifndef SIMPLE
    c += vRim * (e * e * e * smoothstep(-.3, .6, n.y + .3 * l)) + vShine * smoothstep(.90, .97, facing.z);
#endif
#ifdef FINE
    // Smooth surfaces reflect the sky with its clouds, most of all at a flat angle.
    vec3 r = reflect(-vLook, n);
    vec3 sky = mix(uHaze.rgb, vec3(.25, .48, .85), smoothstep(-.1, .8, r.y)) + smoothstep(.0, .35, sin(r.x * 5. + sin(r.z * 4.)) * sin(r.z * 6. + 1.)) * .5;
    sky = mix(sky, vec3(dot(sky, vec3(.3, .59, .11))), _LumLerp) * (uSky.rgb + uSunColor.rgb);
    c += sky * (_ProbeScaler * (.09 + .8 * e * e) * smoothstep(-.2, .3, r.y) * vMirror);
#endif
    vec4 seen = changed(c, e);
    oColor = vec4(sqrt(max(seen.rgb, 0.)) * seen.a, seen.a);
#ifdef DISSOLVE
    if (left() < 0.) discard;       // last, because the texture's mip level is only defined while the neighbouring pixels are drawn as well
#endif
}
#endif
#endif
#endif
