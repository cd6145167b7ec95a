using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// What the robot's screen looks like: the picture of its camera, or another one, which flashes up as on an old television.
/// </summary>
public sealed class RobotScreenFace : Component
{
    const string TextureProperty = "_MainTex", TintProperty = "_TintColor";

    /// <summary>Seconds until a new picture is still.</summary>
    const float FlashTime = 0.3f;

    /// <summary>How much brighter and larger it begins.</summary>
    const float Flash = 1.6f, Zoom = 0.22f;

    /// <summary>Width by height.</summary>
    public float myAspect = 1;

    Material material = null!;
    Texture? cameraTexture, shownTexture;

    /// <summary>How much of the flash is left.</summary>
    float flash;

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

    public void Show(Texture picture)
    {
        (shownTexture, flash) = (picture, 1);
        UpdateMaterial();
    }

    /// <summary>Shows the camera's picture again, if nothing else has taken the place of this one.</summary>
    public void Hide(Texture picture)
    {
        if (shownTexture != picture) return;
        (shownTexture, flash) = (null, 0);
        UpdateMaterial();
    }

    protected override void EachFrame()
    {
        if (flash == 0) return;
        flash = MathF.Max(0, flash - Time.Delta / FlashTime);
        UpdateMaterial();
    }

    /// <summary>The middle of the picture fills the screen.</summary>
    void UpdateMaterial()
    {
        material.SetTexture(TextureProperty, shownTexture ?? cameraTexture);
        var aspect = shownTexture == null ? myAspect : (float)shownTexture.Width / shownTexture.Height;
        var middle = aspect > myAspect ? new Vector2(myAspect / aspect, 1) : new(1, aspect / myAspect);
        var part = middle * (1 - Zoom * flash * flash);
        material.SetTextureScale(TextureProperty, part);
        material.SetTextureOffset(TextureProperty, (Vector2.One - part) / 2);
        var light = 1 + Flash * flash * flash;
        material.SetColour(TintProperty, new Colour(light, light, light));
    }
}
