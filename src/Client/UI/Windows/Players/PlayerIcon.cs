using Engine;

namespace Client;

/// <summary>The picture of a player. A click opens the player's card.</summary>
public sealed class PlayerIcon : Component
{
    public RemoteIcon? myImage;

    /// <summary>The image of the player's toy.</summary>
    public Image? myCharacterImage;

    int myPlayerId;

    /// <param name="icon">The player's picture. An empty name keeps the current one.</param>
    /// <param name="character">The sprite of the player's toy. An empty name keeps the current one.</param>
    public void Fill(int playerId, string icon, string character)
    {
        myPlayerId = playerId;
        if (myImage != null && icon != "") myImage.Init(icon);
        if (myCharacterImage != null && character != "") myCharacterImage.Sprite = ResourceManager.LoadSprite(character);
    }

    protected override void WhenStarted() => Obj.WhenClicked(() => PlayerInfoPanel.Popup(myPlayerId));
}
