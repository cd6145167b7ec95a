using System.Globalization;
using Engine;

namespace Client;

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
