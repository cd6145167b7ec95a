using Engine;

namespace Client;

/// <summary>The settings window. Its controls save their settings themselves, as soon as they change.</summary>
public sealed class SettingPanel : Component
{
    public SceneObject? myViewDepthSlider, mySpeedSlider;
}
