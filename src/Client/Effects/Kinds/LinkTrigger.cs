using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Stretches an effect between two points, such as a string or a beam.</summary>
public sealed class LinkTrigger : PositionTrigger
{
    SceneObject? myStartParentObj, myEndParentObj;

    /// <summary>Names of the start point on the effect's source and the end point on its target; see <see cref="TriggerHelper"/>.</summary>
    public string myStartBone = "", myEndBone = "";
    public Vector3 myStartOffset, myEndOffset;

    public float
        myStartLengthOffset, // shifts the start along the link and is added to the length
        myEndLengthOffset; // only added to the length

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
        var start = GetPoint(myStartParentObj, myStartBone, myStartOffset).Position;
        var toEnd = GetPoint(myEndParentObj, myEndBone, myEndOffset).Position - start;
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
