using Common;
using Engine;

namespace Client;

/// <summary>The picture that the player has chosen for himself. A click leads to the others.</summary>
public sealed class MainPlayerIcon : PlayerUIBase
{
    public RemoteIcon myImage;

    /// <summary>Whether a click opens the choice.</summary>
    public bool myEditable;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (myEditable) Obj.WhenClicked(() => WindowManager.Instance.Popup(WindowName.SELECT_ICON_PANEL));
    }

    protected override void HandlePlayerUpdate() => HandleOnIconChanged();
    protected override void Follow(Player player) => this.Listen(player, nameof(player.OnIconChanged), HandleOnIconChanged);

    void HandleOnIconChanged() => myImage.Init(MeManager.MainPlayer!.Icon);
}
