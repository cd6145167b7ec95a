using Common;
using Engine;

namespace Client;

/// <summary>The local player's selected spray.</summary>
public sealed class MainPlayerSprayIcon : PlayerUIBase
{
    public RemoteIcon myImage;

    /// <summary>Whether a click opens the list of the player's sprays.</summary>
    public bool myEditable;

    protected override void WhenCreated()
    {
        if (myEditable) Obj.WhenClicked(static () => WindowManager.Instance.Popup(WindowName.IMAGE_LIST_PANEL));
    }

    protected override void HandlePlayerUpdate() => Refresh();
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnSprayChanged), Refresh);

    void Refresh()
    {
        if (MeManager.MainPlayer!.SprayFileName is { Length: > 0 } name) myImage.Init(name);
        else myImage.myIcon.Texture = null;
    }
}
