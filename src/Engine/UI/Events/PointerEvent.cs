using System.Numerics;

namespace Engine;

/// <summary>Data of pointer events. The same instance is used from a press to its release.</summary>
public sealed class PointerEvent
{
    /// <summary>0 for the mouse, otherwise the number of the finger.</summary>
    public int Pointer { get; init; }

    /// <summary>0 for the main button, 1 for the right one, 2 for the middle one.</summary>
    public int Button { get; init; }

    /// <summary>In interface units from the lower left.</summary>
    public Vector2 Position { get; set; }

    /// <summary>Movement since the last event.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>How far the wheel was turned.</summary>
    public Vector2 Scroll { get; init; }

    /// <summary>The topmost element under the pointer.</summary>
    public SceneObject? Hovered { get; set; }

    /// <summary>The element that received the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>The element that receives the drag.</summary>
    public SceneObject? Dragged { get; set; }

    public bool IsDragging { get; set; }

    /// <summary>The camera on whose image the pressed element is painted; null for the screen itself.</summary>
    public Camera? Camera => (Pressed ?? Hovered).OrNull()?.FindInParents<Canvas>()?.Camera;
}
