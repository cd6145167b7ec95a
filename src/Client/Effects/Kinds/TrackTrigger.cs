using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Flies an effect straight from one to the other, after him if he moves. Walls stop it.</summary>
public sealed class TrackTrigger : PositionTrigger
{
    static readonly LayerMask walls = Layers.Mask("Default");

    Vector3 myEndPos, myDir;
    float myMoveDist, fastForward;
    bool myEnd;

    /// <summary>Begins where it is, rather than at the bone.</summary>
    public bool myUseCurrentPos;
    public bool myCrossWall;

    /// <summary>The bones of the two between which it flies, and points as those bones see them.</summary>
    public string myStartBone = "", myEndBone = "";
    public Vector3 myStartOffset, myEndOffset;
    public bool myFollowTarget = true;

    /// <summary>Above 0 it flies so far in its first direction, unless it follows.</summary>
    public float myFixMoveDist;

    /// <summary>Seconds that the way takes, in place of the speed; below 0 the speed counts.</summary>
    public float myFixTrackTime = -1;
    public float mySpeed;

    /// <summary>Seconds that it stays at the end.</summary>
    public float myStayTime;

    /// <summary>Starts at the end of the way, and is told where that was.</summary>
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
        // Whoever is still turning has turned now, for the way begins at his hand.
        if (mySourceCharacter?.myMoveAgent is { } mover) mover.SetRotation(mover.GetCharacterRotation());
        if (!myUseCurrentPos)
        {
            Obj.Position = TriggerHelper.GetTransform(mySource, myStartBone).ToWorld(myStartOffset);
            Obj.LocalScale = Vector3.One;
        }
        FindEnd();
        var way = myEndPos - Obj.Position;
        Obj.Rotation = Space.LookAlong(way);
        if (myFixTrackTime > Const.Epsilon) mySpeed = way.Length() / myFixTrackTime;
        if (myUseGunSpeedScale && Shot is { } shot) mySpeed *= shot.GunFlySpeedScale;
        if (HasFixedDistance) myDir = Space.Normal(way);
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
        var way = myEndPos - Obj.Position;
        if (Rays.Cast(new Ray(Obj.Position, Space.Normal(way)), way.Length(), walls) is { } wall) myEndPos = wall.Point;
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
        var way = myEndPos - Obj.Position;
        var left = way.Length();
        if (step >= left)
        {
            Obj.Position = myEndPos;
            Arrive();
            return;
        }
        Obj.Position += way * (step / left);
        Obj.Rotation = Space.LookAlong(way);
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
        var facts = new Dictionary<string, object> { [EffectParams.HitPos] = myEndPos };
        TriggerManager.ExecuteTrigger(effect, mySource, myTarget, myParentObject, facts, this);
    }

    public override void UpdatePos(Vector3 pos, long time)
    {
        myEndPos += pos - Obj.Position;
        Obj.Position = pos;
        StopAtWall();
    }
}
