using Common;
using Engine;

namespace Client;

/// <summary>
/// The interface of the cookie mode: players carry cookies in a tower, and a team wins by holding enough of them for a while.
/// </summary>
public sealed class GameTeamMineUI : GameUI
{
    public CountdownUI myCountdownUI;

    static GameTeamMine Game => (GameTeamMine)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.OnMineCompleteUpdate), Game_OnMineCompleteUpdate);
        Game_OnMineCompleteUpdate(Game.CompleteFactionId);
    }

    void Game_OnMineCompleteUpdate(int faction)
    {
        myCountdownUI.Obj.Active = faction >= 0;
        if (faction < 0) return;
        var left = Game.GetHoldSecondsLeft(((GameInfoTeamMine)Game.Info).CheckCompleteDelay);
        myCountdownUI.StartCountdown(left);
        if (MeManager.MainCharacterEntity == null) return;
        var texts = LanguageManager.Instance;
        var side = texts.GetText(faction == MeManager.Faction ? "msg_self" : "msg_enermy");
        BroadcastManager.Instance.GameMsg(texts.FormatText("msg_team_mine_complete", side, left));
    }
}
