using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// A component that sets the lighting of the scene while it is enabled. If there are several, the last one to be enabled
/// applies. The rotation of its object turns the sun.
/// </summary>
public sealed class WorldLight : Component
{
    static readonly List<WorldLight> enabledLights = [];
    static readonly SceneLighting daylight = new();

    /// <summary>The lighting of the scene. To change it while the component is enabled, set a new one.</summary>
    public SceneLighting Light = new();

    /// <summary>The lighting that <see cref="Light"/> is blended with, by the fraction <see cref="Blend"/>.</summary>
    public SceneLighting Towards = new();
    public float Blend;

    /// <summary>The current lighting; daylight if the scene sets none.</summary>
    public static SceneLighting Current { get; private set; } = daylight;

    protected internal override void WhenEnabled() => enabledLights.Add(this);
    protected internal override void WhenDisabled() => enabledLights.Remove(this);

    SceneLighting? cachedLighting;
    (SceneLighting From, SceneLighting To, float Blend, Quaternion Rotation) cachedInputs;

    internal static void UpdateCurrent() => Current = enabledLights.Count == 0 ? daylight : enabledLights[^1].Build();

    SceneLighting Build()
    {
        if (cachedLighting != null && cachedInputs == (Light, Towards, Blend, Obj.Rotation)) return cachedLighting;
        cachedInputs = (Light, Towards, Blend, Obj.Rotation);
        var lighting = SceneLighting.Blend(Light, Towards, Blend);
        cachedLighting = lighting with { Sun = Vector3.Normalize(Space.Rotate(Obj.Rotation, lighting.Sun)) };
        return cachedLighting;
    }
}

/// <summary>A lamp that lights the ground around its object if the scene's lighting turns lamps on.</summary>
public sealed class Lamp : Component
{
    static readonly List<Lamp> enabledLamps = [];

    public float Radius = 4.2f, Strength = 1;

    internal static List<Lamp> All => enabledLamps;

    protected internal override void WhenEnabled() => enabledLamps.Add(this);
    protected internal override void WhenDisabled() => enabledLamps.Remove(this);
}
