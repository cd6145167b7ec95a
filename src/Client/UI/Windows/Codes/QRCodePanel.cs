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

/// <summary>A button that opens the QR code scanner.</summary>
public sealed class QRCodeBtn : Component
{
    public Button myButton;

    protected override void WhenCreated() => myButton.Clicked += () => WindowManager.Instance.Popup(WindowName.QR_CODE_SCAN_PANEL);
}
