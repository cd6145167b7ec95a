using Engine;

namespace Client;

/// <summary>The setting for whether the joystick stays in its place or appears under the finger.</summary>
public sealed class SettingJoystickControl : Component
{
    /// <summary>In the order of <see cref="JoystickType"/>.</summary>
    public SceneObject[] myToggles = [];

    protected override void WhenCreated()
    {
        if (Obj.Get<ToggleGroupDispatcher>() is not { } choice) return;
        choice.myDefaultObj = myToggles[Math.Clamp(SettingManager.Instance.Joystick, 0, myToggles.Length - 1)];
        choice.myToggleChangedEvent += chosen =>
        {
            var type = Array.IndexOf(myToggles, chosen);
            if (type >= 0) SettingManager.Instance.Joystick = type;
        };
    }
}
