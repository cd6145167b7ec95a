using Common;
using Engine;

namespace Client;

/// <summary>A player in a list, with their rank and status. A click opens the player's card.</summary>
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
        // The player may have followed somebody since this row was loaded, so the card requests its data again.
        if (myPlayerInfo is { } info) PlayerInfoPanel.Popup(info.Id);
    });
}
