/*
 * Shows a text as a QR code and reads such codes through the camera. The button opens the scan
 * window, whose coroutine waits for the answer on camera access and then sets isScan, which lets
 * the per-frame code decode pictures. The first readable text closes the window and goes to
 * QRCodeManager. Disabling the window releases the camera.
 */
using System.Collections;
using Base;
using Engine;

namespace Client;

/// <summary>Shows a code that others can scan.</summary>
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

/// <summary>Looks through the camera for a code.</summary>
public sealed class QRCodeScanPanel : Component
{
    const float ScanInterval = 0.5f;

    public RawImage myCameraImage;
    /// <summary>Seen where there is no camera, or it may not be used.</summary>
    public SceneObject? myNoCamera;

    IWebCamera? webCameraTexture;
    bool isScan;
    float timeElapsed;

    /// <summary>None where there is no camera.</summary>
    public static Func<IWebCamera?> OpenCamera { get; set; } = static () => WebCamera.Open();

    protected override void WhenEnabled()
    {
        myCameraImage.Colour = Colour.Black;
        isScan = false;
        myNoCamera?.Active = false;
        Run(Begin());
    }

    protected override void WhenDisabled()
    {
        webCameraTexture?.Dispose();
        // Makes EachFrame return early, even if isScan is still true.
        webCameraTexture = null;
    }

    IEnumerator Begin()
    {
        webCameraTexture = OpenCamera();
        while (webCameraTexture is { IsAllowed: null }) yield return null;
        // A null camera skips the wait above and ends up here too.
        if (webCameraTexture is not { IsAllowed: true })
        {
            myNoCamera?.Active = true;
            yield break;
        }
        myCameraImage.Colour = Colour.White;
        isScan = true;
    }

    protected override void EachFrame()
    {
        if (!isScan || webCameraTexture == null) return;
        if (webCameraTexture.TryReadFrame()) myCameraImage.Texture = webCameraTexture.LatestFrame;
        timeElapsed += Time.Delta;
        // With frames of 0.2 s, the third one (0.6 s) triggers a decode. Without a picture the
        // timer keeps its value, so the first picture after the interval is decoded at once.
        if (timeElapsed <= ScanInterval || webCameraTexture.LatestFrame is not { } picture) return;
        timeElapsed = 0;
        if (QRCodeUtils.Decode(picture) is not { Length: > 0 } text) return;
        // Cleared before the calls below, so that later frames can't report the code again.
        isScan = false;
        WindowManager.Instance.Close(Obj);
        QRCodeManager.Instance.OnQRCode(text);
    }
}

/// <summary>Opens the camera.</summary>
public sealed class QRCodeBtn : Component
{
    public Button myButton;

    protected override void WhenCreated() => myButton.Clicked += () => WindowManager.Instance.Popup(WindowName.QR_CODE_SCAN_PANEL);
}
