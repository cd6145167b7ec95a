using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Flies an effect straight from its source to its target, and follows the target if it moves. Walls stop it.</summary>
public sealed class TrackTrigger : PositionTrigger
{
    static readonly LayerMask walls = Layers.Mask("Default");

    Vector3 myEndPos, myDir;
    float myMoveDist, fastForward;
    bool myEnd;

    /// <summary>Starts where the effect is rather than at the bone.</summary>
    public bool myUseCurrentPos;
    public bool myCrossWall;

    /// <summary>Names of the bones of source and target between which the effect flies.</summary>
    public string myStartBone = "", myEndBone = "";

    /// <summary>Offsets relative to these bones.</summary>
    public Vector3 myStartOffset, myEndOffset;
    public bool myFollowTarget = true;

    /// <summary>If above 0, the effect flies this far in its initial direction, unless it follows the target.</summary>
    public float myFixMoveDist;

    /// <summary>Duration of the flight in seconds, from which the speed is computed; negative to use <see cref="mySpeed"/>.</summary>
    public float myFixTrackTime = -1;
    public float mySpeed;

    /// <summary>Seconds that the effect stays at the end.</summary>
    public float myStayTime;

    /// <summary>Starts when the flight ends, and gets the end point as its hit position.</summary>
    public SceneObject? myTrackEndTrigger;

    public bool myUseGunDistanceScale = true, myUseGunSpeedScale = true;

    bool HasFixedDistance => myFixMoveDist > 0 && !myFollowTarget;

    public void OnTriggerFastForward(float seconds) => fastForward += seconds;

    protected override void WhenStarted()
    {
        if (!mySource.IsAlive())
        {
            EndAndDestroy();
            return;
        }
        // Finish a quick turn first, because the flight starts at the character's hand.
        if (mySourceCharacter?.myMoveAgent is { } mover) mover.SetRotation(mover.GetCharacterRotation());
        if (!myUseCurrentPos)
        {
            Obj.Position = TriggerHelper.GetTransform(mySource, myStartBone).ToWorld(myStartOffset);
            Obj.LocalScale = Vector3.One;
        }
        FindEnd();
        var toEnd = myEndPos - Obj.Position;
        Obj.Rotation = Space.LookAlong(toEnd);
        if (myFixTrackTime > Const.Epsilon) mySpeed = toEnd.Length() / myFixTrackTime;
        if (myUseGunSpeedScale && Shot is { } shot) mySpeed *= shot.GunFlySpeedScale;
        if (HasFixedDistance) myDir = Space.NormalizeOrZero(toEnd);
        Advance(fastForward * SpeedScale);
        FirePositionSet();
    }

    protected override void EachFrame()
    {
        if (!myEnd) Advance(DeltaTime);
    }

    void FindEnd()
    {
        myEndPos = TriggerHelper.GetTransform(myTarget.OrNull() ?? mySource, myEndBone).ToWorld(myEndOffset);
        if (myUseGunDistanceScale && Shot is { } shot) myEndPos = Obj.Position + (myEndPos - Obj.Position) * shot.GunDistanceScale;
        StopAtWall();
    }

    void StopAtWall()
    {
        if (myCrossWall) return;
        var toEnd = myEndPos - Obj.Position;
        if (Rays.Cast(new Ray(Obj.Position, Space.NormalizeOrZero(toEnd)), toEnd.Length(), walls) is { } wall) myEndPos = wall.Point;
    }

    void Advance(float seconds)
    {
        var step = mySpeed * seconds;
        if (HasFixedDistance)
        {
            Obj.Position += myDir * step;
            myMoveDist += step;
            if (myMoveDist > myFixMoveDist) Arrive();
            return;
        }
        if (myFollowTarget && myTarget.IsAlive()) FindEnd();
        var toEnd = myEndPos - Obj.Position;
        var remaining = toEnd.Length();
        if (step >= remaining)
        {
            Obj.Position = myEndPos;
            Arrive();
            return;
        }
        Obj.Position += toEnd * (step / remaining);
        Obj.Rotation = Space.LookAlong(toEnd);
        if (Skill is { } skill) Obj.LocalScale = new(skill.Scale);
    }

    void Arrive()
    {
        myEnd = true;
        if (myTrackEndTrigger != null) StartEndEffect(myTrackEndTrigger);
        if (myStayTime <= 0) EndAndDestroy();
        else this.After(myStayTime, EndAndDestroy);
    }

    void StartEndEffect(SceneObject effect)
    {
        var param = new Dictionary<string, object> { [EffectParams.HitPos] = myEndPos };
        TriggerManager.ExecuteTrigger(effect, mySource, myTarget, myParentObject, param, this);
    }

    public override void UpdatePos(Vector3 pos, long time)
    {
        myEndPos += pos - Obj.Position;
        Obj.Position = pos;
        StopAtWall();
    }
}
