using Engine;

namespace Client;

/// <summary>Logs the player out.</summary>
public sealed class LogoutBtn : Component
{
    public Button myButton;

    protected override void WhenCreated() => myButton.Clicked += () => DeviceManager.Instance.Logout();
}
