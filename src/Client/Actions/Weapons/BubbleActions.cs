using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// What bubbles do, and what it is like inside. How long they grow and fly stands in their records.

/// <summary>Grows before whoever blows it.</summary>
public class BubbleScaleAction : BaseAction
{
    MyCharacter? myCharacter;

    protected override void StartImpl()
    {
        myCharacter = Find<MyCharacter>(((BubbleScaleActionEntity)myEntity).SourceId);
        UpdateImpl();
    }

    protected override void UpdateImpl()
    {
        var grow = (BubbleScaleActionEntity)myEntity;
        if (!myCharacter.IsAlive()) return;
        myObject.Obj.Position = myCharacter.Obj.Position + Space.Rotate(myCharacter.Obj.Rotation, grow.Offset) * grow.StartScale;
        var share = grow.Time <= 0 ? 1 : MathF.Min(1, TimeManager.Instance.CalcTimeElapsed(grow.StartTime) / grow.Time);
        myObject.SetScale(grow.StartScale * float.Lerp(grow.FromScale, grow.ToScale, share));
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // The last frame lies a little before the end.
        if (HasExpired) UpdateImpl();
    }
}

/// <summary>Flies straight on, first faster and faster.</summary>
public class BubbleFlyAction : BaseAction, IPositionAction
{
    double startTime;

    BubbleFlyActionEntity myBubbleFlyEntity => (BubbleFlyActionEntity)myEntity;

    public Vector3 myDir { get; set; }

    protected override void StartImpl()
    {
        myDir = Space.ToDirection(myBubbleFlyEntity.Rot);
        myObject.Obj.Rotation = myBubbleFlyEntity.Rot;
        ResumeFlight();
        (myObject as Bubble)?.DoFloatAnimation();
    }

    void ResumeFlight()
    {
        startTime = Time.Seconds - TimeManager.Instance.CalcTimeElapsed(myBubbleFlyEntity.StartTime);
        UpdateImpl();
    }

    protected override void UpdateImpl() => myObject.Obj.Position = myBubbleFlyEntity.PositionAt((float)(Time.Seconds - startTime));

    public void UpdatePos(Vector3 pos, ActionEntity entity)
    {
        if (entity is not BubbleFlyActionEntity other) return;
        var fly = myBubbleFlyEntity;
        fly.Dist = other.Dist;
        fly.StartTime = other.StartTime;
        fly.StartPos = other.StartPos;
        ResumeFlight();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (HasExpired) UpdateImpl();
    }
}

public class BubbleNormalAction : BaseAction;

/// <summary>Somebody is inside. His status shows the bubble round him, which is larger.</summary>
public class BubbleCoverAction : BaseAction
{
    protected override void StartImpl() => (myObject as Bubble)?.SetVisible(false, VisibleFlag.HIDE);
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => (myObject as Bubble)?.SetVisible(true, VisibleFlag.HIDE);
}

/// <summary>Is caught in a bubble: slides to its middle and goes where it goes.</summary>
public class CoveredByBubbleAction : StatusAction, IPositionAction
{
    /// <summary>How many times a second he could slide there.</summary>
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
        var share = Math.Clamp((float)(Time.Seconds - StartTime) * Speed, 0, 1);
        myObject.Obj.Position = Vector3.Lerp(StartPos, myBubble.Position with { Y = StartPos.Y }, share);
        myObject.Obj.Rotation = Quaternion.Slerp(StartRot, myBubble.Rotation, share);
    }

    public void UpdatePos(Vector3 pos, ActionEntity entity) => StartPos = pos with { Y = StartPos.Y };
}
