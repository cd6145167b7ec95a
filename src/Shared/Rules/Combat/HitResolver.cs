namespace Common;

/// <summary>
/// Applies hits and healing to the health and anger of target and attacker. Server and clients both run it, so health and anger needn't be
/// sent.
/// </summary>
public static class HitResolver
{
    /// <summary>Applies the hit of a skill. Hurting another toy raises the attacker's anger.</summary>
    /// <param name="value">A fraction of the target's health, in fixed point.</param>
    public static void ApplySkillHit(GameEntity target, GameEntity? source, HitType type, int value)
    {
        ChangeHealth(target, source, type, value);
        if (type == HitType.Damage && target is CharacterEntity && source != target) RaiseAnger(target, source, value);
    }

    /// <summary>Applies damage or healing that doesn't come from a skill, such as fire, fog or a bump.</summary>
    public static void ApplyOtherHit(GameEntity target, GameEntity? source, HitType type, int value)
    {
        RaiseAnger(target, source, value);
        ChangeHealth(target, source, type, value);
    }

    static void ChangeHealth(GameEntity target, GameEntity? source, HitType type, int value)
    {
        if (type == HitType.Damage) RecordDamage(target, source, value);
        if (target.Health < 0) return;
        target.Health = type == HitType.Damage
            ? Math.Max(0, target.Health - value)
            : Math.Min(CharacterEntity.FullHp, target.Health + value);
    }

    /// <summary>Records damage for the statistics, but only between enemies.</summary>
    static void RecordDamage(GameEntity target, GameEntity? source, int value)
    {
        if (target is not CharacterEntity toy || source is not CharacterEntity attacker || attacker.Faction == toy.Faction) return;
        toy.Game?.PlayerKillRecorder.CountHit(toy.Id, attacker.Id, Formula.Int2Float(value));
    }

    static void RaiseAnger(GameEntity target, GameEntity? source, int value)
    {
        if (source is not CharacterEntity attacker) return;
        var props = CombatStats.GetProps(attacker, attacker.Game?.Find<WeaponEntity>(attacker.Weapon));
        attacker.AddAnger(Formula.GetAttackAnger(value, target.BattleProps, props));
    }
}
