using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The object is caught in a bubble: it slides to the centre and moves along with the bubble.</summary>
public class CoveredByBubbleAction : StatusAction, IPositionAction
{
    /// <summary>The slide to the centre takes 1 / <see cref="Speed"/> seconds.</summary>
    const float Speed = 6;

    SceneObject? myBubble;
    Vector3 StartPos;
    Quaternion StartRot;
    double StartTime;

    protected override void StartImpl()
    {
        base.StartImpl();
        myBubble = Find<Bubble>(((CoveredByBubbleActionEntity)myEntity).BubbleId)?.Obj;
        (StartPos, StartRot) = (myObject.Obj.Position, myObject.Obj.Rotation);
        StartTime = Time.Seconds;
    }

    protected override void UpdateImpl()
    {
        base.UpdateImpl();
        if (!myBubble.IsAlive()) return;
        var progress = Math.Clamp((float)(Time.Seconds - StartTime) * Speed, 0, 1);
        myObject.Obj.Position = Vector3.Lerp(StartPos, myBubble.Position with { Y = StartPos.Y }, progress);
        myObject.Obj.Rotation = Quaternion.Slerp(StartRot, myBubble.Rotation, progress);
    }

    public void UpdatePos(Vector3 pos, ActionEntity entity) => StartPos = pos with { Y = StartPos.Y };
}
