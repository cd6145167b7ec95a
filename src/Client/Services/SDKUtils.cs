using Common;
using Engine;

namespace Client;

public static class SDKUtils
{
    const string IdentityKey = "identity";

    /// <summary>An identifier that many devices report, so it can't distinguish them.</summary>
    const string PlaceholderDeviceId = "CD9E459EA708A948D5C2F5A6CA8838CF";

    /// <summary>Returns an identifier of the device.</summary>
    public static string GetIdentityIDOfAndroid() => GetIdentity(DeviceInfo.UniqueId);

    public static string GetIdentity(string deviceId)
    {
        var id = deviceId.ToUpperInvariant();
        if (id != PlaceholderDeviceId) return id;
        var savedId = Preferences.Current.Get(IdentityKey, "");
        if (savedId != "") return savedId;
        var generatedId = $"{TimeManager.Instance.GetTime()}{RandomUtils.Range(0, 1000)}";
        Preferences.Current.Set(IdentityKey, generatedId);
        return generatedId;
    }
}
