namespace Common;

/// <summary>
/// What hits and cures do to the records of both sides. Server and clients call it, so that nobody has to be told health or anger.
/// </summary>
public static class HitResolver
{
    /// <summary>A skill hits. Who hurts another toy gets angry by it.</summary>
    /// <param name="value">A share of the target's health.</param>
    public static void ApplySkillHit(GameEntity target, GameEntity? source, HitType type, int value)
    {
        ChangeHealth(target, source, type, value);
        if (type == HitType.Damage && target is CharacterEntity) Anger(target, source, value);
    }

    /// <summary>Anything else hurts or heals: fire, fog, a bump.</summary>
    public static void ApplyOtherHit(GameEntity target, GameEntity? source, HitType type, int value)
    {
        Anger(target, source, value);
        ChangeHealth(target, source, type, value);
    }

    static void ChangeHealth(GameEntity target, GameEntity? source, HitType type, int value)
    {
        if (type == HitType.Damage) Record(target, source, value);
        if (target.Health < 0) return;
        target.Health = type == HitType.Damage
            ? Math.Max(0, target.Health - value)
            : Math.Min(CharacterEntity.FullHp, target.Health + value);
    }

    /// <summary>Only what enemies do to each other counts.</summary>
    static void Record(GameEntity target, GameEntity? source, int value)
    {
        if (target is not CharacterEntity toy || source is not CharacterEntity attacker || attacker.Faction == toy.Faction) return;
        toy.Game?.PlayerKillRecorder.CountHit(toy.Id, attacker.Id, Formula.Int2Float(value));
    }

    /// <summary>Nobody gets angry by hurting himself, or a jump into the fire would fill his gauge.</summary>
    static void Anger(GameEntity target, GameEntity? source, int value)
    {
        if (source is not CharacterEntity attacker || attacker == target) return;
        attacker.AddAnger(Formula.GetAttackAnger(value, target.BattleProps, attacker.PropDict));
    }
}
