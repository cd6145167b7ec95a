using Common;
using Engine;

namespace Client;

/// <summary>A button that starts a new spray.</summary>
public sealed class SprayAddBtn : Component
{
    public Button myButton;

    protected override void WhenCreated() =>
        myButton.Clicked += static () => ImageResulutionDialog.Open(static size => DrawPanel.Popup(size, new DrawSaver()));
}

/// <summary>A button that opens a spray for editing. If its size isn't supported, the player starts with an empty drawing.</summary>
public sealed class SprayEditBtn : Component
{
    public Button myButton;
    public RemoteImageItem myImageItem;

    protected override void WhenCreated() => myButton.Clicked += () =>
    {
        var (spray, texture) = (myImageItem.ImageInfo!, myImageItem.myRemoteIcon.myIcon.Texture);
        if (DrawImage.CheckSize(texture)) DrawPanel.Popup(texture!, spray.Colors, new DrawSaver(spray));
        else DrawPanel.Popup(Const.IMAGE_DEFAULT_SIZE, new DrawSaver(spray));
    };
}
