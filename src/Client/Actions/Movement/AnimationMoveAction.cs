/*
 * Fits a recorded track between the object's position at the start and the entity's destination.
 * StartImpl derives a rotation and a scale from the track's two ends, GetRealtimePos applies them
 * to a sampled point without touching the object, and UpdateImpl moves the object there.
 * Characters with NavMove go through their move agent in steps; everything else is placed
 * directly.
 */
using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>Moves the object to a position along a recorded track, which is rotated and scaled to end there.</summary>
public class AnimationMoveAction : TrackAction
{
    Vector3 StartPos, TrackStartPos, PrePos;
    Quaternion StartRot;
    float LengthScale;

    AnimationMoveActionEntity myActionEntity => (AnimationMoveActionEntity)myEntity;

    protected override void StartImpl()
    {
        var move = myActionEntity;
        Begin(move.AnimationTrackName);
        StartPos = PrePos = myObject.Obj.Position;
        // Begin has already marked the action to end if the track is missing, so the fields below
        // can stay unset.
        if (Track == null) return;
        Track.Sample(0, out var first, out _, out _);
        Track.Sample(Track.GetTotalTime(), out var last, out _, out _);
        TrackStartPos = move.UseStandardStartPos ? Vector3.Zero : first;
        var trackOffset = (move.UseStandardEndPos ? Const.STANDARD_TRACK_END_POS : last) - TrackStartPos;
        var offset = move.Pos - StartPos;
        StartRot = Space.RotationBetween(trackOffset, offset);
        // A track that ends where it starts can't be scaled, so keep its size.
        LengthScale = trackOffset.Length() < Const.Epsilon ? 1 : offset.Length() / trackOffset.Length();
        if (!move.NavMove) SetMoveEnabled(false);
        AddEffects(TriggerManager.Play(move.EffectId, myObject.Obj));
    }

    /// <returns>Whether the track has ended.</returns>
    public bool GetRealtimePos(out Vector3 pos, out Quaternion rot) =>
        GetRealtimePos(GetAnimationTime(myActionEntity.Speed), out pos, out rot);

    public bool GetRealtimePos(float animTime, out Vector3 pos, out Quaternion rot)
    {
        Track!.Sample(animTime, out var trackPos, out var trackRot, out _);
        // The offset from the track's start is scaled, then rotated. If the track spans 5 units
        // and the destination is 10 away, LengthScale is 2, and a point 2 units along the track
        // lies 4 units from StartPos.
        pos = StartPos + Space.Rotate(StartRot, (trackPos - TrackStartPos) * LengthScale);
        rot = StartRot * trackRot;
        return animTime >= Track.GetTotalTime();
    }

    protected override void UpdateImpl()
    {
        if (Track == null) return;
        myShouldEnd |= GetRealtimePos(out var pos, out var rot);
        var walker = myActionEntity.NavMove ? myObject as MyCharacter : null;
        if (walker != null) walker.myMoveAgent.DoMove(pos - PrePos, onGround: true, allowSplit: true);
        else myObject.Obj.Position = pos;
        // The next step is the difference to this track position, not to where the walker really
        // got to.
        PrePos = pos;
        if (myActionEntity.UseRot) myObject.Obj.Rotation = rot;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // One last update brings the object to where the track is at the moment of ending, not at
        // the previous frame.
        UpdateImpl();
        if (!myActionEntity.NavMove) SetMoveEnabled(true);
    }
}
