using Common;
using Engine;

namespace Client;

/// <summary>Shows a page of players.</summary>
public sealed class FriendsList : Component
{
    public FriendsUnit myFriendUnitPrefab;
    public SceneObject myGrid;

    /// <summary>Shown in place of an empty list.</summary>
    public SceneObject myEmptyIcon;
    public Text? myPageText;

    /// <summary>The rows of a page.</summary>
    public int myInitUnit = 7;

    readonly List<FriendsUnit> myUnits = [];
    int lastRequestId;

    /// <summary>A page is shown: which one, from 0 on, and how many there are.</summary>
    public event Action<int, int>? PageShown;

    protected override void WhenCreated()
    {
        myEmptyIcon.Active = false;
        for (var i = 0; i < myInitUnit; i++)
        {
            myUnits.Add(UIUtils.Instantiate(myFriendUnitPrefab.Obj, myGrid).Get<FriendsUnit>()!);
            myUnits[i].Obj.Active = false;
        }
    }

    /// <summary>Passes an answer on only if nothing else was asked for or shown since.</summary>
    public Action<T> OnlyIfLatest<T>(Action<T> answered)
    {
        var question = ++lastRequestId;
        return answer =>
        {
            if (question == lastRequestId && this.IsAlive()) answered(answer);
        };
    }

    /// <param name="infoList">None or nobody shows that the list is empty.</param>
    public void ShowUnits(List<PlayerBriefInfo>? infoList)
    {
        lastRequestId++;
        var players = infoList ?? [];
        (myEmptyIcon.Active, myGrid.Active) = (players.Count == 0, players.Count > 0);
        myUnits.Fill(players, static (unit, player) => unit.Fill(player));
    }

    public void RefreshText(int page, int maxPage)
    {
        myPageText?.Content = maxPage == 0 ? "0/0" : $"{page + 1}/{maxPage}";
        PageShown?.Invoke(page, maxPage);
    }
}

/// <summary>A player in a list: who he is, how good, and whether he is there. A click opens his card.</summary>
public sealed class FriendsUnit : Component
{
    public RemoteIcon myIcon;
    public Text myName;
    public Text? myFansCount, myFollowersCount;
    public RankSetter? myRank;
    public RankStar? myRankStar;
    public Image? mySexIcon;
    public Sprite? myFemaleIcon, myMaleIcon;
    public PlayerStateText? myStatusText;
    public FollowBtn? myFollowBtn;

    /// <summary>The window in which his card opens.</summary>
    [Window] public string myCardWindow = WindowName.PLAYER_INFO_PANEL;

    PlayerBriefInfo? myPlayerInfo;

    public void Fill(PlayerBriefInfo info)
    {
        myPlayerInfo = info;
        myIcon.Init(info.Icon);
        myName.Content = DisplayName.Of(info.Name);
        myFansCount?.Content = $"{info.FansCount}";
        myFollowersCount?.Content = $"{info.FollowersCount}";
        myRank?.SetRank(info.Rank);
        myRankStar?.Init(info.Rank, info.Score);
        myStatusText?.Init(info.Id);
        myFollowBtn?.Init(info.Id);
        if (mySexIcon == null) return;
        mySexIcon.Sprite = info.Male ? myMaleIcon : myFemaleIcon;
        mySexIcon.SetNativeSize();
    }

    protected override void WhenStarted() => Obj.WhenClicked(() =>
    {
        // What the row knows may be older than the own following.
        if (myPlayerInfo is { } info) PlayerInfoPanel.Popup(info.Id, myCardWindow);
    });
}
