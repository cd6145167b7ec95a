namespace Common;

/// <summary>A knock-back at constant speed over Length, followed by braking to a stop over AccelerateLength.</summary>
public class KnockBackActionEntity() : DirectionActionEntity(MyActionType.Knockback)
{
    public float Speed, Length, AccelerateLength;

    /// <summary>
    /// AccelerateLength counts twice, because braking to a stop takes twice as long as covering the same distance at full speed.
    /// </summary>
    public override float GetDuration(ActingEntity entity) => Speed <= 0 ? 0 : (Length + 2 * MathF.Max(0, AccelerateLength)) / Speed;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Float(ref Speed);
        w.Float(ref Length);
        w.Float(ref AccelerateLength);
    }
}
