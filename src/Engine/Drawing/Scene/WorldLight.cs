using System.Numerics;
using Base;

namespace Engine;

public enum LightKind { Day, Night, Lobby }

/// <summary>Sets the light of the scene while it is in play; the last one to come holds. Its object's rotation turns the sun.</summary>
public sealed class WorldLight : Component
{
    static readonly List<WorldLight> live = [];

    public LightKind Light;

    /// <summary>What the light passes into, as far as <see cref="Blend"/> tells.</summary>
    public LightKind Towards;
    public float Blend;

    /// <summary>A light of one's own, in place of the named ones.</summary>
    public SceneLighting? Custom { get; set; }

    /// <summary>The light of this moment; day when the scene sets none.</summary>
    public static SceneLighting Current { get; private set; } = SceneLighting.Day;

    protected internal override void WhenEnabled() => live.Add(this);
    protected internal override void WhenDisabled() => live.Remove(this);

    SceneLighting? result;
    (SceneLighting From, SceneLighting To, float Blend, Quaternion Rotation) resultInputs;

    internal static void UpdateCurrent() => Current = live.Count == 0 ? SceneLighting.Day : live[^1].Build();

    SceneLighting Build()
    {
        var (from, to) = (Custom ?? Preset(Light), Preset(Towards));
        if (result != null && resultInputs == (from, to, Blend, Obj.Rotation)) return result;
        resultInputs = (from, to, Blend, Obj.Rotation);
        var set = SceneLighting.Blend(from, to, Blend);
        result = set with { Sun = Vector3.Normalize(Space.Rotate(Obj.Rotation, set.Sun)) };
        return result;
    }

    static SceneLighting Preset(LightKind kind) => kind switch
    {
        LightKind.Night => SceneLighting.Night,
        LightKind.Lobby => SceneLighting.Lobby,
        _ => SceneLighting.Day,
    };
}

/// <summary>Lights the ground round its object when the scene's light lets lamps shine.</summary>
public sealed class Lamp : Component
{
    static readonly List<Lamp> live = [];

    public float Radius = 4.2f, Strength = 1;

    internal static List<Lamp> Live => live;

    protected internal override void WhenEnabled() => live.Add(this);
    protected internal override void WhenDisabled() => live.Remove(this);
}
