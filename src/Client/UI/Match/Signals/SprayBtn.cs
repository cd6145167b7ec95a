using Engine;

namespace Client;

/// <summary>The button that sprays the player's image. The player sees the image immediately, without waiting for the server.</summary>
public sealed class SprayBtn : Component
{
    /// <summary>Seconds until the player can spray again.</summary>
    const float CooldownSeconds = 2;

    public Button myButton;

    protected override void WhenStarted() => myButton.Clicked += ClickHandler;

    // Disabling stops the cooldown routine, so the button must be made usable again here.
    protected override void WhenEnabled() => myButton.Interactable = true;

    void ClickHandler()
    {
        if (MeManager.MainPlayer is not { SprayFileName: { } fileName } player || MeManager.MainCharacter is not { } me) return;
        OperSpray.DoOperation(player.SprayIndex, fileName);
        MyEventManager.FireSpray(me, player.SprayIndex, fileName);
        myButton.Interactable = false;
        this.After(CooldownSeconds, () => myButton.Interactable = true);
    }
}
