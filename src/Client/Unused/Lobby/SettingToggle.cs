using Engine;

namespace Client;

/// <summary>Keeps a setting that is on or off.</summary>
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
