/*
 * Copies the effect of one server message onto the local Game through a single switch on the pair
 * of game and record. Cases with a discard in the first place hold in any mode, while the others
 * need a certain Game class as well. Most cases find an entity by its id and change it, and a pair
 * that fits no case leaves the game as it was.
 */
using Common;

namespace TestHelpers;

/// <summary>Applies the messages of individual modes to a client's copy of the match.</summary>
static class ModeUpdates
{
    public static void Apply(Game game, int type, MessageData? message, long now)
    {
        // The ! after Find only silences the compiler: an entity that isn't found ends in an
        // exception here, so entities must exist before messages about them are applied.
        switch (game, message)
        {
            case (_, AddMoneyMsg pay): game.Find<CharacterEntity>(pay.EntityId)!.Money += pay.Money; break;
            // Here EntityId is the store and CharacterId the buyer. A price of 30 takes a balance
            // of 100 to 70.
            case (_, BuyMsg buy):
                game.Find<StoreEntity>(buy.EntityId)!.Sell();
                game.Find<CharacterEntity>(buy.CharacterId)!.Money -= buy.Money;
                break;
            case (_, StoreUpdateGoodsMsg goods): game.Find<AutoStoreEntity>(goods.EntityId)!.GoodsIndex = goods.GoodsIndex; break;
            case (_, StoreInTypeUpdateGoodsMsg goods):
                game.Find<AutoStoreInTypeEntity>(goods.EntityId)!.GoodsClassId = goods.GoodsId;
                break;
            case (_, PatrolSkillEntityMoveMsg drive):
                game.Find<PatrolSkillEntity>(drive.EntityId)!.Resume(drive.StartTime, drive.StartTrackTime, drive.StartForward, drive.Rush);
                break;
            case (_, PatrolSkillEntityStopMsg stop):
                // The difference of the times is divided by 1000: now 12500 and StartTime 10000
                // pass 2.5 to TrackTimeAfter, whose result is where the track time stays.
                var train = game.Find<PatrolSkillEntity>(stop.EntityId)!;
                train.Pause(train.TrackTimeAfter((now - train.StartTime) / 1000f));
                break;
            case (_, PatrolSkillEntityDieMsg death): game.Find<PatrolSkillEntity>(death.EntityId)!.Die = true; break;
            case (_, BallRollMsg roll):
                game.Find<BallEntity>(roll.Id)!.Roll(roll.Dir, roll.StartPos, roll.StartTime, roll.Length);
                break;
            case (GameTeamC4, C4Msg bomb): game.Find<AccessoryC4Entity>(bomb.EntityId)!.State = (C4State)bomb.State; break;
            // Nothing is read from a record here, so the type number alone selects the case, and a
            // null message is fine.
            case (GameTeamC4 bombGame, _) when type == MsgType.GAME_EXCHANGE_ROLE: bombGame.ExchangeRole(); break;
            case (GameTeamMatch teamMatch, GameMatchEndMsg end): teamMatch.EndMatch(end.Winner); break;
            case (GameTeamMatch teamMatch, _) when type == MsgType.GAME_START_MATCH: teamMatch.StartMatch(now); break;
            case (GameMonsterDefence defence, MonsterDefenceBatchMsg wave): defence.BatchIndex = wave.BatchIndex; break;
            case (GameVudur island, VudurStepMsg circle): island.SetStep(circle.Step, circle.StepTime, circle.Center); break;
            case (GameTeamStar star, CharacterStarDataAddMsg added): star.StarRecorder.AddData(added.CharacterStarData!); break;
            case (GameTeamStar star, CharacterStarDataUpdateMsg update):
                foreach (var data in update.CharacterStarDataList) star.StarRecorder.UpdateData(data!);
                break;
            case (GameTeamStar star, CharacterStarCompleteUpdateMsg keeper): star.UpdateStarComplete(keeper.CharacterId); break;
            case (GameTeamMine mine, CharacterMineDataAddMsg added): mine.MineRecorder.AddData(added.CharacterMineData!); break;
            case (GameTeamMine mine, CharacterMineDataUpdateMsg update):
                foreach (var data in update.CharacterMineDataList) mine.MineRecorder.UpdateData(data!);
                break;
            case (GameTeamMine mine, TeamMineCompleteUpdateMsg side): mine.UpdateMineComplete(side.FactionID); break;
        }
    }
}
