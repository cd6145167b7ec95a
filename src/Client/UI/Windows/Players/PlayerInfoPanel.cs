using Common;
using Engine;

namespace Client;

/// <summary>The card of a player, with a button to follow or unfollow them.</summary>
public sealed class PlayerInfoPanel : Component
{
    public Text myNameText, myIDText, myFansCountText, myFollowersCountText;
    public Image mySexIcon;
    public Sprite? myFemaleIcon, myMaleIcon;
    public RemoteIcon myIcon;
    public RankSetter myRank;
    public RankStar myRankStar;
    public Button myFollowBtn, myRemoveFollowBtn;

    /// <summary>The local player's own card is smaller by this height, because it has no follow button.</summary>
    public float myFollowHeight = 82;

    PlayerBriefInfo? myPlayerInfo;
    float? originalHeight;

    /// <summary>Requests the data of a player and opens their card. Nothing opens if the server doesn't know the player.</summary>
    public static void Popup(int playerId)
    {
        OperPlayerGetInfo.DoOperation([playerId], found =>
        {
            if (found.Count > 0) OperPlayerGetRelation.DoOperation(playerId, (reply, _) => Popup(found[0], reply!.Val));
        });
    }

    /// <param name="isFollow">Whether the local player follows this player.</param>
    public static void Popup(PlayerBriefInfo info, bool isFollow) => WindowManager.Open<PlayerInfoPanel>().Fill(info, isFollow);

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
    }

    void Follow()
    {
        var info = myPlayerInfo!;
        FriendsUtils.Follow(info.Id, () => FollowChanged(info, true));
    }

    void RemoveFollow()
    {
        var info = myPlayerInfo!;
        OperPlayerFollowRemove.DoOperation(info.Id, (_, _) => FollowChanged(info, false));
    }

    /// <summary>Updates the data, and the card if it still shows this player.</summary>
    void FollowChanged(PlayerBriefInfo info, bool isFollow)
    {
        info.FansCount += isFollow ? 1 : -1;
        if (!this.IsAlive() || info != myPlayerInfo) return;
        myFansCountText.Content = $"{info.FansCount}";
        ShowFollow(isFollow);
    }

    void ShowFollow(bool isFollow)
    {
        var isOther = myPlayerInfo!.Id != MeManager.MainPlayer!.Id;
        (myFollowBtn.Obj.Active, myRemoveFollowBtn.Obj.Active) = (isOther && !isFollow, isOther && isFollow);
        var area = Obj.Area!;
        originalHeight ??= area.SizeDelta.Y;
        area.SizeDelta = area.SizeDelta with { Y = originalHeight.Value - (isOther ? 0 : myFollowHeight) };
    }
}
