using Common;
using Engine;

namespace Client;

public static class SDKUtils
{
    const string IdentityKey = "identity";

    /// <summary>What some devices answer, all of them the same.</summary>
    const string PlaceholderDeviceId = "CD9E459EA708A948D5C2F5A6CA8838CF";

    /// <summary>A text that identifies the device.</summary>
    public static string GetIdentityIDOfAndroid() => GetIdentity(DeviceInfo.UniqueId);

    public static string GetIdentity(string deviceId)
    {
        var id = deviceId.ToUpperInvariant();
        if (id != PlaceholderDeviceId) return id;
        var kept = Preferences.Current.Get(IdentityKey, "");
        if (kept != "") return kept;
        var made = $"{TimeManager.Instance.GetTime()}{RandomUtils.Range(0, 1000)}";
        Preferences.Current.Set(IdentityKey, made);
        return made;
    }
}
