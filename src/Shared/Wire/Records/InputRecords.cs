using System.Numerics;

namespace Common;

/// <summary>
/// Request to start moving, or to start sliding if the direction is zero. The start speed is only sent with an acceleration, and the
/// rest of the previous movement only with a deceleration.
/// </summary>
public class MoveRequest : GameRequestData
{
    public bool Rush;
    public Vector3 StartPos;

    /// <summary>The direction, which the client scales to a length of 10000.</summary>
    public Vector3 Dir;

    public int Acc;
    public float StartSpd;
    public int Dec;

    /// <summary>Remaining speed of the previous movement, which decays. Its direction is <see cref="NDir"/>.</summary>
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

/// <summary>Request to stop moving. The velocity is only sent with a deceleration, which lets the character slide to a stop.</summary>
public class StopRequest : GameRequestData
{
    public Vector3 Pos;
    public int Dec;

    /// <summary>Velocity at which the slide begins.</summary>
    public Vector3 NVec;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Int32(ref Dec);
        if (Dec > 0) w.Vec3(ref NVec);
    }
}

/// <summary>Request to turn on the spot.</summary>
public class TurnRequest : GameRequestData
{
    public Vector3 Dir;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Dir);
    }
}

/// <summary>Sent when the attack or throw button is pressed or released.</summary>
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

/// <summary>Sent when the attack button is released after aiming at a point.</summary>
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

/// <summary>Sent when the attack button of an aiming weapon is pressed or released.</summary>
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

/// <summary>Sent when a skill button is pressed or released.</summary>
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

/// <summary>Sent when a skill button is released after aiming at a point.</summary>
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

/// <summary>Request to pick up another character.</summary>
public class CatchCharacterRequest : GameRequestData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>Request to pick up a weapon as the spare weapon.</summary>
public class PickWeaponRequest : GameRequestData
{
    public int WeaponId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

/// <summary>Request to put an entity into a slot of the bag.</summary>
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

/// <summary>Request to buy something in a store during a match.</summary>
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

/// <summary>Request to end the action of a skill.</summary>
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

public class EmotionRequest : GameRequestData
{
    public int EmotionId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EmotionId);
    }
}

/// <summary>Request to speak a voice line.</summary>
public class VoiceMsgRequest : GameRequestData
{
    public VoiceMsgType MsgType;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref MsgType);
    }
}

/// <summary>Request to spray the player's image on the ground.</summary>
public class SprayRequest : GameRequestData
{
    public int SprayId;

    /// <summary>Name of the image in the image store.</summary>
    public string SprayURL = "";

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SprayId);
        w.String(ref SprayURL);
    }
}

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
