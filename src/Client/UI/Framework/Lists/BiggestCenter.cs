using Engine;

namespace Client;

/// <summary>Element of a <see cref="SnapCenterScrollRect"/> that shrinks with its distance from the middle.</summary>
public sealed class BiggestCenter : Component, INeedsArea
{
    public SceneObject myScaleObj;

    public float
        myScaleFactor = 1, // Scale at a distance of 1.
        myOffsetFactor; // Movement towards the middle for each unit of distance.

    SceneObject? myCenterObj;
    float myLastDelta;

    protected override void EachFrame()
    {
        myCenterObj ??= Obj.FindInParents<SnapCenterScrollRect>()?.Obj;
        var delta = (myCenterObj?.Position.Y ?? 0) - Obj.Position.Y;
        if (delta == myLastDelta) return;
        myLastDelta = delta;
        myScaleObj.LocalScale = new(MathF.Pow(myScaleFactor, MathF.Abs(delta)));
        myScaleObj.LocalPosition = new(myScaleObj.LocalPosition.X, delta * myOffsetFactor, 0);
    }
}
