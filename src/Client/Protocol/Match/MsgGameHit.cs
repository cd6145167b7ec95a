/*
 * Applies a skill's hit to the target's entity, then shows it with animation, effects and sounds,
 * and finally raises the hit event. DoMessage finds the step of the skill that describes the hit,
 * and PlayEffects picks the effects from that step and from the target's condition. The order
 * matters: health is read once before the damage and again after it, which is how a killing hit is
 * recognised. Source, target and skill may each be missing from the scene, and the parts that need
 * them are then left out.
 */
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Applies and shows a hit by a skill. The client computes health and anger with the same rules as the server.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_HIT)]
public sealed class MsgGameHit : MsgGameBase<HitMsg>
{
    /// <summary>Lifetime of the object that carries the effects of a hit without a target, in seconds.</summary>
    const float HitMarkerSeconds = 3;

    protected override void DoMessage(HitMsg msg)
    {
        var info = SkillInfo.Find(msg.SkillClassId);
        // An unknown skill, an index outside the list and a step of another type all give null
        // here and end in the same exception, before anything has been changed.
        var hit = info?.TriggerList.ElementAtOrDefault(msg.HitIndex) as HitInfo
            ?? throw new InvalidOperationException($"Step {msg.HitIndex} of skill {msg.SkillClassId} isn't a hit.");
        var (source, target) = (Objects.Find<IBattleObject>(msg.SourceId), Objects.Find<IBattleObject>(msg.TargetId));
        // Must be read before the damage is applied. For a missing target the comparison with null
        // gives false.
        var wasAlive = target?.GetHp() > 0;
        // Entities are looked up apart from scene objects, so the damage counts even if the target
        // has no object to show it on.
        if (Game.GetEntity(msg.TargetId) is { } entity)
            HitResolver.ApplySkillHit(entity, Game.GetEntity(msg.SourceId), hit.HitType, msg.DamageValue);
        if (target != null)
        {
            Combat.ShowHit(target, source, hit.HitType, msg.DamageValue, hit.UseGlobalDamageAnimation);
            target.HandleActionList(msg.ActionList);
        }

        // The skill's object may be gone by now. Then there are no triggers to end, and no kill
        // effect is played below.
        var skill = Objects.Find<SkillScenario>(msg.SkillId);
        if (skill != null)
            foreach (var name in hit.DestroyTriggerNames) TriggerManager.EndTrigger(skill.GetNamedTrigger(name));
        PlayEffects(msg, hit, source, target, info!.SkillType == SkillType.Explosion);
        // Plays only for the hit that takes a character from above zero to zero or below: from 20
        // to 0 it plays, but another hit at 0 doesn't play it again.
        if (wasAlive && target is MyCharacter victim && victim.GetHp() <= 0) skill?.PlayKillEffect(victim, null);
        Game.FireHit(
            msg.SourceId, msg.TargetId, msg.SkillId, msg.SkillClassId, msg.HitIndex,
            msg.Pos, msg.Dir, msg.DamageValue, msg.ActionList, msg.NowTime);
    }

    static void PlayEffects(HitMsg msg, HitInfo hit, IBattleObject? source, IBattleObject? target, bool isExplosion)
    {
        if (TriggerManager.Instance is not { } effects) return;
        // One set of parameters is shared by all effects of this hit. A direction whose squared
        // length is at most 0.001 (a length of about 0.03) is too short to give a rotation, so the
        // identity is used.
        var param = new Dictionary<string, object>
        {
            [EffectParams.HitPos] = msg.Pos,
            [EffectParams.HitRotation] = msg.Dir.LengthSquared() > 0.001f ? Space.LookAlong(msg.Dir) : Quaternion.Identity,
        };
        // This is the health after the hit, because the damage has already been applied.
        if (target != null) param[EffectParams.Hp] = target.GetHp();
        HitWeight.AddParams(param, target, source, msg.DamageValue, isExplosion);
        var hitObject = target?.GetObject().Obj ?? CreateHitMarker(msg.Pos);
        var attacker = source?.GetObject().Obj;
        var isDamage = hit.HitType == HitType.Damage;
        // False for a killing hit and for a hit without a target, which silences the character's
        // own damage sounds below.
        var isAlive = target?.GetHp() > 0;

        // An object's own damage effect replaces the skill's effect and the global one.
        if (target?.GetDamageTrigger() is { } damageEffect)
            TriggerManager.ExecuteTrigger(damageEffect, hitObject, attacker, hitObject, param);
        else
        {
            PlayId(hit.DamageEffectID);
            if (isDamage && hit.UseGlobalDamageEffect) Play(effects.myGlobalDamageTrigger);
        }
        // Sounds are chosen independently of the visual effect, so they also play when the
        // target's own damage effect has replaced the others.
        PlayId(hit.DamageSoundEffect);
        if (isAlive) PlayId(hit.DamageCharacterSoundEffect);
        if (isDamage && hit.UseGlobalDamageSoundEffect) Play(effects.myGlobalDamageSoundTrigger);
        if (isDamage && isAlive && hit.UseGlobalDamageCharacterSoundEffect) Play(effects.myGlobalDamageCharacterSoundTrigger);

        void Play(SceneObject? effect) => TriggerManager.ExecuteTrigger(effect, hitObject, attacker, param: param);
        void PlayId(int id) => effects.ExecuteTrigger(id, hitObject, attacker, param: param);
    }

    static SceneObject CreateHitMarker(Vector3 pos)
    {
        var marker = new SceneObject("hit tmp object") { Position = pos };
        // Removal is scheduled at once, so no caller has to keep track of the marker.
        marker.Destroy(HitMarkerSeconds);
        return marker;
    }
}
