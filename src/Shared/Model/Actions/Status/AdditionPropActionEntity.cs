namespace Common;

/// <summary>
/// An action that adds properties from a level table. It interpolates between the rows of two levels, and moves from one towards the other
/// over time.
/// </summary>
public class AdditionPropActionEntity() : CharacterActionEntity(MyActionType.AdditionProp)
{
    public string LevelType;
    public int MinLevel, MaxLevel;
    public float StartPercent, TargetPercent, Interval, Speed, RestoreSpeed;
    public Dictionary<PropType, int> PropDict = [];

    /// <summary>Applies the current values. Call it repeatedly to make them change over time.</summary>
    public override void Hold(ActingEntity entity)
    {
        var speed = StartPercent > TargetPercent ? -MathF.Abs(Speed) : MathF.Abs(Speed);
        var percent = Math.Clamp(StartPercent + TimeManager.Instance.CalcTimeElapsed(StartTime) * speed, 0, 1);
        if (NumericalManager.Instance.GetPropPercent(LevelType, MinLevel, MaxLevel, percent) is not { } props) return;
        Formula.ScaleProp(props, PropType.MaxHp, Formula.GetFloatProp(PropDict, PropType.BuffMaxHPScale));
        Formula.ScaleProp(props, PropType.AttackScale, Formula.GetFloatProp(PropDict, PropType.BuffDamageScale));
        if (speed > 0 && PropDict.TryGetValue(PropType.HPAdditionScale, out var size)) props[PropType.HPAdditionScale] = size;
        ((CharacterEntity)entity).SetActionProp(Cookie, props);
    }

    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).RemoveActionProp(Cookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref LevelType);
        w.Int32(ref MinLevel);
        w.Int32(ref MaxLevel);
        w.Float(ref StartPercent);
        w.Float(ref TargetPercent);
        w.Float(ref Interval);
        w.Float(ref Speed);
        w.Float(ref RestoreSpeed);
        w.Dict(ref PropDict, Codecs.Int32, Codecs.Int32);
    }
}
