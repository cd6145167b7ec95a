/*
 * Shows one page of the players in matches, with totals for matches and players. Opening requests
 * page 0 and creates the window only when the reply arrives; Init then fills it. The buttons
 * request a neighbouring page, whose reply goes through Init again and replaces the rows, totals
 * and page numbers.
 */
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
        // The waiting count is the total minus those started: 10 matches with 7 started give 3.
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
        // Stops at both ends: with 3 pages, neither -1 nor 3 is requested.
        if (page == -1 || page == myTotalPage) return;
        OperPlayerRequestGameList.DoOperation(page, list =>
        {
            // The window may be gone when the reply arrives. Until then myPage is unchanged, so a
            // second quick click requests the same page.
            if (this.IsAlive()) Init(list!);
        });
    }
}
