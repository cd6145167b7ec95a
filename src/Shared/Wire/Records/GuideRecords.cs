using System.Numerics;

namespace Common;

/// <summary>An order for a character that the server controls in the tutorial.</summary>
public class DriveAiRequest : GameRequestData
{
    public AiStrategyType Type;
    public int CharacterId, FollowEntityId;
    public bool LookFollower;
    public Vector3 Offset, TargetPos;
    public Quaternion TargetRot;
    public bool ShouldRotate, FixedRot;
    public float SpeedScale;
    /// <summary>Ignored by this server.</summary>
    public bool Freedom;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref Type);
        w.Int32(ref CharacterId);
        w.Int32(ref FollowEntityId);
        w.Bool(ref LookFollower);
        w.Vec3(ref Offset);
        w.Vec3(ref TargetPos);
        w.Quat(ref TargetRot);
        w.Bool(ref ShouldRotate);
        w.Bool(ref FixedRot);
        w.Float(ref SpeedScale);
        w.Bool(ref Freedom);
    }
}

/// <summary>Request to spawn an entity in the tutorial.</summary>
public class GuideSpawnEntityRequest : GameRequestData
{
    public int SourceId, EntityClassId;
    public Vector3 Pos;
    public Quaternion Rot;
    public bool Drop, Arm;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SourceId);
        w.Int32(ref EntityClassId);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Bool(ref Drop);
        w.Bool(ref Arm);
    }
}

/// <summary>Request to remove an entity from the tutorial.</summary>
public class DestroyEntityRequest : GameRequestData
{
    public int EntityId;
    public bool Immediate;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Bool(ref Immediate);
    }
}

/// <summary>Request to spawn a weapon at one of the map's spawn points.</summary>
public class WeaponSpawnRequest : GameRequestData
{
    public int ClassID;

    /// <summary>Entity id of the spawn point.</summary>
    public int PosIndex;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ClassID);
        w.Int32(ref PosIndex);
    }
}

/// <summary>Debug request to set the speed of the player's character.</summary>
public class DebugSpeedRequest : GameRequestData
{
    public int Speed;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Speed);
    }
}

/// <summary>Debug request to set the scores of the match and the player's rank.</summary>
public class DebugGameScoreRequest : GameRequestData
{
    public int MeScore, OurScore, EnemyScore, Rank;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref MeScore);
        w.Byte(ref OurScore);
        w.Byte(ref EnemyScore);
        w.Byte(ref Rank);
    }
}
