/*
 * Places an object at the absolute poses of a track and blocks walking meanwhile. Begin loads the
 * track and sets the clock, each update samples it, and the end allows walking again.
 */
using System.Numerics;
using Common;

namespace Client;

/// <summary>Moves the object along a track exactly as recorded, optionally in an endless loop.</summary>
public class AnimationGlobalMoveAction : TrackAction
{
    AnimationGlobalMoveActionEntity myActionEntity => (AnimationGlobalMoveActionEntity)myEntity;

    protected override void StartImpl()
    {
        Begin(myActionEntity.AnimationTrackName);
        SetMoveEnabled(false);
    }

    /// <returns>Whether the track has ended.</returns>
    public bool GetRealtimePos(out Vector3 pos, out Quaternion rot) =>
        GetRealtimePos(GetAnimationTime(myActionEntity.Speed), out pos, out rot);

    public bool GetRealtimePos(float animTime, out Vector3 pos, out Quaternion rot)
    {
        // Track must be loaded here; UpdateImpl checks that before it calls.
        var total = Track!.GetTotalTime();
        // A loop wraps the time: with a total of 4, time 9 samples at 1. The check for a positive
        // total avoids a remainder by zero.
        Track.Sample(myActionEntity.Loop && total > 0 ? animTime % total : animTime, out pos, out rot, out _);
        return !myActionEntity.Loop && animTime >= total;
    }

    protected override void UpdateImpl()
    {
        if (Track == null) return;
        myShouldEnd |= GetRealtimePos(out var pos, out var rot);
        (myObject.Obj.Position, myObject.Obj.Rotation) = (pos, rot);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => SetMoveEnabled(true);
}
