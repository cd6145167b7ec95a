// What holds for the whole picture, and the light of the world. Colours are linear; the last step of each
// fragment program makes them what is shown (sqrt is a cheap gamma).
layout(std140) uniform Frame {
    mat4 uView;         // view * projection
    vec4 uEye;          // w: how bright the lamps are
    vec4 uSun;          // towards the sun, unit length; w: the height of the floor
    vec4 uSunColor, uSky, uGround;
    vec4 uHaze;         // a: 1 where colours are corrected
    vec4 uHazeRange;    // x near, y far, z how much
    vec4 uRim;          // a: gloss
    vec4 uMisc;         // time, aspect, outline (pixels * 2 / height), 0.4 / texels a cell
    vec4 uTopRect;      // x, z, width and depth of the ground map
};

// Drawing without a graphics card fetches a uniform for each dot by itself, which takes longer than the light's arithmetic. So on wide
// surfaces the corners hand on what fragments read of the above: it is the same for all dots of a triangle. With small triangles that would take longer.
#if defined(FLOOR) || defined(ON_MAP)
#define WIDE
#else
#define fEye uEye
#define fHaze uHaze
#define fRim uRim
#define fSunColor uSunColor.rgb
#define fSky uSky.rgb
#define fHazeRange uHazeRange.xyz
#define fTime uMisc.x
#endif

#ifdef VERTEX
#ifdef WIDE
flat out vec4 fEye, fHaze, fRim;
flat out vec3 fSunColor, fSky, fHazeRange;
flat out float fTime;
#endif
out vec4 vTop;          // two places on the ground map, close to each other

float hazeAt(vec3 p) { return uHazeRange.z * smoothstep(uHazeRange.x, uHazeRange.y, distance(p, uEye.xyz)); }

void handOn(vec3 p) {
#ifdef WIDE
    fEye = uEye;
    fHaze = uHaze;
    fRim = uRim;
    fSunColor = uSunColor.rgb;
    fSky = uSky.rgb;
    fHazeRange = uHazeRange.xyz;
    fTime = uMisc.x;
#endif
    vec2 t = (p.xz - uTopRect.xy) / uTopRect.zw, d = uMisc.w / uTopRect.zw;
    vTop = vec4(t + d, t - d);
}
#endif

#ifdef FRAGMENT
#ifdef WIDE
flat in vec4 fEye, fHaze, fRim;
flat in vec3 fSunColor, fSky, fHazeRange;
flat in float fTime;
#endif
in vec4 vTop;

// The ground seen from above: r = the sun reaches it, g = open to the sky, b = lamplight.
uniform sampler2D uTop;

const vec3 lamp = vec3(1.25, .70, .26);

vec3 ground() {
#ifdef BRIGHT
    return vec3(1., 1., 0.);
#else
#ifdef SIMPLE
    vec3 seen = texture(uTop, .5 * (vTop.xy + vTop.zw)).rgb;
#elif defined(FINE)
    vec2 t = .5 * (vTop.xy + vTop.zw), d = 1.8 * (vTop.xy - vTop.zw), k = vec2(d.x, -d.y);
    vec3 seen = .25 * (texture(uTop, t + d).rgb + texture(uTop, t - d).rgb + texture(uTop, t + k).rgb + texture(uTop, t - k).rgb);
#else
    vec3 seen = .5 * (texture(uTop, vTop.xy).rgb + texture(uTop, vTop.zw).rgb);
#endif
    // A shadow that reaches the map's edge ends there.
    return vTop == clamp(vTop, 0., 1.) ? seen : vec3(1., 1., 0.);
#endif
}
#endif

// Corrected colours are a little stronger and brighter.
vec3 shown(vec3 c) { return sqrt(max(mix(vec3(dot(c, vec3(.3, .59, .11))), c, 1. + .12 * fHaze.a), 0.) * (1. + .03 * fHaze.a)); }
