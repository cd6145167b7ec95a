using System.Numerics;

namespace Common;

/// <summary>A player is connected to a match.</summary>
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

/// <summary>Brings a team into a match.</summary>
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

/// <summary>Asks for the server's time.</summary>
public class GameTimeRequest : GameRequestData;

/// <summary>Starts an action.</summary>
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

/// <summary>Starts actions; they and their entities stand side by side.</summary>
public class ActionListRequest : GameRequestData
{
    public List<int> EntityIdList = [];
    public List<ActionEntity?> ActionList = [];

    /// <summary>Does not travel.</summary>
    public bool Batch;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref EntityIdList, Codecs.Int32);
        w.List(ref ActionList, Codecs.Record);
    }
}

/// <summary>Turns a running action into one of another type.</summary>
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

/// <summary>Fires a trigger of a skill.</summary>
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

/// <summary>Uses a skill at a point.</summary>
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

/// <summary>A weapon button went up, aiming at a point or not.</summary>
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

/// <summary>Throws the weapon in hand.</summary>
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

/// <summary>Throws the caught character.</summary>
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

/// <summary>Touches an item.</summary>
public class TouchItemRequest : GameRequestData
{
    public int ItemId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ItemId);
    }
}

/// <summary>Damages or cures. Only properties below 256 can travel.</summary>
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

/// <summary>Lets others pass through an entity, or not.</summary>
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

/// <summary>Lets a monster appear.</summary>
public class MonsterSpawnRequest : GameRequestData
{
    public int EntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
    }
}
