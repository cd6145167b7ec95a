using Engine;

namespace Client;

/// <summary>A window with a QR code for other players to scan.</summary>
public sealed class QRCodePanel : Component
{
    public RawImage myImage;
    public Text myContentText;

    public static void Popup(string text) => WindowManager.Open<QRCodePanel>().Init(text);

    public void Init(string text)
    {
        myImage.Texture = QRCodeUtils.GenerateTexture(text);
        myContentText.Content = text;
        myContentText.Obj.Active = false;
    }
}

/// <summary>A button that opens the QR code scanner. It is hidden if the computer has no camera.</summary>
public sealed class QRCodeBtn : Component
{
    public Button myButton;

    /// <summary>A function that returns whether there is a camera.</summary>
    public static Func<bool> HasCamera { get; set; } = WebCamera.Exists;

    protected override void WhenCreated()
    {
        myButton.Clicked += () => WindowManager.Instance.Popup(WindowName.QR_CODE_SCAN_PANEL);
        myButton.Obj.Active = HasCamera();
    }
}
