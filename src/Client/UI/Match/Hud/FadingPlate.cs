using System.Numerics;
using Engine;

namespace Client;

/// <summary>A panel that fades while a toy is visible behind it. After a change it stays readable for a while.</summary>
public sealed class FadingPlate : Component
{
    /// <summary>In seconds.</summary>
    const float CheckInterval = 0.2f, ReadableSeconds = 2;

    /// <summary>
    /// <see cref="ToyHalfWidth"/> is measured on the screen and includes the name. <see cref="NameHeight"/> is measured in the world, above
    /// the toy's feet.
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
        // Perspective makes toys near the edges of the screen lean outwards, so interpolate between feet and name.
        var x = float.Lerp(feet.X, name.X, Math.Clamp((position.Y - feet.Y) / (name.Y - feet.Y), 0, 1));
        return x + ToyHalfWidth > position.X + area.Min.X && x - ToyHalfWidth < position.X + area.Max.X;
    }
}
