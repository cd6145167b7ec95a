using Common;
using Engine;

namespace Client;

/// <summary>The local player's selected spray.</summary>
public sealed class MainPlayerSprayIcon : PlayerUIBase
{
    public RemoteIcon myImage;

    protected override void HandlePlayerUpdate() => Refresh();
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnSprayChanged), Refresh);

    void Refresh()
    {
        if (MeManager.MainPlayer!.SprayFileName is { Length: > 0 } name) myImage.Init(name);
        else myImage.myIcon.Texture = null;
    }
}
