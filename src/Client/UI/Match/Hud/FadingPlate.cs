using System.Numerics;
using Engine;

namespace Client;

/// <summary>A panel that fades while a toy is visible behind it. After a change it stays readable for a while.</summary>
public sealed class FadingPlate : Component
{
    /// <summary>Seconds between two checks, and for which the panel stays readable after a change.</summary>
    const float CheckInterval = 0.2f, ReadableSeconds = 2;

    /// <summary>
    /// Half the width of a toy with its name on the screen, and the height of the name above the toy's feet in the world.
    /// </summary>
    const float ToyHalfWidth = 40, NameHeight = 2.1f;

    /// <summary>Change of the opacity per second.</summary>
    const float Speed = 4;

    double nextCheckTime, readableUntil;
    bool coversToy;

    public Group myGroup;
    public float myOpacity = 0.35f;

    /// <summary>Whether the panel belongs to the local player. Such a panel never fades.</summary>
    public bool IsLocalPlayer { get; set; }

    public void KeepReadable() => readableUntil = Time.Seconds + ReadableSeconds;

    protected override void EachFrame()
    {
        if (Time.Seconds >= nextCheckTime)
        {
            nextCheckTime = Time.Seconds + CheckInterval;
            coversToy = CoversAnyToy();
        }
        var fades = coversToy && !IsLocalPlayer && Time.Seconds >= readableUntil;
        var step = Speed * Time.Delta;
        myGroup.Opacity += Math.Clamp((fades ? myOpacity : 1) - myGroup.Opacity, -step, step);
    }

    /// <summary>Ignores hidden toys, because a fading panel would reveal them.</summary>
    bool CoversAnyToy()
    {
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
            if (obj is MyCharacter { Visible: true } toy && Covers(toy)) return true;
        return false;
    }

    bool Covers(MyCharacter toy)
    {
        var (position, area) = (Obj.Position, Obj.Area!);
        var feet = UIUtils.WorldToUIPos(toy.Obj.Position);
        var name = UIUtils.WorldToUIPos(toy.Obj.Position + NameHeight * toy.Obj.LocalScale.Y * Vector3.UnitY);
        if (feet.Y > position.Y + area.Max.Y || name.Y < position.Y + area.Min.Y) return false;
        // Toys near the edges of the screen lean outwards because of the perspective.
        var x = float.Lerp(feet.X, name.X, Math.Clamp((position.Y - feet.Y) / (name.Y - feet.Y), 0, 1));
        return x + ToyHalfWidth > position.X + area.Min.X && x - ToyHalfWidth < position.X + area.Max.X;
    }
}
