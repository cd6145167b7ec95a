using System.Numerics;

namespace Common;

/// <summary>
/// Starts a move, or a slide when the direction is zero. What the acceleration and the slide need travels only with them.
/// </summary>
public class MoveRequest : GameRequestData
{
    public bool Rush;
    public Vector3 StartPos;

    /// <summary>The direction, ten thousand long.</summary>
    public Vector3 Dir;

    public int Acc;
    public float StartSpd;
    public int Dec;

    /// <summary>What is left of an earlier slide: its speed, then its direction.</summary>
    public float NSpd;

    public Vector3 NDir;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref Rush);
        w.Vec3(ref StartPos);
        w.Vec3(ref Dir);
        w.Int32(ref Acc);
        if (Acc > 0) w.Float(ref StartSpd);
        w.Int32(ref Dec);
        if (Dec <= 0) return;
        w.Float(ref NSpd);
        w.Vec3(ref NDir);
    }
}

/// <summary>Ends a move. The slide that may follow travels only with its deceleration.</summary>
public class StopRequest : GameRequestData
{
    public Vector3 Pos;
    public int Dec;

    /// <summary>What is left of the move: speed times direction.</summary>
    public Vector3 NVec;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Int32(ref Dec);
        if (Dec > 0) w.Vec3(ref NVec);
    }
}

/// <summary>Turns on the spot.</summary>
public class TurnRequest : GameRequestData
{
    public Vector3 Dir;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Dir);
    }
}

/// <summary>The attack or throw button went down or up.</summary>
public class AttackBtnRequest : GameRequestData
{
    public Vector3 Pos;
    public Quaternion Rot;
    public bool Drag, Canceled;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Bool(ref Drag);
        w.Bool(ref Canceled);
    }
}

/// <summary>The attack button went up after aiming at a point.</summary>
public class AttackBtnAimRequest : GameRequestData
{
    public Vector3 Pos, TargetPos;
    public bool Canceled;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Vec3(ref TargetPos);
        w.Bool(ref Canceled);
    }
}

/// <summary>The attack button of an aiming weapon went down or up.</summary>
public class AimAttackBtnRequest : GameRequestData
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

/// <summary>A skill button went down or up.</summary>
public class SkillBtnRequest : GameRequestData
{
    public Vector3 Pos;
    public Quaternion Rot;
    public int Index;
    public bool Drag, Canceled;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Byte(ref Index);
        w.Bool(ref Drag);
        w.Bool(ref Canceled);
    }
}

/// <summary>A skill button went up after aiming at a point.</summary>
public class SkillBtnAimRequest : GameRequestData
{
    public Vector3 Pos;
    public Quaternion Rot;
    public Vector3 TargetPos;
    public int Index;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Vec3(ref TargetPos);
        w.Byte(ref Index);
    }
}

/// <summary>Catches another character.</summary>
public class CatchCharacterRequest : GameRequestData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>Picks a weapon up as the spare one.</summary>
public class PickWeaponRequest : GameRequestData
{
    public int WeaponId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

/// <summary>Puts an entity into a cell of the bag.</summary>
public class PickToBagRequest : GameRequestData
{
    public int Index, EntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Index);
        w.UInt16(ref EntityId);
    }
}

/// <summary>Buys something in a store of the match.</summary>
public class BuyItemRequest : GameRequestData
{
    public int StoreId, GoodsId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref StoreId);
        w.Int32(ref GoodsId);
    }
}

/// <summary>Ends a skill's action.</summary>
public class ActionEndRequest : GameRequestData
{
    public int EntityId, ActionCookie;
    public bool IsBreak, NotifyClient;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Int32(ref ActionCookie);
        w.Bool(ref IsBreak);
        w.Bool(ref NotifyClient);
    }
}

/// <summary>Shows an emotion.</summary>
public class EmotionRequest : GameRequestData
{
    public int EmotionId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EmotionId);
    }
}

/// <summary>Says a voice line.</summary>
public class VoiceMsgRequest : GameRequestData
{
    public VoiceMsgType MsgType;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref MsgType);
    }
}

/// <summary>Puts the player's spray on the ground.</summary>
public class SprayRequest : GameRequestData
{
    public int SprayId;

    /// <summary>The picture's name in the image store.</summary>
    public string SprayURL = "";

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SprayId);
        w.String(ref SprayURL);
    }
}

/// <summary>Plays an extra animation.</summary>
public class ExtraAnimationRequest : GameRequestData
{
    public int ActionId, AnimationId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ActionId);
        w.Int32(ref AnimationId);
    }
}
