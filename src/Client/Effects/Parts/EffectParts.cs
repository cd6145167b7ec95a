using System.Numerics;
using Engine;

namespace Client;

/// <summary>Stretches a beam or a jet to the length that it has room for.</summary>
public class EffectRangeAdjuster : Component
{
    float? current;

    /// <summary>The length that the effect was made for.</summary>
    public float myDefRange = 1;

    /// <summary>Fly as much faster as the effect gets longer.</summary>
    public List<Particles> myParticles = [];

    /// <summary>Are stretched along their own z axis.</summary>
    public List<SceneObject> myItems = [];

    public float myCurRange
    {
        get => current ?? myDefRange;
        set
        {
            if (value == myCurRange) return;
            value = MathF.Max(value, 0.00001f);
            UpdateRange(value / myCurRange);
            current = value;
        }
    }

    protected virtual void UpdateRange(float scale)
    {
        var longer = new Vector3(1, 1, scale);
        foreach (var particles in myParticles) particles.SpeedFactor *= scale;
        foreach (var item in myItems)
            // One that places itself each frame has to know.
            if (item.Get<AttachToBoneTrigger>() is { } placed) placed.myAddistionScale *= longer;
            else item.LocalScale *= longer;
    }
}

/// <summary>A part of an effect that moves by itself, as fast as the effect goes.</summary>
public class SpeedScaledObj : Component
{
    public float mySpeedScale { get; set; } = 1;
    public float DeltaTimeScaled => Time.Delta * mySpeedScale;
}
