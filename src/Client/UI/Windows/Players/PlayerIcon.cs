using Engine;

namespace Client;

/// <summary>Shows who somebody is. A click opens his card.</summary>
public sealed class PlayerIcon : Component
{
    public RemoteIcon? myImage;

    /// <summary>Shows the toy that he plays.</summary>
    public Image? myCharacterImage;

    int myPlayerId;

    /// <param name="icon">His picture; an empty name leaves what is shown.</param>
    /// <param name="character">The sprite of his toy; an empty name leaves what is shown.</param>
    public void Fill(int playerId, string icon, string character)
    {
        myPlayerId = playerId;
        if (myImage != null && icon != "") myImage.Init(icon);
        if (myCharacterImage != null && character != "") myCharacterImage.Sprite = ResourceManager.LoadSprite(character);
    }

    protected override void WhenStarted() => Obj.WhenClicked(() => PlayerInfoPanel.Popup(myPlayerId));
}
