/*
 * Writes two textures and a fixed number to global shader values whenever it is enabled; they stay
 * set after it is disabled.
 */
using Engine;

namespace Client;

/// <summary>Sets the reflections on models within the interface.</summary>
public sealed class UIGlobalShaderSetting : Component
{
    public Texture? myCubeGlossSky, _SkyMapUI;

    protected override void WhenEnabled()
    {
        GlobalShaderValues.SetTexture("SpecCube0_", myCubeGlossSky);
        GlobalShaderValues.SetFloat("__SpecCube0_HDR_x", 2);
        GlobalShaderValues.SetTexture("_SkyMapUI", _SkyMapUI);
    }
}
