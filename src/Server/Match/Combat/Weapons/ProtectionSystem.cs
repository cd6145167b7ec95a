using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>What stands between a blow and a toy: a lid that is held towards it, a box that he hides under, a bubble round him.</summary>
sealed class ProtectionSystem(Match match)
{
    /// <summary>A lid stops what comes from so many degrees to both sides of where its holder looks.</summary>
    const float ShieldHalfAngle = 60;

    /// <summary>Who is hit instead of whoever is aimed at.</summary>
    public GameEntity RedirectHit(GameEntity target)
    {
        if (target is not CharacterEntity toy || toy.ActionHandler!.Find<CoveredActionEntity>() is not { } covered) return target;
        return match.Game.GetEntity(covered.WeaponId) is { Health: > 0 } box ? box : target;
    }

    /// <summary>The lid that a toy holds towards a blow.</summary>
    /// <param name="dir">Where the blow leads.</param>
    public WeaponShieldEntity? FindShield(GameEntity target, Vector3 dir)
    {
        if (target is not CharacterEntity toy || match.Holding.HeldWeapon(toy) is not WeaponShieldEntity lid) return null;
        if (match.Skills.Find(lid) is not { Info.IsSkillDown: true }) return null;
        var ahead = Space.ToDirection(toy.Rot);
        var aside = Space.AngleBetween(ahead, -dir);
        return aside <= ShieldHalfAngle ? lid : null;
    }

    /// <summary>A lid takes a blow, if need be until it breaks.</summary>
    /// <returns>The points that are left of the blow; 0 when the lid has taken all.</returns>
    public int DamageShield(WeaponShieldEntity lid, CharacterEntity holder, int points)
    {
        var left = lid.CalcShieldQuality(holder.PropDict) - points;
        if (left > 0)
        {
            lid.SetShieldQuality(left);
            match.Broadcast(MsgType.GAME_BREAK_SHIELD, new BreakShieldMsg { WeaponId = lid.Id, Quality = left });
            return 0;
        }
        // First the end of holding it up, which would set another rest.
        if (match.Skills.Find(lid)?.Action is { } raised) match.Actions.Stop(holder, raised);
        lid.SetShieldQuality(0);
        lid.StartCooldown(lid.ShieldInfo.BrokenCD, holder);
        match.Broadcast(MsgType.GAME_BREAK_SHIELD, new BreakShieldMsg { WeaponId = lid.Id, Quality = 0, CD = lid.ShieldInfo.BrokenCD });
        var bang = lid.GetShieldBrokenSkillId();
        if (bang > 0) match.Skills.Spawn(bang, holder.Pos, holder.Rot, holder, weapon: lid);
        if (lid.ShieldInfo.DestroyWhileShieldBroken) match.Scheduler.Post(() => match.Remove(lid));
        return -left;
    }

    /// <summary>A blow that hurts who is in a bubble wears the bubble as well: it holds him, it doesn't help him.</summary>
    public void WearBubble(CharacterEntity toy, int value)
    {
        if (BubbleOf(toy) is not { } bubble) return;
        bubble.HP -= (int)MathF.Ceiling(Formula.Int2Float(value) * Formula.GetProp(toy.PropDict, PropType.MaxHp));
        if (bubble.HP <= 0) match.Scheduler.Post(() => match.Remove(bubble));
    }

    public BubbleEntity? BubbleOf(CharacterEntity toy)
    {
        var inside = toy.ActionHandler!.Find<CoveredByBubbleActionEntity>();
        return inside == null ? null : match.Game.Find<BubbleEntity>(inside.BubbleId);
    }
}
