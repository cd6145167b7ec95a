using Common;

namespace Server;

/// <summary>Launches something that hits the targets in its path: a projectile, or the thrown weapon or toy.</summary>
sealed class HitTrackStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        if (CreateEffect(cast, index) is { } effect) cast.Match.Skills.Run(effect);
    }

    /// <returns>Null if the weapon to throw is no longer in the hand.</returns>
    static OngoingEffect? CreateEffect(SkillCast cast, int index)
    {
        if (cast.Match.Game.GetEntity(cast.Skill.AssistantId) is CharacterEntity toy) return new ThrownToy(cast, index, toy);
        var step = (HitInfo)cast.Info.TriggerList[index]!;
        if (step.StatusList.Exists(StatusSystem.IsPull)) return new PullingProjectile(cast, index);
        if (cast is not { Action: ThrowWeaponActionEntity, Weapon: { } weapon }) return new Projectile(cast, index);
        // Something may have taken the weapon out of the hand in the same step.
        return cast.Caster!.Weapon == weapon.Id ? new ThrownWeapon(cast, index) : null;
    }
}
