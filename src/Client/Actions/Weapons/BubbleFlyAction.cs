/*
 * Derives the bubble's position from the time flown instead of adding up steps, so late starts and
 * changed flights share one path through ResumeFlight and UpdateImpl.
 */
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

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
        // Backdates the start: a flight that began 0.3 seconds ago continues 0.3 seconds along its
        // path.
        startTime = Time.Seconds - TimeManager.Instance.CalcTimeElapsed(myBubbleFlyEntity.StartTime);
        UpdateImpl();
    }

    protected override void UpdateImpl()
    {
        var seconds = (float)(Time.Seconds - startTime);
        myObject.Obj.Position = myBubbleFlyEntity.PositionAt(seconds);
        myShouldEnd = myBubbleFlyEntity.DistanceAt(seconds) >= myBubbleFlyEntity.Dist;
    }

    public void UpdatePos(Vector3 pos, ActionEntity entity)
    {
        if (entity is not BubbleFlyActionEntity other) return;
        var fly = myBubbleFlyEntity;
        // The entity supplies the new flight, so pos is unused. ResumeFlight must come last
        // because it reads the new StartTime.
        fly.Dist = other.Dist;
        fly.StartTime = other.StartTime;
        fly.StartPos = other.StartPos;
        ResumeFlight();
    }
}
