using System.Numerics;
using Engine;

namespace Client;

/// <summary>What the robot's screen looks like: the picture of its camera, or another one.</summary>
public sealed class RobotScreenFace : Component
{
    const string Picture = "_MainTex";

    /// <summary>Width by height.</summary>
    public float myAspect = 1;

    MeshRenderer myRenderer = null!;
    Texture? own, shown;

    public static RobotScreenFace? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        myRenderer = Obj.Get<MeshRenderer>()!;
        own = myRenderer.Material!.GetTexture(Picture);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void Show(Texture picture)
    {
        shown = picture;
        Put(picture);
    }

    /// <summary>Shows the camera's picture again, if nothing else has taken the place of this one.</summary>
    public void Hide(Texture picture)
    {
        if (shown != picture) return;
        shown = null;
        Put(own);
    }

    /// <summary>The middle of the picture fills the screen.</summary>
    void Put(Texture? picture)
    {
        var material = myRenderer.Material!;
        material.SetTexture(Picture, picture);
        var aspect = picture == null || picture == own ? myAspect : (float)picture.Width / picture.Height;
        var part = aspect > myAspect ? new Vector2(myAspect / aspect, 1) : new(1, aspect / myAspect);
        material.SetTextureScale(Picture, part);
        material.SetTextureOffset(Picture, (Vector2.One - part) / 2);
    }
}
