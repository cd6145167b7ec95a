// Moves the vertices of a rigid mesh into the world.
#ifdef VERTEX
layout(location = 0) in vec3 aPos;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec2 aUv;
layout(location = 5) in vec4 aRow1;
layout(location = 6) in vec4 aRow2;
layout(location = 7) in vec4 aRow3;
layout(location = 8) in vec4 aTint;
out vec3 vPos, vNormal;
out vec4 vColor;
out vec2 vUv;
#ifdef ON_MAP
uniform vec4 _MapRect;      // the area of the world that the map covers
flat out vec2 fMapScale;

// Frame values that the fragments need. On large surfaces it takes less time to pass them on from
// the vertices than to read them for each pixel.
flat out vec4 fEye, fHaze;
flat out vec3 fSunColor, fSky, fHazeRange;
flat out float fTime;
#endif

void main() {
    vec4 at = vec4(aPos, 1);
    vPos = vec3(dot(aRow1, at), dot(aRow2, at), dot(aRow3, at));
    vNormal = vec3(dot(aRow1.xyz, aNormal), dot(aRow2.xyz, aNormal), dot(aRow3.xyz, aNormal));
    vColor = vec4(aColor.rgb * aTint.rgb, aTint.a);     // the alpha of a mesh is its finish, not its opacity
#ifdef ON_MAP
    fEye = uEye;
    fHaze = uHaze;
    fSunColor = uSunColor.rgb;
    fSky = uSky.rgb;
    fHazeRange = uHazeRange.xyz;
    fTime = uMisc.x;
    vTop = topAt(vPos);
    fMapScale = 1. / _MapRect.zw;
    vUv = (vPos.xz - _MapRect.xy) * fMapScale;
#else
    vUv = aUv;
#endif
    gl_Position = uView * vec4(vPos, 1);
}
#endif
