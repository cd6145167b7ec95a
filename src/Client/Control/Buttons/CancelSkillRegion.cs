using Engine;

namespace Client;

/// <summary>The area onto which a held button is dragged to cancel its action.</summary>
public sealed class CancelSkillRegion : DelayedShow
{
    public SceneObject myContent;

    /// <summary>Shown while the finger is inside.</summary>
    public SceneObject? myEffect;

    public float myRegionRadius;

    /// <summary>
    /// Raised when the finger enters or leaves the area. If it is lifted inside the area, the button reports its release first, while
    /// <see cref="Canceled"/> is still set.
    /// </summary>
    public event Action<bool>? OnSkillCancelStateChanged;

    public bool Canceled { get; private set; }

    protected override SceneObject Content => myContent;

    public void Show() => ShowNow();

    public override void ShowDelay()
    {
        if (Obj.Active) base.ShowDelay();
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (myContent.ActiveInTree) SetInside(JoyStick.GetLocalPoint(Obj, pointer).Length() < myRegionRadius);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        SetInside(false);
        Hide();
    }

    void SetInside(bool isInside)
    {
        if (Canceled == isInside) return;
        Canceled = isInside;
        myEffect?.Active = isInside;
        OnSkillCancelStateChanged?.Invoke(isInside);
    }
}
