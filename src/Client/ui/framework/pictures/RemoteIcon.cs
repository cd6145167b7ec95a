using Engine;

namespace Client;

/// <summary>Shows a player's picture: one of the game's, or one that he has made himself.</summary>
public sealed class RemoteIcon : Component
{
    public RawImage myIcon;

    public void Init(string icon)
    {
        // waits for RemoteImageManager: pictures that players have made, whose names hold "remote"
        if (!icon.Contains("remote")) myIcon.Texture = ResourceManager.LoadTexture(icon);
    }
}
