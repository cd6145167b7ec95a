namespace Common;

/// <summary>An action with a duration.</summary>
public abstract class TimedActionEntity(MyActionType type = MyActionType.Idle) : ActionEntity(type)
{
    /// <summary>Duration in seconds; negative if the action doesn't end automatically.</summary>
    public float Time;
    /// <summary>The source's properties at the time when it caused the action.</summary>
    public Dictionary<PropType, int> SourceProp = [];

    public override float GetDuration(ActingEntity entity) => Time;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Float(ref Time);
        w.Dict(ref SourceProp, Codecs.Int32, Codecs.Int32);
    }
}
