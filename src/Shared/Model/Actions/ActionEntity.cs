using System.Numerics;

namespace Common;

/// <summary>
/// Something that an entity does or undergoes, such as a move, a skill or a status. Its effect on the state of the match is defined here
/// and runs on both server and client. The client class of the same name (MoveAction for MoveActionEntity) only displays it.
/// </summary>
/// <remarks>
/// Rules for subclasses:
/// 1. <see cref="Hold"/> applies effects that last as long as the action and aren't serialised with the entity, such as added properties.
///    It runs again when a client receives the whole entity, so it must be safe to repeat.
/// 2. <see cref="Begin"/> and <see cref="End"/> apply one-time changes that are serialised with the entity: costs, health, levels, wear.
///    They are never repeated.
/// 3. Use only data that both server and client have. While these methods run, the match clock is set to the time of the change.
/// 4. If an action holds another entity, that entity has an action of its own. The two refer to each other through <see cref="Held"/> and
///    <see cref="Holder"/>. When the held entity's action ends, the holder's action ends too, on both server and client. The reverse
///    happens only if the holder's action <see cref="ReleasesHeld"/>.
/// 5. The exclusion table (tools/mutex.cs) defines which actions can run at the same time. Never decide that here.
/// </remarks>
public abstract class ActionEntity(MyActionType type = MyActionType.Idle) : MySerializable
{
    /// <summary>Identifies the action among all actions of its entity. End messages and linked actions refer to it.</summary>
    public int Cookie;
    public MyActionType ActionType = type;
    /// <summary>In milliseconds of the match clock.</summary>
    public long StartTime;
    /// <summary>End information for the running actions that this one replaces.</summary>
    public List<ActionEndInfo?> EndInfoList = [];

    /// <summary>Applies effects that last as long as the action and aren't serialised with the entity.</summary>
    public virtual void Hold(ActingEntity entity) { }
    public virtual void Release(ActingEntity entity) { }

    /// <summary>Applies one-time changes that are serialised with the entity.</summary>
    public virtual void Begin(ActingEntity entity) { }
    public virtual void End(ActingEntity entity) { }

    /// <summary>Returns the seconds until the action ends automatically; negative if something else has to end it.</summary>
    public virtual float GetDuration(ActingEntity entity) => -1;

    /// <summary>Returns the type that the action changes to and after how many seconds, or null if it keeps its type.</summary>
    public virtual (float After, MyActionType Type)? GetTypeChange(ActingEntity entity) => null;

    /// <summary>Whether the action prevents its character from gaining anger.</summary>
    public virtual bool StopsAnger(ActingEntity entity) => false;

    /// <summary>An action type that must be running on the same entity; otherwise, this action ends.</summary>
    public virtual MyActionType? RequiredType => null;

    /// <summary>The action of another entity that holds this entity.</summary>
    public virtual LinkedAction? Holder => null;

    /// <summary>The action of the entity that this action holds.</summary>
    public virtual LinkedAction? Held => null;

    /// <summary>Whether the held entity's action ends together with this one, even without a message from the server.</summary>
    public virtual bool ReleasesHeld => false;

    public override void Fields(Serializer w)
    {
        w.Int32(ref Cookie);
        w.Int32(ref ActionType);
        w.Int64(ref StartTime);
        w.List(ref EndInfoList, Codecs.Record);
    }
}

public abstract class CharacterActionEntity(MyActionType type = MyActionType.Idle) : ActionEntity(type);

public abstract class CharacterTimedActionEntity(MyActionType type = MyActionType.Idle) : CharacterActionEntity(type)
{
    /// <summary>Duration in seconds; negative if the action doesn't end automatically.</summary>
    public float Time;

    public override float GetDuration(ActingEntity entity) => Time;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Float(ref Time);
    }
}

public abstract class DirectionActionEntity(MyActionType type) : CharacterActionEntity(type)
{
    public Vector3 Pos, Dir;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Vec3(ref Dir);
    }
}

public abstract class WeaponActionEntity(MyActionType type) : ActionEntity(type);

public abstract class AccessoryActionEntity(MyActionType type) : ActionEntity(type);

/// <summary>An action that ends as soon as it begins. The sender sets its type, unless a subclass does.</summary>
public class ImmediateActionEntity : ActionEntity
{
    public ImmediateActionEntity() { }

    protected ImmediateActionEntity(MyActionType type) : base(type) { }
}
