using Common;
using Engine;

namespace Client;

/// <summary>Icon of the local player. A click can open the selection of other icons.</summary>
public sealed class MainPlayerIcon : PlayerUIBase
{
    public RemoteIcon myImage;

    /// <summary>Whether a click opens the selection.</summary>
    public bool myEditable;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (myEditable) Obj.WhenClicked(() => WindowManager.Instance.Popup(WindowName.SELECT_ICON_PANEL));
    }

    protected override void HandlePlayerUpdate() => HandleOnIconChanged();
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnIconChanged), HandleOnIconChanged);

    void HandleOnIconChanged() => myImage.Init(MeManager.MainPlayer!.Icon);
}
