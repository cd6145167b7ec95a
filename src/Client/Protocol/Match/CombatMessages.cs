/*
 * Brings hits, revivals, experience and knock-out credits from the server into the running match.
 * A hit first changes the target's entity through HitResolver, and Combat.ShowHit then updates the
 * battle object that displays it, so these steps must stay in that order. A missing hit target or
 * revived character throws an exception, while a missing character for experience is only logged.
 */
using Common;

namespace Client;

// Hits and their consequences.

/// <summary>Applies and shows damage or healing that wasn't caused by a skill. Its source may no longer exist.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_SIMPLE_HIT)]
public sealed class MsgGameSimpleHit : MsgGameBase<SimpleHitMsg>
{
    protected override void DoMessage(SimpleHitMsg msg)
    {
        var entity = Game.GetEntity(msg.TargetId) ?? throw new InvalidOperationException($"There is no entity {msg.TargetId} to hit.");
        // The hit counts even if it can't be shown: a target without a battle object ends the
        // method after this step. A source that no longer exists is passed on as null.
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
        // Health is restored before the Die and Fall actions are broken off, so whatever their
        // ending sets off finds the character with full hit points.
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
        // Hands back the value just read. The entity already contains the hit, so subtracting the
        // value here would count it twice.
        target.SetHp(target.GetHp());
        // Every type other than Damage is shown as healing, and only damage raises the match's
        // event.
        if (type == HitType.Damage)
        {
            MeManager.MainGame!.FireDamage(target.GetObject(), source?.GetObject(), value);
            target.HandleOnDamage(source, value, playAnimation);
        }
        else target.HandleOnCure(source, value);
    }
}
