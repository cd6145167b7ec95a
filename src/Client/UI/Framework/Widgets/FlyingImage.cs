using System.Numerics;
using Engine;

namespace Client;

/// <summary>Image that flies from one element to another on a curved path, and is hidden before and after.</summary>
public sealed class FlyingImage : Component
{
    public Image myImage;
    public float myTime = 0.4f;

    /// <summary>Greatest distance from the straight path, in interface units.</summary>
    public float myArcOffset = 26;

    Vector3 from, to;
    Vector2 sizeFrom, sizeTo;
    Action? onLanded;
    float elapsed;

    protected override void WhenStarted() => myImage.Enabled = elapsed < myTime && onLanded != null;

    /// <param name="onLanded">Called when the image has arrived, is replaced by the next image, or is disabled.</param>
    public void Fly(Sprite? sprite, SceneObject start, SceneObject end, Action onLanded)
    {
        this.onLanded?.Invoke();
        this.onLanded = onLanded;
        elapsed = 0;
        (myImage.Sprite, myImage.Enabled) = (sprite, true);
        (from, to) = (Obj.Parent!.ToLocal(start.Position), Obj.Parent.ToLocal(end.Position));
        (sizeFrom, sizeTo) = (start.Area!.Size * 0.7f, end.Area!.Size * 1.25f);
        UpdatePosition(0);
    }

    protected override void EachFrame()
    {
        if (onLanded == null) return;
        elapsed += Time.UnscaledDelta;
        UpdatePosition(MathF.Min(elapsed / myTime, 1));
        if (elapsed >= myTime) Land();
    }

    protected override void WhenDisabled() => Land();

    void Land()
    {
        myImage.Enabled = false;
        var callback = onLanded;
        onLanded = null;
        callback?.Invoke();
    }

    void UpdatePosition(float progress)
    {
        Obj.LocalPosition = Vector3.Lerp(from, to, progress) + new Vector3(myArcOffset * MathF.Sin(MathF.PI * progress), 0, 0);
        (Obj.Area!.Width, Obj.Area.Height) = (float.Lerp(sizeFrom.X, sizeTo.X, progress), float.Lerp(sizeFrom.Y, sizeTo.Y, progress));
    }
}
