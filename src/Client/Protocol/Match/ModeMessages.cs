/*
 * Passes the events of particular game modes to the object that runs the mode. Each handler casts
 * the current game, or its scene object, to the mode that the message belongs to, so a message
 * that arrives in another mode fails with an InvalidCastException instead of being ignored. Where
 * a handler both changes state and raises an event, the change comes first, so listeners see the
 * new state. The round reset does the most work itself, restoring each listed character and its
 * weapons.
 */
using Common;

namespace Client;

// Events of particular modes: rounds, the bomb, waves of monsters, the shrinking circle.

/// <summary>Starts a round.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_START_MATCH)]
public sealed class MsgGameStartMatch : MsgGameBase
{
    /// <summary>
    /// The round starts at the time stamped on the message, not at the time when it is handled,
    /// which can be later if the scene wasn't shown yet.
    /// </summary>
    protected override void DoMessage(GameMessageData msg) => ((GameTeamMatch)Game).StartMatch(msg.NowTime);
}

/// <summary>Ends a round.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_END_MATCH)]
public sealed class MsgEndMatch : MsgGameBase<GameMatchEndMsg>
{
    protected override void DoMessage(GameMatchEndMsg msg) => ((GameTeamMatch)Game).EndMatch(msg.Winner);
}

/// <summary>Prepares the next round: all characters return to their start positions with full health, and keep their weapons.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_RESET_MATCH)]
public sealed class MsgResetMatch : MsgGameBase<ResetMatchMsg>
{
    /// <summary>
    /// These actions survive a reset. The two lists belong together: the character's side of
    /// holding a weapon and the weapon's side of being held must both stay, or they would disagree
    /// about which weapon is armed and which is spare.
    /// </summary>
    static readonly MyActionType[]
        keptCharacterActions = [MyActionType.ArmWeapon, MyActionType.SpareWeapon, MyActionType.Offline],
        keptWeaponActions = [MyActionType.WeaponArmed, MyActionType.WeaponSpared];

    protected override void DoMessage(ResetMatchMsg msg)
    {
        // The three lists of the message are parallel: the character at index 2 gets PosList[2]
        // and RotList[2]. Both lists therefore need at least as many entries as CharacterList.
        foreach (var (i, id) in msg.CharacterList.Index())
        {
            // An unknown id ends the whole loop: characters earlier in the list are already reset,
            // later ones stay as they were.
            var character = Objects.Find<MyCharacter>(id) ?? throw new InvalidOperationException($"There is no character {id}.");
            var entity = character.myCharacterEntity!;
            entity.Hp = CharacterEntity.FullHp;
            Formula.CALC_PROP(entity);
            character.myMoveAgent.Halt();
            character.myActionAgent.ClearBut(keptCharacterActions);
            Reset(character.myEquipAgent.myWeapon);
            Reset(character.myEquipAgent.mySpareWeapon);
            character.SetPosition(msg.PosList[i]);
            character.myMoveAgent.SetRotation(msg.RotList[i]);
        }
    }

    /// <summary>
    /// Either weapon slot may be empty, in which case nothing happens. Otherwise the weapon's
    /// actions are cleared before its own state is reset.
    /// </summary>
    static void Reset(Weapon? weapon)
    {
        weapon?.myActionAgent.ClearBut(keptWeaponActions);
        weapon?.Reset();
    }
}

// The bomb

[MessageHandler(MessageSource.Game, MsgType.GAME_PLACE_C4)]
public sealed class MsgPlaceC4 : MsgGameBase<C4Msg>
{
    protected override void DoMessage(C4Msg msg)
    {
        if (Objects.Find<AccessoryC4>(msg.EntityId) is not { } bomb) return;
        // A time that the bomb already has wins over the time of the message, and both the bomb
        // and the event use it. With PlacedTime 5000 and NowTime 5200, both get 5000; without a
        // PlacedTime, both get 5200.
        var time = bomb.PlacedTime ?? msg.NowTime;
        bomb.Place(time);
        ((GameTeamC4)Game).FirePlaceC4(bomb, time);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_DISPOSE_C4)]
public sealed class MsgDisposeC4 : MsgGameBase<C4Msg>
{
    protected override void DoMessage(C4Msg msg)
    {
        // Without the bomb's object there is nothing to change, and the event isn't raised either.
        if (Objects.Find<AccessoryC4>(msg.EntityId) is not { } bomb) return;
        bomb.Dispose();
        ((GameTeamC4)Game).FireDisposeC4();
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_EXPLODE_C4)]
public sealed class MsgExplodeC4 : MsgGameBase<C4Msg>
{
    protected override void DoMessage(C4Msg msg) => Objects.Find<AccessoryC4>(msg.EntityId)!.Explode();
}

/// <summary>Swaps the roles of bandits and guards.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_EXCHANGE_ROLE)]
public sealed class MsgExchangeRole : MsgGameBase
{
    protected override void DoMessage(GameMessageData msg)
    {
        var game = (GameTeamC4)Game;
        game.ExchangeRole();
        game.FireExchangeRole();
    }
}

// Monsters

[MessageHandler(MessageSource.Game, MsgType.GAME_MONSTER_DEFENCE_BATCH)]
public sealed class MsgMonsterDefenceBatch : MsgGameBase<MonsterDefenceBatchMsg>
{
    protected override void DoMessage(MonsterDefenceBatchMsg msg)
    {
        var game = (GameMonsterDefence)Game;
        // Stored before the event is raised, so a listener that reads BatchIndex gets the same
        // number as the one it is passed.
        game.BatchIndex = msg.BatchIndex;
        game.FireBatchStart(msg.BatchIndex);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_MONSTER_DEFENCE_BATCH_END)]
public sealed class MsgMonsterDefenceBatchEnd : MsgGameBase<MonsterDefenceBatchEndMsg>
{
    /// <summary>
    /// Only raises the event; BatchIndex keeps its value until the next batch starts.
    /// </summary>
    protected override void DoMessage(MonsterDefenceBatchEndMsg msg) => ((GameMonsterDefence)Game).FireBatchEnd(msg.BatchIndex);
}

/// <summary>Announces the next stage of the shrinking circle.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_VUDUR_STEP)]
public sealed class MsgVudurStep : MsgGameBase<VudurStepMsg>
{
    /// <summary>
    /// The circle is driven through the scene's MyGame object, not through Game as in the other
    /// handlers here, so that object must exist and be a MyGameVudur.
    /// </summary>
    protected override void DoMessage(VudurStepMsg msg) => ((MyGameVudur)MyGame.Instance!).SetStep(msg.Step, msg.StepTime, msg.Center);
}

/// <summary>Shows players who have practised enough how to leave the training.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_NOVICE_SHOW_EXIT_TIP)]
public sealed class MsgGameNoviceShowExitTip : MsgGameBase<GameNoviceShowExitTipMsg>
{
    protected override void DoMessage(GameNoviceShowExitTipMsg msg) => ((GameTrainingNovice)Game).ShowExitTip(msg.KillCount);
}
