using Engine;

namespace Client;

/// <summary>The settings window. Its widgets keep their settings themselves, at once.</summary>
public sealed class SettingPanel : Component
{
    public SceneObject? myViewDepthSlider, mySpeedSlider;
}
