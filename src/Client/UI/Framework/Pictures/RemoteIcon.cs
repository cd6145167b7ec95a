using Common;
using Engine;

namespace Client;

/// <summary>Shows a player's picture: one of the game's, or one that he has made himself.</summary>
public sealed class RemoteIcon : Component
{
    public RawImage myIcon;
    public ImageType myImageType;

    /// <summary>The size in which his own pictures are loaded; 0 and 0 for the one that they have.</summary>
    public int myWidth, myHeight;

    string? requestedIcon;

    public void Init(string icon)
    {
        // Nobody has the face of who was shown before, also when his own doesn't come.
        if (requestedIcon != icon) myIcon.Texture = null;
        requestedIcon = icon;
        if (!RemoteImageManager.IsRemote(icon)) myIcon.Texture = ResourceManager.LoadTexture(icon);
        else RemoteImageManager.Instance.GetImage(icon, myImageType, myWidth, myHeight, texture =>
        {
            // By now the element may be gone, or show somebody else.
            if (requestedIcon == icon && myIcon.IsAlive()) myIcon.Texture = texture;
        });
    }
}
