using System.Numerics;

namespace Common;

/// <summary>One thing that an entity does or undergoes.</summary>
public abstract class ActionEntity(MyActionType type = MyActionType.Idle) : MySerializable
{
    /// <summary>Names this action among all of its entity. Ends and linked actions refer to it.</summary>
    public int Cookie;
    public MyActionType ActionType = type;
    /// <summary>In milliseconds of the game clock.</summary>
    public long StartTime;
    /// <summary>How the running actions end that this one takes the place of.</summary>
    public List<ActionEndInfo?> EndInfoList = [];

    public override void Fields(Wire w)
    {
        w.Int32(ref Cookie);
        w.Int32(ref ActionType);
        w.Int64(ref StartTime);
        w.List(ref EndInfoList, As.Record);
    }
}

/// <summary>An action that lasts.</summary>
public abstract class TimedActionEntity(MyActionType type = MyActionType.Idle) : ActionEntity(type)
{
    /// <summary>Seconds from the start; below 0 it doesn't end by itself.</summary>
    public float Time;
    /// <summary>Properties that whoever caused the action had then.</summary>
    public Dictionary<PropType, int> SourceProp = [];

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Float(ref Time);
        w.Dict(ref SourceProp, As.Int32, As.Int32);
    }
}

public abstract class CharacterActionEntity(MyActionType type = MyActionType.Idle) : ActionEntity(type);

public abstract class CharacterTimedActionEntity(MyActionType type = MyActionType.Idle) : CharacterActionEntity(type)
{
    /// <summary>Seconds from the start; below 0 it doesn't end by itself.</summary>
    public float Time;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Float(ref Time);
    }
}

public abstract class DirectionActionEntity(MyActionType type) : CharacterActionEntity(type)
{
    public Vector3 Pos, Dir;

    public override void Fields(Wire w)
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

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Source(ref SourceInfo);
        w.Int32(ref EffectID);
        w.Bool(ref UseGlobalEffect);
        w.Pairs(ref PropKeys, ref PropValues, As.Int16, As.Int32);
        w.Int32(ref EndEffectId);
        w.UInt32(ref AiMoveMask);
        w.Bool(ref EffectTransfer);
    }
}
