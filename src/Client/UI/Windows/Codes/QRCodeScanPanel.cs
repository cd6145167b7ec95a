using System.Collections;
using Base;
using Engine;

namespace Client;

/// <summary>A window that scans QR codes with the camera.</summary>
public sealed class QRCodeScanPanel : Component
{
    const float ScanInterval = 0.5f;

    public RawImage myCameraImage;
    /// <summary>Shown if there is no camera or access to it is denied.</summary>
    public SceneObject? myNoCamera;

    IWebCamera? webCameraTexture;
    bool isScan;
    float timeElapsed;

    /// <summary>A function that opens the camera, or returns null if there is none.</summary>
    public static Func<IWebCamera?> OpenCamera { get; set; } = static () => WebCamera.Open();

    protected override void WhenEnabled()
    {
        myCameraImage.Colour = Colour.Black;
        isScan = false;
        myNoCamera?.Active = false;
        Run(StartCamera());
    }

    protected override void WhenDisabled()
    {
        webCameraTexture?.Dispose();
        webCameraTexture = null;
    }

    IEnumerator StartCamera()
    {
        webCameraTexture = OpenCamera();
        while (webCameraTexture is { IsAllowed: null }) yield return null;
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
        if (timeElapsed <= ScanInterval || webCameraTexture.LatestFrame is not { } frame) return;
        timeElapsed = 0;
        if (QRCodeUtils.Decode(frame) is not { Length: > 0 } text) return;
        isScan = false;
        WindowManager.Instance.Close(Obj);
        QRCodeManager.Instance.OnQRCode(text);
    }
}
