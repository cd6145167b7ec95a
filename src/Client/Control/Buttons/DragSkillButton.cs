using System.Numerics;
using Engine;

namespace Client;

/// <summary>A held button that can be dragged, to aim or to cancel.</summary>
public sealed class DragSkillButton : DownUpButton, IDrag
{
    /// <summary>How far, squared, a finger goes before the press becomes a drag.</summary>
    public float myDragThreshold = 3600;

    public SkillBtnJoyStick? mySkillJoyStick;
    public CancelSkillRegion? myCancelSkillRegion;

    public event Action<SceneObject, PointerEvent>? OnButtonDrag;

    /// <summary>Raised after each release, dragged or not.</summary>
    public event Action? OnButtonDragEnd;

    /// <summary>Whether the present press has become a drag. Those who hear of the release can still ask.</summary>
    public bool IsDrag => Drag != null;

    /// <summary>Where the present press has been dragged.</summary>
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
