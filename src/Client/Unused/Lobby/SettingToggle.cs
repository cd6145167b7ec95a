using Engine;

namespace Client;

/// <summary>A toggle for a setting that is either on or off.</summary>
public sealed class SettingToggle : Component
{
    public string myKey = "";
    public Toggle myToggle;

    protected override void WhenCreated()
    {
        myToggle.SetQuietly(SettingManager.Instance.GetValue<bool>(myKey));
        myToggle.Changed += on => SettingManager.Instance.SetValue(myKey, on);
    }
}
