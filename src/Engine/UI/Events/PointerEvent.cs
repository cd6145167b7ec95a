using System.Numerics;

namespace Engine;

/// <summary>What a pointer does to an element. One record lives from the press to the release.</summary>
public sealed class PointerEvent
{
    /// <summary>0 for the mouse, else the number of the finger.</summary>
    public int Pointer { get; init; }

    /// <summary>0 is the main button, 1 the right one, 2 the middle one.</summary>
    public int Button { get; init; }

    /// <summary>In interface units from the lower left.</summary>
    public Vector2 Position { get; set; }

    /// <summary>The way since the last event.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>How far a wheel was turned.</summary>
    public Vector2 Scroll { get; init; }

    /// <summary>The topmost element under the pointer.</summary>
    public SceneObject? Hovered { get; set; }

    /// <summary>The element that took the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>The element that follows the drag.</summary>
    public SceneObject? Dragged { get; set; }

    public bool IsDragging { get; set; }

    /// <summary>The camera whose picture the pressed element lies on; none for the screen itself.</summary>
    public Camera? Camera => (Pressed ?? Hovered).OrNull()?.FindInParents<Canvas>()?.Camera;
}
