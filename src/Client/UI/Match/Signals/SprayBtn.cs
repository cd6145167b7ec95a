using Engine;

namespace Client;

/// <summary>The button that sprays the player's image. The player sees the image immediately, without waiting for the server.</summary>
public sealed class SprayBtn : Component
{
    public Button myButton;

    protected override void WhenStarted() => myButton.Clicked += ClickHandler;

    void ClickHandler()
    {
        if (MeManager.MainPlayer is not { SprayFileName: { } fileName } player || MeManager.MainCharacter is not { } me) return;
        OperSpray.DoOperation(player.SprayIndex, fileName);
        MyEventManager.FireSpray(me, player.SprayIndex, fileName);
    }
}
