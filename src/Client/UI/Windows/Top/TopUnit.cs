using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>Base class for the rows of leaderboards.</summary>
public class TopUnit : Component
{
    /// <summary>The position, from 1, or -1 if the player isn't on the leaderboard.</summary>
    protected int myIndex;
    protected PlayerBriefInfo myInfo;

    public void Init(int position, PlayerBriefInfo info)
    {
        (myIndex, myInfo) = (position, info);
        FillData();
    }

    protected virtual void FillData() { }
}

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

/// <summary>A position on the leaderboard. The best players get a medal that includes the number, all others a plain number.</summary>
public sealed class TopIcon : Component
{
    public List<Sprite> myTopIconArray = [];
    public Image myImage;
    public Text myIndexText;

    /// <summary>Shown if the player has no position.</summary>
    public Text myNoneText;

    public void Init(int position)
    {
        var hasMedal = position > 0 && position <= myTopIconArray.Count;
        myImage.Obj.Active = hasMedal;
        if (hasMedal) myImage.Sprite = myTopIconArray[position - 1];
        myIndexText.Content = hasMedal || position < 0 ? "" : position.ToString(CultureInfo.InvariantCulture);
        myNoneText.Content = position < 0 ? LanguageManager.Instance.GetText("top_not_exist") : "";
    }
}
