using Engine;

namespace Client;

/// <summary>Passes what was scanned on to whoever listens for codes of its kind.</summary>
public sealed class QRCodeManager : Component
{
    public delegate void QRCodeDel(string content);

    readonly Dictionary<string, QRCodeDel> myListenerDict = [];

    public static QRCodeManager Instance { get; private set; } = null!;

    protected override void WhenCreated() => Instance = this;

    /// <summary>Each kind has one listener.</summary>
    public void RegisterListener(string kind, QRCodeDel listener) => myListenerDict.Add(kind, listener);

    public void RemoveListener(string kind) => myListenerDict.Remove(kind);

    /// <summary>Codes of other games and of kinds that nobody knows are passed over.</summary>
    public void OnQRCode(string text)
    {
        if (!text.StartsWith(QRCodeUtils.QR_PREFIX, StringComparison.Ordinal)) return;
        var code = text[QRCodeUtils.QR_PREFIX.Length..];
        var colon = code.IndexOf(':');
        if (colon > 0 && myListenerDict.TryGetValue(code[..colon], out var listener)) listener(code[(colon + 1)..]);
    }
}
