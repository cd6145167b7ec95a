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

    /// <summary>The player with the most cookies in the winning team.</summary>
    protected override MyGameObject? DecidingObject
    {
        get
        {
            var winners = Game.MineRecorder.CharacterMineDataDict.Values.Where(static data => data?.Faction == Game.CompleteFactionId);
            var topCarrier = winners.MaxBy(static data => data!.MineCount);
            return topCarrier == null ? base.DecidingObject : GameObjectManager.Instance!.GetObject(topCarrier.CharacterId);
        }
    }

    void Game_OnMineCompleteUpdate(int faction)
    {
        myCountdownUI.Obj.Active = faction >= 0;
        if (faction < 0)
        {
            BroadcastManager.Instance.GameMsg("");
            return;
        }
        var left = Game.GetHoldSecondsLeft(((GameInfoTeamMine)Game.Info).CheckCompleteDelay);
        myCountdownUI.StartCountdown(left);
        if (MeManager.MainCharacterEntity == null) return;
        var texts = LanguageManager.Instance;
        var side = texts.GetText(faction == MeManager.Faction ? "msg_self" : "msg_enermy");
        BroadcastManager.Instance.GameMsg(texts.FormatText("msg_team_mine_complete", side, left));
    }
}

/// <summary>
/// Points from the edge of the screen to the player with the most cookies, if that player has at least <see cref="myMinMine"/>.
/// </summary>
public sealed class TeamMimeSideUI : GameUIBase
{
    public ScreenSideUI mySideUI;

    /// <summary>Whether to consider the local player's team instead of the others.</summary>
    public bool myMe;
    public int myMinMine = 4;

    public override void Init()
    {
        base.Init();
        if (MeManager.MainGame is not GameTeamMine { MineRecorder: { } recorder }) return;
        this.Listen(recorder, nameof(recorder.OnDataAdd), UpdateEnemyUI);
        this.Listen(recorder, nameof(recorder.OnDataUpdate), UpdateEnemyUI);
        this.Listen(recorder, nameof(recorder.OnDataRemove), UpdateEnemyUI);
        UpdateEnemyUI();
    }

    void UpdateEnemyUI()
    {
        if (MeManager.MainGame is not GameTeamMine game) return;
        var best = game.MineRecorder.CharacterMineDataDict.Values
            .Where(data => data?.MineCount >= myMinMine)
            .Where(data => (data!.Faction == MeManager.Faction) == myMe)
            .MaxBy(static data => data!.MineCount);
        mySideUI.myFollow = best == null ? null : GameObjectManager.Instance!.GetObject(best.CharacterId)?.Obj;
    }
}
