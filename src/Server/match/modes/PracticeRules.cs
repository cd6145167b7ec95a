using Common;

namespace Server;

/// <summary>The playroom: one player, no hurry and no result. He leaves when he likes.</summary>
sealed class PracticeRules(Match match) : ModeRules(match)
{
    int knockOuts;
    bool isTold;

    GameInfoTrainingNovice Info => (GameInfoTrainingNovice)Game.Info;

    public override bool Gathers => false;

    public override void Prepare(GamePlayerInfo seat) => seat.CharacterClassId = Const.NOVICE_CHARACTER_CLASS_ID;

    /// <summary>Who has come to try a weapon has it in his hand, if it is open to him.</summary>
    public override void Joined(CharacterEntity toy)
    {
        if (Match.Seats.Of(toy) is not { Trial: > 0 and var wish } player || EntityLimitManager.Instance.IsLimit(player.Seat.Rank, wish)) return;
        if (GameEntityManager.Instance.GetEntityInfo(wish) is not WeaponInfo { ShowInLobby: true } || Scenery.Make(Game, wish, toy.Pos, toy.Rot) is not WeaponEntity weapon) return;
        Match.Add(weapon);
        Match.Hands.Take(toy, weapon);
    }

    public override void KnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (!victim.IsPlayer) knockOuts++;
    }

    /// <summary>After a while he is told, once, that he may leave.</summary>
    public override void Step()
    {
        if (isTold || !Info.CanShowExitTip || TimeManager.Instance.CalcTimeElapsed(Game.StartTime) < Info.ShowExitTipDelay && knockOuts < Info.ShowExitTipKillCount) return;
        isTold = true;
        Match.Tell(MsgType.GAME_NOVICE_SHOW_EXIT_TIP, new GameNoviceShowExitTipMsg { KillCount = knockOuts });
    }
}
