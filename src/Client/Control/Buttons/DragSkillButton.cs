using System.Numerics;
using Engine;

namespace Client;

/// <summary>A button that can be dragged while it is held, to aim or to cancel.</summary>
public sealed class DragSkillButton : DownUpButton, IDrag
{
    /// <summary>Squared distance that the finger moves before a press becomes a drag.</summary>
    public float myDragThreshold = 3600;

    public SkillBtnJoyStick? mySkillJoyStick;
    public CancelSkillRegion? myCancelSkillRegion;

    public event Action<SceneObject, PointerEvent>? OnButtonDrag;

    /// <summary>Raised after each release, whether the button was dragged or not.</summary>
    public event Action? OnButtonDragEnd;

    /// <summary>Whether the current press has become a drag. It is still set when the release is reported.</summary>
    public bool IsDrag => Drag != null;

    /// <summary>The last drag event of the current press; null if it wasn't dragged.</summary>
    public PointerEvent? Drag { get; private set; }

    public static bool IsDraging(PointerEvent? pointer, float threshold) =>
        pointer != null && Vector2.DistanceSquared(pointer.Position, pointer.PressPosition) > threshold;

    public override void PointerPressed(PointerEvent pointer)
    {
        Drag = null;
        base.PointerPressed(pointer);
        if (IsDown) mySkillJoyStick?.ShowDelay();
    }

    public void Dragged(PointerEvent pointer)
    {
        if (!IsDown || !IsDrag && !IsDraging(pointer, myDragThreshold)) return;
        Drag = pointer;
        mySkillJoyStick?.OnDrag(pointer);
        myCancelSkillRegion?.OnDrag(pointer);
        OnButtonDrag?.Invoke(Obj, pointer);
    }

    public override void PointerReleased(PointerEvent pointer)
    {
        var wasDown = IsDown;
        base.PointerReleased(pointer);
        if (!wasDown) return;
        Drag = null;
        mySkillJoyStick?.OnPointerUp(pointer);
        myCancelSkillRegion?.OnPointerUp(pointer);
        OnButtonDragEnd?.Invoke();
    }
}
