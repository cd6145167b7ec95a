using System.Numerics;

namespace Common;

/// <summary>A move in a straight line. The integer speeds and times are fixed-point values of the character's properties.</summary>
public class MoveActionEntity() : CharacterActionEntity(MyActionType.Move)
{
    /// <summary>Whether the player caused this move, so that their own client has already carried it out.</summary>
    public bool UserMove;
    public bool Rush;
    public Vector3 StartPos, Dir;
    public int Speed, TurnTime, Acc;
    public float StartSpd;
    public int Dec;
    public float NSpd;
    public Vector3 NDir;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref UserMove);
        w.Bool(ref Rush);
        w.Vec3(ref StartPos);
        w.Vec3(ref Dir);
        w.Int32(ref Speed);
        w.Int32(ref TurnTime);
        w.Int32(ref Acc);
        w.Float(ref StartSpd);
        w.Int32(ref Dec);
        w.Float(ref NSpd);
        w.Vec3(ref NDir);
    }
}

/// <summary>A slide that slows to a stop.</summary>
public class SlideActionEntity() : CharacterActionEntity(MyActionType.Slide)
{
    /// <summary>Whether the player caused this slide, so that their own client has already carried it out.</summary>
    public bool UserMove;
    public Vector3 StartPos;
    public int Dec;
    public float NSpd;
    public Vector3 NDir;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref UserMove);
        w.Vec3(ref StartPos);
        w.Int32(ref Dec);
        w.Float(ref NSpd);
        w.Vec3(ref NDir);
    }
}

/// <summary>A move along the waypoints of a path.</summary>
public class NavMoveActionEntity() : CharacterActionEntity(MyActionType.Move)
{
    public List<Vector3> Path;
    public int Speed, TurnTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref Path, Codecs.Vec3);
        w.Int32(ref Speed);
        w.Int32(ref TurnTime);
    }
}

/// <summary>A turn to face a direction.</summary>
public class TurnActionEntity() : CharacterActionEntity(MyActionType.Turn)
{
    public Vector3 Dir;
    public int TurnTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Dir);
        w.Int32(ref TurnTime);
    }
}

public class RestrictTurnActionEntity : TurnActionEntity
{
    public RestrictTurnActionEntity() => ActionType = MyActionType.RestrictTurn;
}

/// <summary>A fall into a hole.</summary>
public class FallActionEntity() : ActionEntity(MyActionType.Fall)
{
    /// <summary>Seconds until a falling entity is out of sight.</summary>
    public const float VisibleSeconds = 0.7f;

    public Vector3 StartPos;
    public Quaternion StartRot;
    public float StartSpd, Grivaty = 10;
    public Vector3 Speed, RotSpeed;

    public override void Begin(ActingEntity entity)
    {
        if (entity is CharacterEntity character) character.Hp = 0;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref StartPos);
        w.Quat(ref StartRot);
        w.Float(ref StartSpd);
        w.Float(ref Grivaty);
        w.Vec3(ref Speed);
        w.Vec3(ref RotSpeed);
    }
}

/// <summary>Drifting on water.</summary>
public class DriftingActionEntity() : ActionEntity(MyActionType.Drifting)
{
    public Vector3 StartPos;
    public Quaternion StartRot;
    public float Speed;
    public Vector3 Dir;
    public int EffectID;
    public Vector3 PosOffset;
    public float DieDelay;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref StartPos);
        w.Quat(ref StartRot);
        w.Float(ref Speed);
        w.Vec3(ref Dir);
        w.Int32(ref EffectID);
        w.Vec3(ref PosOffset);
        w.Float(ref DieDelay);
    }
}

/// <summary>A flight in a straight line, caused by a skill.</summary>
public class LinearFlyActionEntity() : CharacterActionEntity(MyActionType.KnockFly)
{
    public float Speed, RotSpeed, Length;
    public Vector3 Pos;
    public Quaternion Rot;
    public int SkillId;
    /// <summary>Not serialised.</summary>
    public bool HitOnEnd;

    public override float GetDuration(ActingEntity entity) => Speed <= 0 ? 0 : Length / Speed;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Float(ref Speed);
        w.Float(ref RotSpeed);
        w.Float(ref Length);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Int32(ref SkillId);
    }
}

/// <summary>A knock-back at constant speed over Length, followed by braking to a stop over AccelerateLength.</summary>
public class KnockBackActionEntity() : DirectionActionEntity(MyActionType.Knockback)
{
    public float Speed, Length, AccelerateLength;

    /// <summary>
    /// AccelerateLength counts twice, because braking to a stop takes twice as long as covering the same distance at full speed.
    /// </summary>
    public override float GetDuration(ActingEntity entity) => Speed <= 0 ? 0 : (Length + 2 * MathF.Max(0, AccelerateLength)) / Speed;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Float(ref Speed);
        w.Float(ref Length);
        w.Float(ref AccelerateLength);
    }
}

/// <summary>A move along a recorded track to a given position.</summary>
public class AnimationMoveActionEntity() : ActionEntity(MyActionType.SkillMove)
{
    public string AnimationTrackName;
    public bool UseStandardStartPos = true, UseStandardEndPos = true, NavMove = true;
    public Vector3 Pos;
    public float Speed;
    public int EffectId;
    /// <summary>Not serialised.</summary>
    public bool UseRot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref AnimationTrackName);
        w.Bool(ref UseStandardStartPos);
        w.Bool(ref UseStandardEndPos);
        w.Bool(ref NavMove);
        w.Vec3(ref Pos);
        w.Float(ref Speed);
        w.Int32(ref EffectId);
    }
}

/// <summary>A move exactly along a recorded track. The player can't steer during it.</summary>
public class AnimationGlobalMoveActionEntity() : ActionEntity(MyActionType.SkillMove)
{
    public string AnimationTrackName;
    public float Speed;
    public bool Loop;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref AnimationTrackName);
        w.Float(ref Speed);
        w.Bool(ref Loop);
    }
}

/// <summary>A move caused by a skill.</summary>
public class SkillMoveActionEntity() : CharacterActionEntity(MyActionType.SkillMove)
{
    public bool Local = true, NavMove = true;
    public Vector3 Pos;
    public float Speed, Acceleration, Time;
    public int EffectId;
    public bool LocalDir;
    /// <summary>Not serialised.</summary>
    public bool TargetInNav;

    public override float GetDuration(ActingEntity entity) => Time > 0 ? Time : -1;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref Local);
        w.Bool(ref NavMove);
        w.Vec3(ref Pos);
        w.Float(ref Speed);
        w.Float(ref Acceleration);
        w.Float(ref Time);
        w.Int32(ref EffectId);
        w.Bool(ref LocalDir);
    }
}

/// <summary>
/// The action of an entity that goes through a portal, such as a pair of molehills. Each running action that stores a position continues
/// from the new position, with the values of the action in ActionList that has the same cookie.
/// </summary>
public class TransferActionEntity() : ActionEntity(MyActionType.Transfer)
{
    public Vector3 Pos;
    public List<ActionEntity?> ActionList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.List(ref ActionList, Codecs.Record);
    }
}

/// <summary>The action of a character that is pulled along by the hook of its own weapon.</summary>
public class OwnerMoveByWeaponPartActionEntity() : CharacterActionEntity(MyActionType.OwnerMoveByWeaponPart)
{
    public string TrackName = "";
    public Vector3 StartPos;
    public float MaxLength;
    public Vector3 Dir;
    public float MoveSpeed;
    public Quaternion Rot;
    public float StartDelay;
    public int TriggerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref TrackName);
        w.Vec3(ref StartPos);
        w.Float(ref MaxLength);
        w.Vec3(ref Dir);
        w.Float(ref MoveSpeed);
        w.Quat(ref Rot);
        w.Float(ref StartDelay);
        w.Int32(ref TriggerId);
    }
}
