// Interface elements, text and flat objects in the world. Colours are as displayed, not linear, and have premultiplied alpha.
#ifdef VERTEX
layout(location = 0) in vec3 aPos;
layout(location = 1) in vec2 aUv;
layout(location = 2) in vec4 aColor;
layout(location = 3) in float aEdge;
uniform mat4 uCanvas;
out vec2 vUv;
out vec4 vColor;
#ifdef LETTERS
out float vEdge;
#endif
#ifdef MASKED
uniform mat4 uToMask;       // from the canvas to the mask's space
out vec2 vMask;
#endif

void main() {
    vUv = aUv;
    vColor = aColor;
#ifdef LETTERS
    vEdge = aEdge;
#endif
#ifdef MASKED
    vMask = (uToMask * vec4(aPos, 1)).xy;
#endif
    gl_Position = uCanvas * vec4(aPos, 1);
}
#endif

#ifdef FRAGMENT
in vec2 vUv;
in vec4 vColor;
out vec4 oColor;
uniform sampler2D uSurface;
#ifdef LETTERS
in float vEdge;
#endif
#ifdef MASKED
in vec2 vMask;
uniform sampler2D uMask;
uniform vec4 uMaskRect, uMaskSlices, uMaskUvSlices, uMaskPart;

// Converts a position along a sliced side to the texture: the ends keep their size, the middle stretches.
float sliced(float at, float size, float low, float high, float uvLow, float uvHigh) {
    return at < low ? at / low * uvLow : at > size - high ? 1. - (size - at) / high * uvHigh
        : mix(uvLow, 1. - uvHigh, (at - low) / max(size - low - high, 1e-4));
}
#endif
#ifdef FOCUS
uniform vec4 _AddColor;
#endif

void main() {
#ifdef LETTERS
    // The texture holds distances to the glyph's edge; half a screen pixel is blended on each side of it. Large glyphs have an image that
    // is three times as large, which is marked by an edge value above 1.
    float fine = step(1.5, vEdge), edge = vEdge - 2. * fine, soft = length(fwidth(vUv) * vec2(2048, 1024)) / (16. + 32. * fine) * .55;
    vec4 c = vColor * smoothstep(edge - soft, edge + soft, texture(uSurface, vUv).r);
#elif defined(BLANK)
    vec4 c = vColor;        // a single colour for a large area
#else
    vec4 c = texture(uSurface, vUv) * vColor;
#endif
#ifdef MASKED
    // With antialiasing, the position can lie slightly outside.
    vec2 at = clamp(vMask - uMaskRect.xy, vec2(0), uMaskRect.zw);
    vec2 uv = vec2(sliced(at.x, uMaskRect.z, uMaskSlices.x, uMaskSlices.z, uMaskUvSlices.x, uMaskUvSlices.z),
        sliced(at.y, uMaskRect.w, uMaskSlices.w, uMaskSlices.y, uMaskUvSlices.w, uMaskUvSlices.y));
    c *= texture(uMask, uMaskPart.xy + uv * uMaskPart.zw).a;
#endif
#ifdef GREY
    c.rgb = vec3(dot(c.rgb, vec3(.3, .59, .11)));
#endif
#ifdef FOCUS
    c.rgb += _AddColor.rgb * c.a;
#endif
#ifdef ADD
    c.a = 0.;
#endif
    oColor = c;
}
#endif
