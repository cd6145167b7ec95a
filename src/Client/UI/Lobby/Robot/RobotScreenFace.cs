using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Image on the robot's screen: the view of its camera, or a texture that flashes up as on an old television.</summary>
public sealed class RobotScreenFace : Component
{
    const string TextureProperty = "_MainTex", TintProperty = "_TintColor";

    const float FlashSeconds = 0.3f;

    /// <summary>Extra brightness and magnification of a new texture at the start of its flash.</summary>
    const float FlashBrightness = 1.6f, FlashZoom = 0.22f;

    /// <summary>Width of the screen divided by its height.</summary>
    public float myAspect = 1;

    Material material = null!;
    Texture? cameraTexture, shownTexture;

    /// <summary>Remaining part of the flash, from 1 to 0.</summary>
    float remainingFlash;

    public static RobotScreenFace? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        material = Obj.Get<MeshRenderer>()!.Material!;
        cameraTexture = material.GetTexture(TextureProperty);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void Show(Texture texture)
    {
        (shownTexture, remainingFlash) = (texture, 1);
        UpdateMaterial();
    }

    /// <summary>Shows the image of the camera again, unless another texture has replaced this one.</summary>
    public void Hide(Texture texture)
    {
        if (shownTexture != texture) return;
        (shownTexture, remainingFlash) = (null, 0);
        UpdateMaterial();
    }

    protected override void EachFrame()
    {
        if (remainingFlash == 0) return;
        remainingFlash = MathF.Max(0, remainingFlash - Time.Delta / FlashSeconds);
        UpdateMaterial();
    }

    /// <summary>Crops the texture so that its middle fills the screen.</summary>
    void UpdateMaterial()
    {
        material.SetTexture(TextureProperty, shownTexture ?? cameraTexture);
        var aspect = shownTexture == null ? myAspect : (float)shownTexture.Width / shownTexture.Height;
        var crop = aspect > myAspect ? new Vector2(myAspect / aspect, 1) : new(1, aspect / myAspect);
        var scale = crop * (1 - FlashZoom * remainingFlash * remainingFlash);
        material.SetTextureScale(TextureProperty, scale);
        material.SetTextureOffset(TextureProperty, (Vector2.One - scale) / 2);
        var brightness = 1 + FlashBrightness * remainingFlash * remainingFlash;
        material.SetColour(TintProperty, new Colour(brightness, brightness, brightness));
    }
}
