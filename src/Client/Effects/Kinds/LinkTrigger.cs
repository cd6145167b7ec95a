using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Stretches an effect between two points: a string, a beam.</summary>
public sealed class LinkTrigger : PositionTrigger
{
    SceneObject? myStartParentObj, myEndParentObj;

    /// <summary>
    /// The points, as <see cref="TriggerHelper"/> names them: one of him whom the effect is for, one of him at whom it is aimed.
    /// </summary>
    public string myStartBone = "", myEndBone = "";
    public Vector3 myStartOffset, myEndOffset;

    /// <summary>How much later the link begins and how much longer it is than from point to point.</summary>
    public float myStartLengthOffset, myEndLengthOffset;

    /// <summary>How long the effect is unless it is stretched.</summary>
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
        var way = PointOf(myEndParentObj, myEndBone, myEndOffset).Place - start;
        Obj.Position = start + Space.Normal(way) * myStartLengthOffset;
        var stretch = (way.Length() + myStartLengthOffset + myEndLengthOffset) / myOriginalLinkLength;
        if (stretch > 0.001f)
        {
            Obj.Rotation = Space.LookAlong(way);
            Obj.LocalScale = new(1, 1, stretch);
        }
        else Obj.LocalScale = Vector3.Zero;
    }
}
