namespace Common;

/// <summary>A status of an entity, which changes its properties and plays effects.</summary>
public class StatusActionEntity : TimedActionEntity
{
    public SourceInfo? SourceInfo;
    /// <summary>Effect that plays while the status lasts; below 1 for none.</summary>
    public int EffectID;
    /// <summary>Whether to also play the effect that all statuses of this type share.</summary>
    public bool UseGlobalEffect;
    public List<PropType> PropKeys = [];
    public List<int> PropValues = [];
    /// <summary>Effect that plays when the status ends; below 1 for none.</summary>
    public int EndEffectId;
    public uint AiMoveMask;
    /// <summary>Whether running effects carry over to a following status of the same type.</summary>
    public bool EffectTransfer = true;

    public StatusActionEntity() { }

    protected StatusActionEntity(MyActionType type) : base(type) { }

    /// <summary>The values that the status adds to the entity's properties.</summary>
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
