using Engine;

namespace Client;

/// <summary>Paints a material over all that its camera has drawn.</summary>
public sealed class DrawQua : Component
{
    Canvas canvas = null!;

    /// <summary>One for elements of the interface.</summary>
    public Material myMat;

    protected override void WhenCreated()
    {
        canvas = new SceneObject("Over the picture").Add<Canvas>();
        canvas.Camera = Obj.Get<Camera>();
        var picture = canvas.Obj.Add<RawImage>();
        picture.Material = myMat;
        picture.Texture = myMat.MainTexture ?? Texture.White;
        picture.Target = false;
    }

    protected override void WhenEnabled() => canvas.Obj.Active = true;
    protected override void WhenDisabled() => canvas.Obj.Active = false;
    protected override void WhenDestroyed() => canvas.Obj.Destroy();

    /// <summary>What the camera draws into may get another size.</summary>
    protected override void LateFrame() => canvas.Obj.Area!.SizeDelta = canvas.Size;
}
