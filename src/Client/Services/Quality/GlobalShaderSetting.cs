using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Passes the floor height and the shadow settings of a scene to the shaders.</summary>
public sealed class GlobalShaderSetting : Component
{
    /// <summary>An object that faces in the direction of the light. Defaults to this component's object.</summary>
    public SceneObject? ShadowLightTS;

    public float ShadowPlaneY, ProbeScaler = 1.2f, LumLerp;
    public Colour ShadowColor;
    public Texture? mySkyMap;

    public static GlobalShaderSetting? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;
    protected override void WhenDestroyed() => Instance = null;

    protected override void WhenEnabled()
    {
        var light = (ShadowLightTS ?? Obj).Forward;
        GlobalShaderValues.SetFloat("_PlaneY", ShadowPlaneY);
        GlobalShaderValues.SetColour("_ShadowColor", ShadowColor);
        GlobalShaderValues.SetFloat("_ProbeScaler", ProbeScaler);
        GlobalShaderValues.SetFloat("_LumLerp", LumLerp);
        // Light that is parallel to the floor casts no shadow onto it.
        var isFlat = MathF.Abs(light.Y) < 0.01f;
        GlobalShaderValues.SetVector("_LightFactor", isFlat ? Vector4.Zero : new(light.X / light.Y, 0, light.Z / light.Y, 0));
        GlobalShaderValues.SetTexture("_SkyMap", mySkyMap);
    }
}
