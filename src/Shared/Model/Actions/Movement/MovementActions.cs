using System.Numerics;

namespace Common;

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
