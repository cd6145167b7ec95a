// Values for the whole frame, and the lighting of the world. Colours are linear; the last step of each fragment program
// converts them for display (sqrt is a cheap gamma).
layout(std140) uniform Frame {
    mat4 uView;         // view * projection
    vec4 uEye;          // w: brightness of the lamps
    vec4 uSun;          // direction towards the sun, unit length; w: height of the floor
    vec4 uSunColor, uSky, uGround;
    vec4 uHaze;         // a: 1 if colours are corrected
    vec4 uHazeRange;    // x: near, y: far, z: amount
    vec4 uRim;          // a: gloss
    vec4 uMisc;         // time, aspect ratio, outline (interface units * 2 / height), size of a ground map pixel in the world
    vec4 uTopRect;      // x, z, width and depth of the ground map
};

const vec3 lamp = vec3(1.25, .70, .26);

// Colour correction makes colours a little stronger and brighter.
vec3 corrected(vec3 c, float much) { return mix(vec3(dot(c, vec3(.3, .59, .11))), c, 1. + .12 * much) * (1. + .03 * much); }

#ifdef VERTEX
out vec2 vTop;          // the position on the ground map

float hazeAt(vec3 p) { return uHazeRange.z * smoothstep(uHazeRange.x, uHazeRange.y, distance(p, uEye.xyz)); }
vec2 topAt(vec3 p) { return (p.xz - uTopRect.xy) / uTopRect.zw; }
#endif

#ifdef FRAGMENT
in vec2 vTop;

// The ground map, seen from above: r = sunlight, g = open to the sky, b = lamplight.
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
