using Engine;

namespace Client;

/// <summary>A player on the leaderboard of ranks. A click opens the player's card.</summary>
public sealed class RankTopUnit : TopUnit
{
    public Text? myNameText;
    public RankSetter? myRank;
    public PlayerIcon? myIcon;
    public RankStar? myRankStar;
    public Image? myGenderIcon;

    /// <summary>The icons for male and female players, in this order.</summary>
    public List<Sprite> myGenderList = [];
    public TopIcon? myTopIcon;

    protected override void WhenStarted() => Obj.WhenClicked(() => PlayerInfoPanel.Popup(myInfo.Id));

    protected override void FillData()
    {
        myNameText?.Content = DisplayName.Of(myInfo.Name);
        myTopIcon?.Init(myIndex);
        myRank?.SetRank(myInfo.Rank);
        myIcon?.Fill(myInfo.Id, myInfo.Icon, "");
        myRankStar?.Init(myInfo.Rank, myInfo.Score);
        if (myGenderIcon == null) return;
        myGenderIcon.Sprite = myGenderList[myInfo.Male ? 0 : 1];
        myGenderIcon.SetNativeSize();
    }
}
