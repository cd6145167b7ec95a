using Common;
using Engine;

namespace Client;

/// <summary>The interface of the star mode: players carry stars, and a team wins by holding enough of them for a while.</summary>
public sealed class GameTeamStarUI : GameUI
{
    static GameTeamStar Game => (GameTeamStar)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.OnStarCompleteUpdate), Game_OnStarCompleteUpdate);
        Game_OnStarCompleteUpdate(Game.CompleteCharacterId);
    }

    protected override float ReliveTime => Game.Info.ReliveDelay;

    static void Game_OnStarCompleteUpdate(int characterId)
    {
        if (Game.Find<CharacterEntity>(characterId) is not { } character) return;
        var name = UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(character), DisplayName.Of(character));
        var left = Game.GetHoldSecondsLeft(((GameInfoTeamStar)Game.Info).CheckCompleteDelay);
        BroadcastManager.Instance.GameMsg(LanguageManager.Instance.FormatText("msg_team_star_complete", name, left));
    }
}
