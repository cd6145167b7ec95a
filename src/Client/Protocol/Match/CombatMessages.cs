using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// Hits, and what comes of them.

/// <summary>A skill hits. The client reckons health and anger as the server does, and shows it.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_HIT)]
public sealed class MsgGameHit : MsgGameBase<HitMsg>
{
    /// <summary>Seconds for which the effects of a hit have a place where nobody is.</summary>
    const float PlaceTime = 3;

    protected override void DoMessage(HitMsg msg)
    {
        var info = SkillInfo.Find(msg.SkillClassId);
        var hit = info?.TriggerList.ElementAtOrDefault(msg.HitIndex) as HitInfo
            ?? throw new InvalidOperationException($"The step {msg.HitIndex} of the skill {msg.SkillClassId} is no hit.");
        var (source, target) = (Objects.Find<IBattleObject>(msg.SourceId), Objects.Find<IBattleObject>(msg.TargetId));
        var wasAwake = target?.GetHp() > 0;
        if (Game.GetEntity(msg.TargetId) is { } entity)
            HitResolver.ApplySkillHit(entity, Game.GetEntity(msg.SourceId), hit.HitType, msg.DamageValue);
        if (target != null)
        {
            Combat.Show(target, source, hit.HitType, msg.DamageValue, hit.UseGlobalDamageAnimation);
            target.HandleActionList(msg.ActionList);
        }

        var skill = Objects.Find<SkillScenario>(msg.SkillId);
        if (skill != null)
            foreach (var name in hit.DestroyTriggerNames) TriggerManager.EndTrigger(skill.GetNamedTrigger(name));
        PlayEffects(msg, hit, source, target, info!.SkillType == SkillType.Explosion);
        if (wasAwake && target is MyCharacter fallen && fallen.GetHp() <= 0) skill?.PlayKillEffect(fallen, null);
        Game.FireHit(
            msg.SourceId, msg.TargetId, msg.SkillId, msg.SkillClassId, msg.HitIndex,
            msg.Pos, msg.Dir, msg.DamageValue, msg.ActionList, msg.NowTime);
    }

    static void PlayEffects(HitMsg msg, HitInfo hit, IBattleObject? source, IBattleObject? target, bool isBang)
    {
        if (TriggerManager.Instance is not { } effects) return;
        var param = new Dictionary<string, object>
        {
            [EffectParams.HitPos] = msg.Pos,
            [EffectParams.HitRotation] = msg.Dir.LengthSquared() > 0.001f ? Space.LookAlong(msg.Dir) : Quaternion.Identity,
        };
        if (target != null) param[EffectParams.Hp] = target.GetHp();
        HitWeight.AddParams(param, target, source, msg.DamageValue, isBang);
        var at = target?.GetObject().Obj ?? Place(msg.Pos);
        var by = source?.GetObject().Obj;
        var isDamage = hit.HitType == HitType.Damage;
        var isAwake = target?.GetHp() > 0;

        // A thing may show damage in its own way.
        if (target?.GetDamageTrigger() is { } own) TriggerManager.ExecuteTrigger(own, at, by, at, param);
        else
        {
            PlayId(hit.DamageEffectID);
            if (isDamage && hit.UseGlobalDamageEffect) Play(effects.myGlobalDamageTrigger);
        }
        PlayId(hit.DamageSoundEffect);
        if (isAwake) PlayId(hit.DamageCharacterSoundEffect);
        if (isDamage && hit.UseGlobalDamageSoundEffect) Play(effects.myGlobalDamageSoundTrigger);
        if (isDamage && isAwake && hit.UseGlobalDamageCharacterSoundEffect) Play(effects.myGlobalDamageCharacterSoundTrigger);

        void Play(SceneObject? effect) => TriggerManager.ExecuteTrigger(effect, at, by, param: param);
        void PlayId(int id) => effects.ExecuteTrigger(id, at, by, param: param);
    }

    static SceneObject Place(Vector3 pos)
    {
        var place = new SceneObject("hit tmp object") { Position = pos };
        place.Destroy(PlaceTime);
        return place;
    }
}

/// <summary>Something that is no skill hurts or heals. Whoever caused it may be gone.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_SIMPLE_HIT)]
public sealed class MsgGameSimpleHit : MsgGameBase<SimpleHitMsg>
{
    protected override void DoMessage(SimpleHitMsg msg)
    {
        var entity = Game.GetEntity(msg.TargetId) ?? throw new InvalidOperationException($"There is no entity {msg.TargetId} to hit.");
        HitResolver.ApplyOtherHit(entity, Game.GetEntity(msg.SourceId), msg.HitType, msg.DamageValue);
        if (entity.GameObject is not IBattleObject target) return;
        var source = Game.GetEntity(msg.SourceId)?.GameObject as IBattleObject;
        Combat.Show(target, source, msg.HitType, msg.DamageValue, playAnimation: true);
        TriggerManager.Instance?.ExecuteTrigger(msg.EffectId, target.GetObject().Obj, source?.GetObject().Obj);
        target.HandleActionList(msg.ActionList);
    }
}

/// <summary>Somebody who was knocked out is back.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_CHARACTER_RELIVE)]
public sealed class MsgGameCharacterRelive : MsgGameBase<CharacterReliveMsg>
{
    protected override void DoMessage(CharacterReliveMsg msg)
    {
        var character = Objects.Find<MyCharacter>(msg.CharacterId)
            ?? throw new InvalidOperationException($"No character has the number {msg.CharacterId}.");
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

/// <summary>The own character took part in a knock-out.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_KILL_CONTRIBUTE)]
public sealed class MsgKillContribute : MsgGameBase<KillContributeMsg>
{
    protected override void DoMessage(KillContributeMsg msg) =>
        MyEventManager.FireKillContribute(msg.CharacterId, msg.IsKiller, msg.Hp, msg.Revenge, msg.KillBig, msg.KillCount);
}

static class Combat
{
    /// <summary>Shows on an object what a hit has done to its record.</summary>
    public static void Show(IBattleObject target, IBattleObject? source, HitType type, int value, bool playAnimation)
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
