using System.Numerics;
using Base;

namespace Engine;

public enum LightKind { Day, Night, Lobby }

/// <summary>
/// A component that sets the lighting of the scene while it is enabled. If there are several, the last one to be enabled
/// applies. The rotation of its object turns the sun.
/// </summary>
public sealed class WorldLight : Component
{
    static readonly List<WorldLight> enabledLights = [];

    public LightKind Light;

    /// <summary>The light that <see cref="Light"/> is blended with, by the fraction <see cref="Blend"/>.</summary>
    public LightKind Towards;
    public float Blend;

    /// <summary>Custom lighting that replaces <see cref="Light"/>.</summary>
    public SceneLighting? Custom { get; set; }

    /// <summary>The current lighting; daylight if the scene sets none.</summary>
    public static SceneLighting Current { get; private set; } = SceneLighting.Day;

    protected internal override void WhenEnabled() => enabledLights.Add(this);
    protected internal override void WhenDisabled() => enabledLights.Remove(this);

    SceneLighting? cachedLighting;
    (SceneLighting From, SceneLighting To, float Blend, Quaternion Rotation) cachedInputs;

    internal static void UpdateCurrent() => Current = enabledLights.Count == 0 ? SceneLighting.Day : enabledLights[^1].Build();

    SceneLighting Build()
    {
        var (from, to) = (Custom ?? GetPreset(Light), GetPreset(Towards));
        if (cachedLighting != null && cachedInputs == (from, to, Blend, Obj.Rotation)) return cachedLighting;
        cachedInputs = (from, to, Blend, Obj.Rotation);
        var lighting = SceneLighting.Blend(from, to, Blend);
        cachedLighting = lighting with { Sun = Vector3.Normalize(Space.Rotate(Obj.Rotation, lighting.Sun)) };
        return cachedLighting;
    }

    static SceneLighting GetPreset(LightKind kind) => kind switch
    {
        LightKind.Night => SceneLighting.Night,
        LightKind.Lobby => SceneLighting.Lobby,
        _ => SceneLighting.Day,
    };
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
