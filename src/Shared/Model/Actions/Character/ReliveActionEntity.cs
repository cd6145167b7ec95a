namespace Common;

/// <summary>
/// Restores a character's health to Hp points plus HpPercent, a fraction of its maximum, and scales its experience by ExpPercent.
/// </summary>
public class ReliveActionEntity() : ImmediateActionEntity(MyActionType.Relive)
{
    public int Hp;
    public float HpPercent, ExpPercent;
    public int EffectId;

    /// <summary>Never lowers the health.</summary>
    public override void Begin(ActingEntity entity)
    {
        var maxHp = Formula.GetProp(entity.BattleProps, PropType.MaxHp);
        var fraction = maxHp > 0 ? Hp / (float)maxHp : 0;
        var health = Formula.Float2Int(HpPercent + fraction);
        if (entity.Health >= 0 && entity.Health < health) entity.Health = Math.Min(CharacterEntity.FullHp, health);
        if (entity is CharacterEntity character) character.SetExp((int)(character.Exp * ExpPercent));
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Hp);
        w.Float(ref HpPercent);
        w.Float(ref ExpPercent);
        w.Int32(ref EffectId);
    }
}
