using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Keeps what hangs over other toys off the own one: in front of him it hangs below their feet, beside him above his name.
/// All that hangs over one toy moves alike, without a word between them, since it depends only on where the two stand.
/// </summary>
[LateOrder(61)]
public sealed class KeepsOffOwnToy : Component
{
    /// <summary>How wide and high a name with its health is, and over how many units sideways it gives way.</summary>
    const float Width = 98, Height = 46, Ramp = 24;

    /// <summary>Below the own feet by this much, a toy stands in front; his name then hangs so far below his own feet.</summary>
    const float InFront = 34, BelowFeet = 34;

    public AttachToObjUI myAttach;

    protected override void LateFrame()
    {
        if (MeManager.MainCharacter is not { } own || !own.IsAlive() || !myAttach.myAttachObject.IsAlive() || myAttach.myAttachObject == own.Obj) return;
        var (name, feet) = (Obj.Position, UIUtils.WorldToUIPos(myAttach.myAttachObject.Position));
        var (ownName, ownFeet) = (myAttach.PlaceOver(own.Obj), UIUtils.WorldToUIPos(own.Obj.Position));
        var near = Math.Clamp((Width + Ramp - Math.Abs(name.X - ownName.X)) / Ramp, 0, 1);
        if (near == 0 || name.Y > ownName.Y + Height || name.Y < ownFeet.Y - Height / 2) return;
        var aside = feet.Y < ownFeet.Y - InFront ? feet.Y - BelowFeet : ownName.Y + Height;
        Obj.Position = name with { Y = name.Y + (aside - name.Y) * near };
    }
}
