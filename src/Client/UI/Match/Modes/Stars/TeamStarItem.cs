using Common;
using Engine;

namespace Client;

public sealed class TeamStarItem : Component
{
    public Text myNameText, myStarText;

    /// <summary>Progress towards the number of stars with which a team can win.</summary>
    public Slider myStarSlider;

    public FadingPlate myPlate;

    /// <summary>Marks the player who carries the most stars in the team that has enough of them to win.</summary>
    public SceneObject myCompleteObj;

    public bool Complete { get => myCompleteObj.Active; set => myCompleteObj.Active = value; }

    public void Init(CharacterEntity character, CharacterStarData data)
    {
        myNameText.Content = DisplayName.Of(character);
        this.WhenLanguageChanges(() => myNameText.Content = DisplayName.Of(character));
        myPlate.IsLocalPlayer = character == MeManager.MainCharacterEntity;
        if (myPlate.IsLocalPlayer) myNameText.Colour = GameUIRoot.Instance!.mySelfColor;
        myStarSlider.Max = ((GameInfoTeamStar)MeManager.MainGame!.Info).CompleteStar;
        UpdateCount(data);
    }

    public void UpdateCount(CharacterStarData data)
    {
        myStarText.Content = $"{data.StarCount}";
        myStarSlider.Value = data.StarCount;
        myPlate.KeepReadable();
    }
}
