using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Handles what takes hits instead of a toy or along with it: a lid held up as a shield, a box over the toy, a bubble around it.
/// </summary>
sealed class ProtectionSystem(Match match)
{
    /// <summary>A lid blocks hits from up to this many degrees on either side of its holder's direction.</summary>
    const float ShieldHalfAngle = 60;

    /// <summary>Returns the entity that is hit instead of a target: the box that covers a toy, otherwise the target itself.</summary>
    public GameEntity RedirectHit(GameEntity target)
    {
        if (target is not CharacterEntity toy || toy.ActionHandler!.Find<CoveredActionEntity>() is not { } covered) return target;
        return match.Game.GetEntity(covered.WeaponId) is { Health: > 0 } box ? box : target;
    }

    /// <summary>Returns the lid that a toy holds up against a hit, or null.</summary>
    /// <param name="dir">Direction of the hit.</param>
    public WeaponShieldEntity? FindShield(GameEntity target, Vector3 dir)
    {
        if (target is not CharacterEntity toy || match.Holding.GetHeldWeapon(toy) is not WeaponShieldEntity shield) return null;
        if (match.Skills.Find(shield) is not { Info.IsSkillDown: true }) return null;
        var ahead = Space.ToDirection(toy.Rot);
        var angle = Space.AngleBetween(ahead, -dir);
        return angle <= ShieldHalfAngle ? shield : null;
    }

    /// <summary>Damages a lid, which may break. A broken lid is restored immediately, but can't be used during its cooldown.</summary>
    /// <returns>The damage that is left for the toy, or null if the lid hasn't broken.</returns>
    public int? DamageShield(WeaponShieldEntity lid, CharacterEntity holder, int points)
    {
        var remaining = lid.CalcShieldQuality(holder.PropDict) - points;
        if (remaining > 0)
        {
            lid.SetShieldQuality(remaining);
            match.Broadcast(MsgType.GAME_BREAK_SHIELD, new BreakShieldMsg { WeaponId = lid.Id, Quality = remaining });
            return null;
        }
        // Lower the lid first: that starts the normal cooldown, which must not replace the cooldown set below.
        if (match.Skills.Find(lid)?.Action is { } holdAction) match.Actions.Stop(holder, holdAction);
        lid.SetShieldQuality(lid.GetMaxShieldQuality(holder.PropDict));
        lid.StartCooldown(lid.ShieldInfo.BrokenCD, holder);
        match.Broadcast(MsgType.GAME_BREAK_SHIELD, new BreakShieldMsg { WeaponId = lid.Id, Quality = 0, CD = lid.ShieldInfo.BrokenCD });
        var breakSkill = lid.GetShieldBrokenSkillId();
        if (breakSkill > 0) match.Skills.Spawn(breakSkill, holder.Pos, holder.Rot, holder, weapon: lid);
        if (lid.ShieldInfo.DestroyWhileShieldBroken) match.Scheduler.Post(() => match.Remove(lid));
        return -remaining;
    }

    /// <summary>Damages the bubble around a toy that was hit. It doesn't protect the toy, which takes the full damage as well.</summary>
    public void DamageBubble(CharacterEntity toy, int value)
    {
        if (FindBubble(toy) is not { } bubble) return;
        bubble.HP -= (int)MathF.Ceiling(Formula.Int2Float(value) * Formula.GetProp(toy.PropDict, PropType.MaxHp));
        if (bubble.HP <= 0) match.Scheduler.Post(() => match.Remove(bubble));
    }

    public BubbleEntity? FindBubble(CharacterEntity toy)
    {
        var covered = toy.ActionHandler!.Find<CoveredByBubbleActionEntity>();
        return covered == null ? null : match.Game.Find<BubbleEntity>(covered.BubbleId);
    }
}
