using Common;
using Engine;

namespace Client;

/// <summary>Icon of a player: one of the game's images or one of the player's own.</summary>
public sealed class RemoteIcon : Component
{
    public RawImage myIcon;
    public ImageType myImageType;

    /// <summary>Size in which players' own images are loaded; 0 for their original size.</summary>
    public int myWidth, myHeight;

    string? requestedIcon;

    public void Init(string icon)
    {
        // Clear the previous player's icon, so that it doesn't stay visible if the new one fails to load.
        if (requestedIcon != icon) myIcon.Texture = null;
        requestedIcon = icon;
        if (!RemoteImageManager.IsRemote(icon)) myIcon.Texture = ResourceManager.LoadTexture(icon);
        else RemoteImageManager.Instance.GetImage(icon, myImageType, myWidth, myHeight, texture =>
        {
            // Ignore the texture if the element has been destroyed or shows another player by now.
            if (requestedIcon == icon && myIcon.IsAlive()) myIcon.Texture = texture;
        });
    }
}
