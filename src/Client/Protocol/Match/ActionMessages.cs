using Common;

namespace Client;

// Actions of the entities in a match, and the state of their weapons.

[MessageHandler(MessageSource.Game, MsgType.GAME_ACTION)]
public sealed class MsgGameAction : MsgGameBase<ActionMsg>
{
    protected override void DoMessage(ActionMsg msg) => ActionAgents.GetRequired(msg.EntityId).DoAction(msg.Action);
}

/// <summary>Starts an action together with the skill entity that belongs to it.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_SKILL_ACTION)]
public sealed class MsgGameSkillAction : MsgGameBase<SkillActionMsg>
{
    protected override void DoMessage(SkillActionMsg msg)
    {
        if (msg.Skill != null) EntityLifecycle.Add(msg.Skill);
        ActionAgents.GetRequired(msg.EntityId).DoAction(msg.Action);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ACTION_WITH_ENTITY)]
public sealed class MsgActionWithEntity : MsgGameBase<ActionWithEntityMsg>
{
    protected override void DoMessage(ActionWithEntityMsg msg)
    {
        if (msg.Entity != null) EntityLifecycle.Add(msg.Entity);
        ActionAgents.GetRequired(msg.EntityId).DoAction(msg.Action);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ACTION_LIST)]
public sealed class MsgActionList : MsgGameBase<ActionListMsg>
{
    protected override void DoMessage(ActionListMsg msg) => ActionAgents.DoAll(nameof(MsgActionList), msg.EntityIdList, msg.ActionList);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ACTION_END)]
public sealed class MsgGameActionEnd : MsgGameBase<ActionEndMsg>
{
    protected override void DoMessage(ActionEndMsg msg)
    {
        if (msg.EndInfo != null) ActionAgents.Find(msg.EntityId)?.EndActionByEndInfo(msg.EndInfo);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ACTION_END_LIST)]
public sealed class MsgGameActionEndList : MsgGameBase<ActionEndListMsg>
{
    protected override void DoMessage(ActionEndListMsg msg)
    {
        if (ActionAgents.Find(msg.EntityId) is not { } agent) return;
        foreach (var end in msg.EndInfoList)
            if (end != null) agent.EndActionByEndInfo(end);
    }
}

/// <summary>Makes a character drop the character that it carries.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_DROP_CHARACTER)]
public sealed class MsgDropCharacter : MsgGameBase<DropCharacterMsg>
{
    protected override void DoMessage(DropCharacterMsg msg) =>
        ActionAgents.GetRequired(msg.CharacterId).EndActionByType(MyActionType.CatchCharacter, isBreak: true);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_SWITCH_WEAPON)]
public sealed class MsgSwitchWeapon : MsgGameBase<SwitchWeaponMsg>
{
    protected override void DoMessage(SwitchWeaponMsg msg)
    {
        if (Objects.Find<MyCharacter>(msg.CharacterId) is not { } character)
        {
            LogUtils.Error("MsgSwitchWeapon character not exist");
            return;
        }
        // If both weapons are held in the same way, play a gesture to make the switch visible.
        var (held, spare) = (character.myEquipAgent.myWeapon, character.myEquipAgent.mySpareWeapon);
        if (held != null && held.myWeaponAnimIndex == spare?.myWeaponAnimIndex) character.myAnimationController.OnSwitch();
        ActionAgents.DoAll(nameof(MsgSwitchWeapon), msg.EntityIdList, msg.ActionList);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_SKILL_READY)]
public sealed class MsgSkillReady : MsgGameBase<SkillReadyMsg>
{
    protected override void DoMessage(SkillReadyMsg msg) => Objects.Find<MyCharacter>(msg.EntityId)?.FireSkillReady();
}

/// <summary>Moves a flying skill to another position, together with the effects that follow it.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_TRANSFER_BULLET)]
public sealed class MsgGameTransferBullet : MsgGameBase<TransferBulletMsg>
{
    protected override void DoMessage(TransferBulletMsg msg)
    {
        if (Game.Find<SkillEntity>(msg.SkillId)?.SkillScenario is not { } skill) return;
        foreach (var name in skill.myMoveTrigger) skill.GetNamedTrigger(name)?.Get<PositionTrigger>()?.UpdatePos(msg.Pos, msg.NowTime);
    }
}

// Ammunition, energy and shields. Weapons of other types ignore these messages.

[MessageHandler(MessageSource.Game, MsgType.GAME_SET_BULLET)]
public sealed class MsgSetBullet : MsgGameBase<WeaponBulletMsg>
{
    protected override void DoMessage(WeaponBulletMsg msg) => Objects.Find<WeaponWithBullet>(msg.WeaponId)?.SetBullet(msg.Bullet);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_WEAPON_ENEGY)]
public sealed class MsgWeaponEnegy : MsgGameBase<WeaponEnegyMsg>
{
    protected override void DoMessage(WeaponEnegyMsg msg) =>
        TimeManager.Instance.RunAsOf(msg.NowTime, () => Objects.Find<WeaponCharge>(msg.WeaponId)?.UpdateEnegy(msg.Enegy));
}

[MessageHandler(MessageSource.Game, MsgType.GAME_BREAK_SHIELD)]
public sealed class MsgBreakShield : MsgGameBase<BreakShieldMsg>
{
    protected override void DoMessage(BreakShieldMsg msg) =>
        TimeManager.Instance.RunAsOf(msg.NowTime, () => Objects.Find<WeaponShield>(msg.WeaponId)?.OnBreakShield(msg.Quality, msg.CD));
}

/// <summary>Finds the action agents of entities by their ids.</summary>
static class ActionAgents
{
    /// <summary>Returns null if the object doesn't exist. Throws an exception if it can't perform actions.</summary>
    public static ActionAgent? Find(int id) => ((IActionAgentObject?)GameObjectManager.Instance!.GetObject(id))?.GetActionAgent();

    public static ActionAgent GetRequired(int id) =>
        Find(id) ?? throw new InvalidOperationException($"There is no entity {id} in the match.");

    /// <summary>Starts an action on each of several objects.</summary>
    public static void DoAll(string name, List<int> ids, List<ActionEntity?> actions)
    {
        for (var i = 0; i < ids.Count; i++)
            if (Find(ids[i]) is { } agent) agent.DoAction(actions[i]);
            else LogUtils.Error($"{name} entity not found");
    }
}
