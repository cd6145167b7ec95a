using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// Actions of bubbles and of characters caught in them. The action entities define how long bubbles grow and fly.

/// <summary>The bubble grows in front of the character that blows it.</summary>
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
        var progress = grow.Time <= 0 ? 1 : MathF.Min(1, TimeManager.Instance.CalcTimeElapsed(grow.StartTime) / grow.Time);
        myObject.SetScale(grow.StartScale * float.Lerp(grow.FromScale, grow.ToScale, progress));
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // The last frame was slightly before the end, so show the final size.
        if (HasExpired) UpdateImpl();
    }
}

/// <summary>The bubble flies straight ahead, accelerating at first.</summary>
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

/// <summary>Hides the bubble while a character is inside, because the character's status shows a larger one around it.</summary>
public class BubbleCoverAction : BaseAction
{
    protected override void StartImpl() => (myObject as Bubble)?.SetVisible(false, VisibleFlag.HIDE);
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => (myObject as Bubble)?.SetVisible(true, VisibleFlag.HIDE);
}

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
