using Common;
using Engine;

namespace Client;

/// <summary>
/// The interface of a mode with several rounds. The score is shown between them, and players who are knocked out watch a team mate.
/// </summary>
public class GameTeamArenaUI : GameUI
{
    public ArenaScorePanel myScorePanel;
    public ArenaObserveUI myObserveUI;
    public Shout myShout;

    static GameTeamMatch Game => (GameTeamMatch)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.StartMatchEvent), StartMatchEventHandler);
        this.Listen(Game, nameof(Game.MatchEndEvent), MatchEndHandler);
        myScorePanel.InitScore();
    }

    protected virtual void StartMatchEventHandler()
    {
        MiniMapUI.Instance?.RefreshState();
        myShout.Show(LanguageManager.Instance.GetText("msg_fight"));
        myScorePanel.Obj.Active = false;
        myObserveUI.Close();
    }

    void MatchEndHandler(int winner)
    {
        if (winner < 0)
        {
            ShowMessage("msg_draw");
            return;
        }
        myScorePanel.Obj.Active = true;
        myScorePanel.UpdateText();
    }

    protected override void CharacterDieHandler(MyCharacter me, MyGameObject? killer) => myObserveUI.Open(killer);
    protected override void CharacterReliveHandler(MyCharacter me) => myObserveUI.Close();
}
