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
    vec4 uMisc;         // time, aspect, outline (pixels * 2 / height), a dot of the ground map
    vec4 uTopRect;      // x, z, width and depth of the ground map
};

const vec3 lamp = vec3(1.25, .70, .26);

// Corrected colours are a little stronger and brighter.
vec3 corrected(vec3 c, float much) { return mix(vec3(dot(c, vec3(.3, .59, .11))), c, 1. + .12 * much) * (1. + .03 * much); }

#ifdef VERTEX
out vec2 vTop;          // the place on the ground map

float hazeAt(vec3 p) { return uHazeRange.z * smoothstep(uHazeRange.x, uHazeRange.y, distance(p, uEye.xyz)); }
vec2 topAt(vec3 p) { return (p.xz - uTopRect.xy) / uTopRect.zw; }
#endif

#ifdef FRAGMENT
in vec2 vTop;

// The ground seen from above: r = the sun reaches it, g = open to the sky, b = lamplight.
uniform sampler2D uTop;

vec3 ground() {
#ifdef BRIGHT
    return vec3(1., 1., 0.);
#elif defined(FINE)
    vec2 d = 1.4 * uMisc.w / uTopRect.zw, k = vec2(d.x, -d.y);
    return .25 * (texture(uTop, vTop + d).rgb + texture(uTop, vTop - d).rgb + texture(uTop, vTop + k).rgb + texture(uTop, vTop - k).rgb);
#else
    return texture(uTop, vTop).rgb;
#endif
}
#endif
