using Engine;

namespace Client;

/// <summary>Tells the shaders what models within the interface mirror.</summary>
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
