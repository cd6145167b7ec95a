using System.Numerics;

namespace Common;

/// <summary>
/// One thing that an entity does or undergoes. What it does to records stands here, and both sides of the network call it; the client's
/// class of the same name only shows it.
/// </summary>
/// <remarks>
/// For whoever writes one:
/// 1. <see cref="Hold"/> is for what lasts as long as the action and doesn't travel with the entity, as sets of properties. It is done
///    again when a client gets the entity whole, so it must bear being repeated.
/// 2. <see cref="Begin"/> and <see cref="End"/> are for what happens once and travels: costs, health, levels, wear. They are never
///    done again.
/// 3. Use nothing here that only one side knows. The clock stands at the time of the change.
/// 4. Two actions that belong together name each other: the held side its <see cref="Holder"/>, the holder what is <see cref="Held"/>. The
///    end of the held side ends the holder's action on both sides; the other way round only where the holder <see cref="ReleasesHeld"/>.
/// 5. What may run beside what stands in the table of exclusions (tools/mutex.cs), never here.
/// </remarks>
public abstract class ActionEntity(MyActionType type = MyActionType.Idle) : MySerializable
{
    /// <summary>Names this action among all of its entity. Ends and linked actions refer to it.</summary>
    public int Cookie;
    public MyActionType ActionType = type;
    /// <summary>In milliseconds of the game clock.</summary>
    public long StartTime;
    /// <summary>How the running actions end that this one takes the place of.</summary>
    public List<ActionEndInfo?> EndInfoList = [];

    /// <summary>Does what lasts as long as the action and doesn't travel with the entity.</summary>
    public virtual void Hold(ActingEntity entity) { }
    public virtual void Release(ActingEntity entity) { }

    /// <summary>Does what happens once and travels with the entity.</summary>
    public virtual void Begin(ActingEntity entity) { }
    public virtual void End(ActingEntity entity) { }

    /// <summary>Seconds until it is over by itself; below 0 something else ends it.</summary>
    public virtual float GetDuration(ActingEntity entity) => -1;

    /// <summary>What its type becomes, and after how many seconds.</summary>
    public virtual (float After, MyActionType Type)? GetTypeChange(ActingEntity entity) => null;

    /// <summary>Whether it keeps its character from getting angry.</summary>
    public virtual bool StopsAnger(ActingEntity entity) => false;

    /// <summary>A type without which it can't run on the same entity.</summary>
    public virtual MyActionType? RequiredType => null;

    /// <summary>Who holds this entity by an action of his own.</summary>
    public virtual LinkedAction? Holder => null;

    /// <summary>What is held by this action.</summary>
    public virtual LinkedAction? Held => null;

    /// <summary>Whether what is held is let go as soon as this action ends, even if nobody says so.</summary>
    public virtual bool ReleasesHeld => false;

    public override void Fields(Serializer w)
    {
        w.Int32(ref Cookie);
        w.Int32(ref ActionType);
        w.Int64(ref StartTime);
        w.List(ref EndInfoList, Codecs.Record);
    }
}

/// <summary>An action that lasts.</summary>
public abstract class TimedActionEntity(MyActionType type = MyActionType.Idle) : ActionEntity(type)
{
    /// <summary>Seconds from the start; below 0 it doesn't end by itself.</summary>
    public float Time;
    /// <summary>Properties that whoever caused the action had then.</summary>
    public Dictionary<PropType, int> SourceProp = [];

    public override float GetDuration(ActingEntity entity) => Time;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Float(ref Time);
        w.Dict(ref SourceProp, Codecs.Int32, Codecs.Int32);
    }
}

public abstract class CharacterActionEntity(MyActionType type = MyActionType.Idle) : ActionEntity(type);

public abstract class CharacterTimedActionEntity(MyActionType type = MyActionType.Idle) : CharacterActionEntity(type)
{
    /// <summary>Seconds from the start; below 0 it doesn't end by itself.</summary>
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

/// <summary>An action that is over as soon as it has begun. The sender chooses the type.</summary>
public class ImmediateActionEntity : ActionEntity
{
    public ImmediateActionEntity() { }

    protected ImmediateActionEntity(MyActionType type) : base(type) { }
}

/// <summary>A state of an entity that changes its properties and plays effects.</summary>
public class StatusActionEntity : TimedActionEntity
{
    public SourceInfo? SourceInfo;
    /// <summary>The effect that plays as long as the status lasts; none below 1.</summary>
    public int EffectID;
    /// <summary>Plays the effect that all statuses of this type share, too.</summary>
    public bool UseGlobalEffect;
    public List<PropType> PropKeys = [];
    public List<int> PropValues = [];
    /// <summary>The effect that plays at the end; none below 1.</summary>
    public int EndEffectId;
    public uint AiMoveMask;
    /// <summary>Hands running effects on to a following status of the same type.</summary>
    public bool EffectTransfer = true;

    public StatusActionEntity() { }

    protected StatusActionEntity(MyActionType type) : base(type) { }

    /// <summary>What the status adds to the properties.</summary>
    public virtual Dictionary<PropType, int> Props => Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));

    public override void Hold(ActingEntity entity) => (entity as CharacterEntity)?.SetActionProp(Cookie, Props);
    public override void Release(ActingEntity entity) => (entity as CharacterEntity)?.RemoveActionProp(Cookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Source(ref SourceInfo);
        w.Int32(ref EffectID);
        w.Bool(ref UseGlobalEffect);
        w.Pairs(ref PropKeys, ref PropValues, Codecs.Int16, Codecs.Int32);
        w.Int32(ref EndEffectId);
        w.UInt32(ref AiMoveMask);
        w.Bool(ref EffectTransfer);
    }
}
