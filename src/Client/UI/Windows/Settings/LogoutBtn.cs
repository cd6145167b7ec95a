/*
 * Passes a click on the button straight to DeviceManager's logout.
 */
using Engine;

namespace Client;

public sealed class LogoutBtn : Component
{
    public Button myButton;

    protected override void WhenCreated() => myButton.Clicked += () => DeviceManager.Instance.Logout();
}
