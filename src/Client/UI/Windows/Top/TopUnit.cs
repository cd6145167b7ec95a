using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>The base of rows in leaderboards.</summary>
public class TopUnit : Component
{
    /// <summary>The place, from 1; -1 for who isn't on the board.</summary>
    protected int myIndex;
    protected PlayerBriefInfo myInfo;

    public void Init(int place, PlayerBriefInfo info)
    {
        (myIndex, myInfo) = (place, info);
        FillData();
    }

    protected virtual void FillData() { }
}

/// <summary>Somebody on the board of ranks. A click opens his card.</summary>
public sealed class RankTopUnit : TopUnit
{
    public Text? myNameText;
    public RankSetter? myRank;
    public PlayerIcon? myIcon;
    public RankStar? myRankStar;
    public Image? myGenderIcon;

    /// <summary>Male, female.</summary>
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

/// <summary>A place: a medal for the best, which bears the number itself, and a number for all others.</summary>
public sealed class TopIcon : Component
{
    public List<Sprite> myTopIconArray = [];
    public Image myImage;
    public Text myIndexText;

    /// <summary>Tells that somebody has no place.</summary>
    public Text myNoneText;

    public void Init(int place)
    {
        var hasMedal = place > 0 && place <= myTopIconArray.Count;
        myImage.Obj.Active = hasMedal;
        if (hasMedal) myImage.Sprite = myTopIconArray[place - 1];
        myIndexText.Content = hasMedal || place < 0 ? "" : place.ToString(CultureInfo.InvariantCulture);
        myNoneText.Content = place < 0 ? LanguageManager.Instance.GetText("top_not_exist") : "";
    }
}
