using Common;
using Engine;

namespace Client;

/// <summary>The card of a player, where the own player can begin or cease to follow him.</summary>
public sealed class PlayerInfoPanel : Component
{
    public Text myNameText, myIDText, myFansCountText, myFollowersCountText;
    public Image mySexIcon;
    public Sprite? myFemaleIcon, myMaleIcon;
    public RemoteIcon myIcon;
    public RankSetter myRank;
    public RankStar myRankStar;
    public Button myFollowBtn, myRemoveFollowBtn;

    /// <summary>By how much the own card is lower, which has no button.</summary>
    public float myFollowHeight = 82;

    PlayerBriefInfo? myPlayerInfo;
    float? height;

    /// <summary>Opens the card of somebody of whom only the number is known. Nothing opens when the server doesn't know him.</summary>
    /// <param name="window">Another template of the same window, for a card that hangs beside a list.</param>
    public static void Popup(int playerId, string window = WindowName.PLAYER_INFO_PANEL)
    {
        OperPlayerGetInfo.DoOperation([playerId], found =>
        {
            if (found.Count > 0) OperPlayerGetRelation.DoOperation(playerId, (reply, _) => Popup(found[0], reply!.Val, window));
        });
    }

    /// <param name="isFollow">Whether the own player follows him.</param>
    public static void Popup(PlayerBriefInfo info, bool isFollow, string window = WindowName.PLAYER_INFO_PANEL) =>
        WindowManager.Open<PlayerInfoPanel>(window).Fill(info, isFollow);

    public void Fill(PlayerBriefInfo info, bool isFollow)
    {
        myPlayerInfo = info;
        myIcon.Init(info.Icon);
        (myNameText.Content, myIDText.Content) = (DisplayName.Of(info.Name), $"{info.Id}");
        (myFansCountText.Content, myFollowersCountText.Content) = ($"{info.FansCount}", $"{info.FollowersCount}");
        mySexIcon.Sprite = info.Male ? myMaleIcon : myFemaleIcon;
        mySexIcon.SetNativeSize();
        myRank.SetRank(info.Rank);
        myRankStar.Init(info.Rank, info.Score);
        ShowFollow(isFollow);
    }

    protected override void WhenCreated()
    {
        myFollowBtn.Clicked += Follow;
        myRemoveFollowBtn.Clicked += RemoveFollow;
        // A list beside the card has buttons of its own.
        this.Listen(typeof(FollowedPlayers), nameof(FollowedPlayers.OnChanged), () =>
        {
            if (myPlayerInfo != null && FollowedPlayers.Includes(myPlayerInfo.Id) is { } isFollow) ShowFollow(isFollow);
        });
    }

    void Follow()
    {
        var asked = myPlayerInfo!;
        FriendsUtils.Follow(asked.Id, () => FollowChanged(asked, true));
    }

    void RemoveFollow()
    {
        var asked = myPlayerInfo!;
        OperPlayerFollowRemove.DoOperation(asked.Id, (_, _) => FollowChanged(asked, false));
    }

    /// <summary>The card may show somebody else by now.</summary>
    void FollowChanged(PlayerBriefInfo asked, bool isFollow)
    {
        asked.FansCount += isFollow ? 1 : -1;
        if (!this.IsAlive() || asked != myPlayerInfo) return;
        myFansCountText.Content = $"{asked.FansCount}";
        ShowFollow(isFollow);
    }

    void ShowFollow(bool isFollow)
    {
        var isOther = myPlayerInfo!.Id != MeManager.MainPlayer!.Id;
        (myFollowBtn.Obj.Active, myRemoveFollowBtn.Obj.Active) = (isOther && !isFollow, isOther && isFollow);
        var area = Obj.Area!;
        height ??= area.SizeDelta.Y;
        area.SizeDelta = area.SizeDelta with { Y = height.Value - (isOther ? 0 : myFollowHeight) };
    }
}
