using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A player in a match. A click starts watching them. A match that has run for too long can be ended.</summary>
public sealed class GMGameListItem : Component
{
    /// <summary>Seconds after which a match counts as stuck and can be ended.</summary>
    const int StuckAfterSeconds = 1800;

    [TextKey] public static readonly string[] GameStyleName =
        ["gm_style_normal", "gm_style_first", "gm_style_second", "gm_style_third", "gm_style_compensate"];

    public Text PlayerIdText, GameIdText, PlayerLevelText, PlayerRankText, PlayerNameText, PlayerGameText, PlayerGameTimeText;
    public Button DestroyBtn;

    /// <summary>The colour of the match's time once the match can be ended.</summary>
    public Colour myStuckColour = Colour.Parse("#B3261E");

    public GrayUI DestroyGrayUI;

    public int PlayerId { get; private set; }
    public int GameId { get; private set; }

    public void Init(LobbyInGamePlayerInfo info)
    {
        (PlayerId, GameId) = (info.PlayerId, info.GameId);
        var texts = LanguageManager.Instance;
        PlayerIdText.Content = texts.FormatText("gm_player_id", info.PlayerId);
        GameIdText.Content = texts.FormatText("gm_game_id", info.GameId);
        PlayerLevelText.Content = texts.FormatText("gm_level", info.Level);
        PlayerRankText.Content = texts.FormatText("gm_rank", texts.GetText($"rank_{info.Rank}"), info.HideRank);
        PlayerNameText.Content = texts.FormatText("gm_name", DisplayName.Of(info.Name));
        // Show the id of a mode that this client doesn't know, so that its matches can still be ended.
        var mode = GameManager.Instance.GetGameInfo(info.GameClassId) is { } game ? texts.GetText(game.Name) : $"{info.GameClassId}";
        var visibility = texts.GetText(info.IsPrivate ? "gm_private" : "gm_public");
        var style = GameStyleName.ElementAtOrDefault((int)info.Style) is { } key ? texts.GetText(key) + ")" : "";
        PlayerGameText.Content = texts.FormatText("gm_game", mode, visibility, style, info.PlayerCount);
        var (minutes, seconds) = Math.DivRem((int)info.TimeElapsed, 60);
        PlayerGameTimeText.Content = texts.FormatText("gm_time", minutes, seconds);
        DestroyBtn.Interactable = info.TimeElapsed >= StuckAfterSeconds;
        if (DestroyBtn.Interactable) PlayerGameTimeText.Colour = myStuckColour;
        DestroyGrayUI.SetGray(!DestroyBtn.Interactable);
    }

    protected override void WhenCreated()
    {
        Obj.WhenClicked(() => GMPanel.Observe(GameId, PlayerId));
        DestroyBtn.Clicked += () => OperGMPlayerForceDestroyGame.DoOperation(GameId, GMGameListPanel.Open,
            static () => MessageDialog.PopupTranslated("gm_end_failed"));
    }
}
