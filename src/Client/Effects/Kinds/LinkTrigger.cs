using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Stretches an effect between two points, such as a string or a beam.</summary>
public sealed class LinkTrigger : PositionTrigger
{
    SceneObject? myStartParentObj, myEndParentObj;

    /// <summary>
    /// Names of the points; see <see cref="TriggerHelper"/>. The first one belongs to the effect's source, the second one to its target.
    /// </summary>
    public string myStartBone = "", myEndBone = "";
    public Vector3 myStartOffset, myEndOffset;

    /// <summary>How far the start is shifted along the link, and how much is added to the length.</summary>
    public float myStartLengthOffset, myEndLengthOffset;

    /// <summary>Length of the effect before it is stretched.</summary>
    public float myOriginalLinkLength = 10;

    protected override void WhenStarted()
    {
        myStartParentObj = TriggerHelper.GetParentObj(this, true, myStartBone);
        myEndParentObj = TriggerHelper.GetParentObj(this, false, myEndBone);
        Place();
        FirePositionSet();
    }

    protected override void EachFrame() => Place();

    void Place()
    {
        if (!myStartParentObj.IsAlive() || !myEndParentObj.IsAlive())
        {
            EndAndDestroy();
            return;
        }
        var start = PointOf(myStartParentObj, myStartBone, myStartOffset).Place;
        var toEnd = PointOf(myEndParentObj, myEndBone, myEndOffset).Place - start;
        Obj.Position = start + Space.NormalizeOrZero(toEnd) * myStartLengthOffset;
        var stretch = (toEnd.Length() + myStartLengthOffset + myEndLengthOffset) / myOriginalLinkLength;
        if (stretch > 0.001f)
        {
            Obj.Rotation = Space.LookAlong(toEnd);
            Obj.LocalScale = new(1, 1, stretch);
        }
        else Obj.LocalScale = Vector3.Zero;
    }
}
