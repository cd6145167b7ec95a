using System.Numerics;
using Engine;

namespace Client;

/// <summary>Stretches a beam or a jet to the available length.</summary>
public class EffectRangeAdjuster : Component
{
    float? currentRange;

    /// <summary>The length for which the effect was made.</summary>
    public float myDefRange = 1;

    /// <summary>Particles whose speed grows with the length of the effect.</summary>
    public List<Particles> myParticles = [];

    /// <summary>Objects that are stretched along their own z axis.</summary>
    public List<SceneObject> myItems = [];

    public float myCurRange
    {
        get => currentRange ?? myDefRange;
        set
        {
            if (value == myCurRange) return;
            value = MathF.Max(value, 0.00001f);
            UpdateRange(value / myCurRange);
            currentRange = value;
        }
    }

    protected virtual void UpdateRange(float scale)
    {
        var stretch = new Vector3(1, 1, scale);
        foreach (var particles in myParticles) particles.SpeedFactor *= scale;
        foreach (var item in myItems)
            // AttachToBoneTrigger sets its object's scale each frame, so it has to include the stretch.
            if (item.Get<AttachToBoneTrigger>() is { } boneTrigger) boneTrigger.myAddistionScale *= stretch;
            else item.LocalScale *= stretch;
    }
}
