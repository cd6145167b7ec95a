using System.Numerics;
using Engine;

namespace Client;

/// <summary>A plate that pales while a toy is seen behind it. What has just changed on it can be read for a while.</summary>
public sealed class FadingPlate : Component
{
    /// <summary>Seconds between two looks, and for which a change stays readable.</summary>
    const float CheckInterval = 0.2f, ReadableSeconds = 2;

    /// <summary>Half the width of a toy with its name, and how high over its feet the name hangs.</summary>
    const float ToyHalfWidth = 40, NameHeight = 2.1f;

    /// <summary>How much it pales or comes back in a second.</summary>
    const float Speed = 4;

    double nextCheckTime, readableUntil;
    bool coversToy;

    public Group myGroup;
    public float myOpacity = 0.35f;

    /// <summary>The player's own one never pales.</summary>
    public bool IsLocalPlayer { get; set; }

    public void KeepReadable() => readableUntil = Time.Seconds + ReadableSeconds;

    protected override void EachFrame()
    {
        if (Time.Seconds >= nextCheckTime)
        {
            nextCheckTime = Time.Seconds + CheckInterval;
            coversToy = CoversAnyToy();
        }
        var pales = coversToy && !IsLocalPlayer && Time.Seconds >= readableUntil;
        var step = Speed * Time.Delta;
        myGroup.Opacity += Math.Clamp((pales ? myOpacity : 1) - myGroup.Opacity, -step, step);
    }

    /// <summary>Whoever hides isn't given away.</summary>
    bool CoversAnyToy()
    {
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (thing is MyCharacter { Visible: true } toy && Covers(toy)) return true;
        return false;
    }

    bool Covers(MyCharacter toy)
    {
        var (place, area) = (Obj.Position, Obj.Area!);
        var feet = UIUtils.WorldToUIPos(toy.Obj.Position);
        var name = UIUtils.WorldToUIPos(toy.Obj.Position + NameHeight * toy.Obj.LocalScale.Y * Vector3.UnitY);
        if (feet.Y > place.Y + area.Max.Y || name.Y < place.Y + area.Min.Y) return false;
        // At the edges of the screen toys lean outwards.
        var x = float.Lerp(feet.X, name.X, Math.Clamp((place.Y - feet.Y) / (name.Y - feet.Y), 0, 1));
        return x + ToyHalfWidth > place.X + area.Min.X && x - ToyHalfWidth < place.X + area.Max.X;
    }
}
