using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A paged list of all players who are in a match.</summary>
public sealed class GMGameListPanel : GMListPanel
{
    public GMGameListItem GMGameListItemPrefab;
    public Text myGameCount, myPlayerCount, myPrepareGameCount, myPreparePlayerCount, myPageText;
    public Button myPreBtn, myNextBtn;

    /// <summary>The current page, from 0.</summary>
    public int myPage { get; private set; }
    public int myTotalPage { get; private set; }

    /// <summary>Requests the first page and opens the window.</summary>
    public static void Open() => OperPlayerRequestGameList.DoOperation(0, static reply => Popup(reply!),
        static _ => MessageDialog.PopupTranslated("gm_list_failed"));

    public static void Popup(LobbyGameListResponse list) => WindowManager.Open<GMGameListPanel>().Init(list);

    public void Init(LobbyGameListResponse list)
    {
        (myPage, myTotalPage) = (list.CurrentPage, list.TotalPage);
        myPageText.Content = $"{myPage + 1}/{myTotalPage}";
        myGameCount.Content = $"{list.GameCount}";
        myPlayerCount.Content = $"{list.PlayerCount}";
        myPrepareGameCount.Content = FormatWaiting(list.GameCount - list.GameStartCount);
        myPreparePlayerCount.Content = FormatWaiting(list.PlayerCount - list.GameStartPlayerCount);
        Fill(GMGameListItemPrefab, list.PlayerList, static (row, player) => row.Init(player));

        static string FormatWaiting(int count) => LanguageManager.Instance.FormatText("gm_waiting", count);
    }

    protected override void WhenCreated()
    {
        myPreBtn.Clicked += () => LoadPage(myPage - 1);
        myNextBtn.Clicked += () => LoadPage(myPage + 1);
    }

    void LoadPage(int page)
    {
        if (page == -1 || page == myTotalPage) return;
        OperPlayerRequestGameList.DoOperation(page, list =>
        {
            if (this.IsAlive()) Init(list!);
        });
    }
}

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
