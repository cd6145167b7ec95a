using Engine;

namespace Client;

/// <summary>Draws a material over everything that its camera has drawn.</summary>
public sealed class DrawQua : Component
{
    Canvas canvas = null!;

    /// <summary>Must be a material for UI elements.</summary>
    public Material myMat;

    protected override void WhenCreated()
    {
        canvas = new SceneObject("Over the picture").Add<Canvas>();
        canvas.Camera = Obj.Get<Camera>();
        var image = canvas.Obj.Add<RawImage>();
        image.Material = myMat;
        image.Texture = myMat.MainTexture ?? Texture.White;
        image.Target = false;
    }

    protected override void WhenEnabled() => canvas.Obj.Active = true;
    protected override void WhenDisabled() => canvas.Obj.Active = false;
    protected override void WhenDestroyed() => canvas.Obj.Destroy();

    /// <summary>Follows the size of the camera's target, which can change.</summary>
    protected override void LateFrame() => canvas.Obj.Area!.SizeDelta = canvas.Size;
}
