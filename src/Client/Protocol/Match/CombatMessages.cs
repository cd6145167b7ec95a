using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// Hits and their consequences.

/// <summary>Applies and shows a hit by a skill. The client computes health and anger with the same rules as the server.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_HIT)]
public sealed class MsgGameHit : MsgGameBase<HitMsg>
{
    /// <summary>Lifetime of the object that carries the effects of a hit without a target, in seconds.</summary>
    const float HitMarkerSeconds = 3;

    protected override void DoMessage(HitMsg msg)
    {
        var info = SkillInfo.Find(msg.SkillClassId);
        var hit = info?.TriggerList.ElementAtOrDefault(msg.HitIndex) as HitInfo
            ?? throw new InvalidOperationException($"Step {msg.HitIndex} of skill {msg.SkillClassId} isn't a hit.");
        var (source, target) = (Objects.Find<IBattleObject>(msg.SourceId), Objects.Find<IBattleObject>(msg.TargetId));
        var wasAlive = target?.GetHp() > 0;
        if (Game.GetEntity(msg.TargetId) is { } entity)
            HitResolver.ApplySkillHit(entity, Game.GetEntity(msg.SourceId), hit.HitType, msg.DamageValue);
        if (target != null)
        {
            Combat.ShowHit(target, source, hit.HitType, msg.DamageValue, hit.UseGlobalDamageAnimation);
            target.HandleActionList(msg.ActionList);
        }

        var skill = Objects.Find<SkillScenario>(msg.SkillId);
        if (skill != null)
            foreach (var name in hit.DestroyTriggerNames) TriggerManager.EndTrigger(skill.GetNamedTrigger(name));
        PlayEffects(msg, hit, source, target, info!.SkillType == SkillType.Explosion);
        if (wasAlive && target is MyCharacter victim && victim.GetHp() <= 0) skill?.PlayKillEffect(victim, null);
        Game.FireHit(
            msg.SourceId, msg.TargetId, msg.SkillId, msg.SkillClassId, msg.HitIndex,
            msg.Pos, msg.Dir, msg.DamageValue, msg.ActionList, msg.NowTime);
    }

    static void PlayEffects(HitMsg msg, HitInfo hit, IBattleObject? source, IBattleObject? target, bool isExplosion)
    {
        if (TriggerManager.Instance is not { } effects) return;
        var param = new Dictionary<string, object>
        {
            [EffectParams.HitPos] = msg.Pos,
            [EffectParams.HitRotation] = msg.Dir.LengthSquared() > 0.001f ? Space.LookAlong(msg.Dir) : Quaternion.Identity,
        };
        if (target != null) param[EffectParams.Hp] = target.GetHp();
        HitWeight.AddParams(param, target, source, msg.DamageValue, isExplosion);
        var hitObject = target?.GetObject().Obj ?? CreateHitMarker(msg.Pos);
        var attacker = source?.GetObject().Obj;
        var isDamage = hit.HitType == HitType.Damage;
        var isAlive = target?.GetHp() > 0;

        // An object's own damage effect replaces the skill's effect and the global one.
        if (target?.GetDamageTrigger() is { } damageEffect)
            TriggerManager.ExecuteTrigger(damageEffect, hitObject, attacker, hitObject, param);
        else
        {
            PlayId(hit.DamageEffectID);
            if (isDamage && hit.UseGlobalDamageEffect) Play(effects.myGlobalDamageTrigger);
        }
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
        marker.Destroy(HitMarkerSeconds);
        return marker;
    }
}

/// <summary>Applies and shows damage or healing that wasn't caused by a skill. Its source may no longer exist.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_SIMPLE_HIT)]
public sealed class MsgGameSimpleHit : MsgGameBase<SimpleHitMsg>
{
    protected override void DoMessage(SimpleHitMsg msg)
    {
        var entity = Game.GetEntity(msg.TargetId) ?? throw new InvalidOperationException($"There is no entity {msg.TargetId} to hit.");
        HitResolver.ApplyOtherHit(entity, Game.GetEntity(msg.SourceId), msg.HitType, msg.DamageValue);
        if (entity.GameObject is not IBattleObject target) return;
        var source = Game.GetEntity(msg.SourceId)?.GameObject as IBattleObject;
        Combat.ShowHit(target, source, msg.HitType, msg.DamageValue, playAnimation: true);
        TriggerManager.Instance?.ExecuteTrigger(msg.EffectId, target.GetObject().Obj, source?.GetObject().Obj);
        target.HandleActionList(msg.ActionList);
    }
}

/// <summary>Revives a character that was knocked out.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_CHARACTER_RELIVE)]
public sealed class MsgGameCharacterRelive : MsgGameBase<CharacterReliveMsg>
{
    protected override void DoMessage(CharacterReliveMsg msg)
    {
        var character = Objects.Find<MyCharacter>(msg.CharacterId)
            ?? throw new InvalidOperationException($"There is no character {msg.CharacterId}.");
        character.SetHp(CharacterEntity.FullHp);
        character.SetPosition(msg.Pos);
        character.Obj.Rotation = msg.Rot;
        character.myActionAgent.EndActionByType(MyActionType.Die, isBreak: true);
        character.myActionAgent.EndActionByType(MyActionType.Fall, isBreak: true);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_SET_EXP)]
public sealed class MsgSetExp : MsgGameBase<SetExpMsg>
{
    protected override void DoMessage(SetExpMsg msg)
    {
        if (Game.Find<CharacterEntity>(msg.CharacterId) is not { } character)
        {
            LogUtils.Error($"{nameof(MsgSetExp)} character not exist, id: {msg.CharacterId}");
            return;
        }
        TimeManager.Instance.RunAsOf(msg.NowTime, () => character.SetExp(msg.Exp));
    }
}

/// <summary>Announces that the player's character contributed to a knock-out.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_KILL_CONTRIBUTE)]
public sealed class MsgKillContribute : MsgGameBase<KillContributeMsg>
{
    protected override void DoMessage(KillContributeMsg msg) =>
        MyEventManager.FireKillContribute(msg.CharacterId, msg.IsKiller, msg.Hp, msg.Revenge, msg.KillBig, msg.KillCount);
}

static class Combat
{
    /// <summary>Shows the effect of a hit on an object whose entity has already been updated.</summary>
    public static void ShowHit(IBattleObject target, IBattleObject? source, HitType type, int value, bool playAnimation)
    {
        target.SetHp(target.GetHp());
        if (type == HitType.Damage)
        {
            MeManager.MainGame!.FireDamage(target.GetObject(), source?.GetObject(), value);
            target.HandleOnDamage(source, value, playAnimation);
        }
        else target.HandleOnCure(source, value);
    }
}
