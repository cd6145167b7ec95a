// A texture on a mesh, without any lighting.
#include frame
#include place

#ifdef FRAGMENT
in vec3 vPos, vNormal;
in vec4 vColor;
in vec2 vUv;
out vec4 oColor;
uniform sampler2D _MainTex;
uniform vec4 _MainTexPlace, _TintColor;

void main() {
    vec4 tint = vec4(sqrt(vColor.rgb), 1) * _TintColor;
    oColor = texture(_MainTex, vUv * _MainTexPlace.zw + _MainTexPlace.xy) * vec4(tint.rgb * tint.a, tint.a);
}
#endif
