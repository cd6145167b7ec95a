using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// What the robot's screen looks like: the picture of its camera, or another one, which flashes up as on an old television.
/// </summary>
public sealed class RobotScreenFace : Component
{
    const string Picture = "_MainTex", Tint = "_TintColor";

    /// <summary>Seconds until a new picture is still.</summary>
    const float FlashTime = 0.3f;

    /// <summary>How much brighter and larger it begins.</summary>
    const float Flash = 1.6f, Zoom = 0.22f;

    /// <summary>Width by height.</summary>
    public float myAspect = 1;

    Material material = null!;
    Texture? own, shown;

    /// <summary>How much of the flash is left.</summary>
    float flash;

    public static RobotScreenFace? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        material = Obj.Get<MeshRenderer>()!.Material!;
        own = material.GetTexture(Picture);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void Show(Texture picture)
    {
        (shown, flash) = (picture, 1);
        Put();
    }

    /// <summary>Shows the camera's picture again, if nothing else has taken the place of this one.</summary>
    public void Hide(Texture picture)
    {
        if (shown != picture) return;
        (shown, flash) = (null, 0);
        Put();
    }

    protected override void EachFrame()
    {
        if (flash == 0) return;
        flash = MathF.Max(0, flash - Time.Delta / FlashTime);
        Put();
    }

    /// <summary>The middle of the picture fills the screen.</summary>
    void Put()
    {
        material.SetTexture(Picture, shown ?? own);
        var aspect = shown == null ? myAspect : (float)shown.Width / shown.Height;
        var middle = aspect > myAspect ? new Vector2(myAspect / aspect, 1) : new(1, aspect / myAspect);
        var part = middle * (1 - Zoom * flash * flash);
        material.SetTextureScale(Picture, part);
        material.SetTextureOffset(Picture, (Vector2.One - part) / 2);
        var light = 1 + Flash * flash * flash;
        material.SetColour(Tint, new Colour(light, light, light));
    }
}
