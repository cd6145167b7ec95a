using Engine;

namespace Client;

/// <summary>Passes scanned QR codes to the listener for their kind.</summary>
public sealed class QRCodeManager : Component
{
    public delegate void QRCodeDel(string content);

    readonly Dictionary<string, QRCodeDel> myListenerDict = [];

    public static QRCodeManager Instance { get; private set; } = null!;

    protected override void WhenCreated() => Instance = this;

    /// <summary>Each kind can have only one listener.</summary>
    public void RegisterListener(string kind, QRCodeDel listener) => myListenerDict.Add(kind, listener);

    public void RemoveListener(string kind) => myListenerDict.Remove(kind);

    /// <summary>Codes of other programs and of unknown kinds are ignored.</summary>
    public void OnQRCode(string text)
    {
        if (!text.StartsWith(QRCodeUtils.QR_PREFIX, StringComparison.Ordinal)) return;
        var code = text[QRCodeUtils.QR_PREFIX.Length..];
        var colon = code.IndexOf(':');
        if (colon > 0 && myListenerDict.TryGetValue(code[..colon], out var listener)) listener(code[(colon + 1)..]);
    }
}
