using System.Numerics;

namespace Common;

/// <summary>Sent when a player has connected to a match.</summary>
public class GameConnectRequest : GameRequestData
{
    public int PlayerId, Conn;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref Conn);
    }
}

/// <summary>Request to add a team to a match.</summary>
public class GameStartTeamRequest : GameRequestData
{
    public Team? Team;
    public int Faction = -1;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Team);
        w.SByte(ref Faction);
    }
}

/// <summary>Request for the server's time.</summary>
public class GameTimeRequest : GameRequestData;

/// <summary>Request to start an action.</summary>
public class ActionRequest : GameRequestData
{
    public int EntityId;
    public ActionEntity? Action;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Record(ref Action);
    }
}

/// <summary>Request to start several actions. Each action is at the same index as its entity.</summary>
public class ActionListRequest : GameRequestData
{
    public List<int> EntityIdList = [];
    public List<ActionEntity?> ActionList = [];

    [NonSerialized] public bool Batch;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref EntityIdList, Codecs.Int32);
        w.List(ref ActionList, Codecs.Record);
    }
}

/// <summary>Request to change the type of a running action.</summary>
public class ActionChangeTypeRequest : GameRequestData
{
    public int CharacterId, ActionCookie;
    public MyActionType ActionType;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref ActionCookie);
        w.Int32(ref ActionType);
    }
}

/// <summary>Request to fire a trigger of a skill.</summary>
public class SkillTriggerRequest : GameRequestData
{
    public int SkillId, TriggerIndex;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
        w.Int32(ref TriggerIndex);
    }
}

/// <summary>Request to use a skill at a point.</summary>
public class StAimSkillRequest : GameRequestData
{
    public Vector3 Pos;
    public Quaternion Rot;
    public Vector3 TargetPos;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Vec3(ref TargetPos);
    }
}

/// <summary>Sent when a weapon button is released, with or without aiming at a point.</summary>
public class WeaponBtnRequest : GameRequestData
{
    public Vector3 Pos;
    public Quaternion Rot;
    public int Index;
    public bool Drag, Canceled, HasTargetPos;
    public Vector3 TargetPos;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Byte(ref Index);
        w.Bool(ref Drag);
        w.Bool(ref Canceled);
        w.Bool(ref HasTargetPos);
        if (HasTargetPos) w.Vec3(ref TargetPos);
    }
}

/// <summary>Request to throw the weapon that the character holds.</summary>
public class ThrowWeaponRequest : GameRequestData
{
    public Vector3 Pos;
    public Quaternion Rot;
    public float Length;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Float(ref Length);
    }
}

/// <summary>Request to throw the character that was caught.</summary>
public class ThrowCharacterRequest : GameRequestData
{
    public Vector3 Pos;
    public Quaternion Rot;
    public float Length;
    public bool Hit;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Float(ref Length);
        w.Bool(ref Hit);
    }
}

public class TouchItemRequest : GameRequestData
{
    public int ItemId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ItemId);
    }
}

/// <summary>Request to damage or heal an entity. Only property types below 256 can be sent.</summary>
public class DamageRequest : GameRequestData
{
    public HitType HitType;
    public int TargetId;
    public DamageType DamageType;
    public int DamageValue;
    public bool ForceAdditionDamage;
    public int SourceId;
    public Dictionary<PropType, int> PropDict;
    public int EffectId;
    public Vector3 HitDir;
    public List<int> ActionList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref HitType);
        w.Int32(ref TargetId);
        w.Byte(ref DamageType);
        w.Int32(ref DamageValue);
        w.Bool(ref ForceAdditionDamage);
        w.Int32(ref SourceId);
        w.Dict(ref PropDict, Codecs.Byte, Codecs.Int32);
        w.Int32(ref EffectId);
        w.Vec3(ref HitDir);
        w.List(ref ActionList, Codecs.Int32);
    }
}

/// <summary>Request to enable or disable the collider of an entity.</summary>
public class EnableColliderRequest : GameRequestData
{
    public int EntityId;
    public bool Enable;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Bool(ref Enable);
    }
}

/// <summary>Request to spawn a monster.</summary>
public class MonsterSpawnRequest : GameRequestData
{
    public int EntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
    }
}
