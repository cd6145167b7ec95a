using Common;
using Engine;

namespace Client;

/// <summary>One of the player's own images. It can only be edited or deleted while it is in use.</summary>
public sealed class RemoteImageItem : Component
{
    public Button? myDeleteBtn, myEditBtn;
    public RemoteIcon myRemoteIcon;

    public ImageInfo? ImageInfo { get; private set; }

    public bool IsCurrent
    {
        get
        {
            if (ImageInfo is not { } image || MeManager.MainPlayer is not { } me) return false;
            return image.ImageType == ImageType.Photo ? me.Icon == image.FileName : me.SprayIndex == image.Index;
        }
    }

    public void Init(ImageInfo info)
    {
        ImageInfo = info;
        myRemoteIcon.myImageType = info.ImageType;
        myRemoteIcon.Init(info.FileName);
        var me = MeManager.MainPlayer!;
        this.StopListening();
        this.Listen(me, info.ImageType == ImageType.Spray ? nameof(me.OnSprayChanged) : nameof(me.OnIconChanged), Refresh);
        Refresh();
    }

    protected override void WhenCreated()
    {
        myDeleteBtn?.Clicked += AskToDelete;
    }

    void Refresh()
    {
        myDeleteBtn?.Obj.Active = IsCurrent;
        myEditBtn?.Obj.Active = IsCurrent;
    }

    void AskToDelete() => ConfirmDialog.Popup(LanguageManager.Instance.GetText("delete_picture"), Delete);

    void Delete()
    {
        var image = ImageInfo!;
        // Delete the entry first, so that a lost connection only leaves an unused file behind. The game's own images are never deleted.
        MeManager.MainPlayer!.DeleteImage(image.Index, () =>
        {
            if (RemoteImageManager.IsRemote(image.FileName)) RemoteImageManager.Instance.DeleteImage(image.FileName, null);
        });
    }
}
