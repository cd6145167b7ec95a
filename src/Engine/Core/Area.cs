using System.Numerics;

namespace Engine;

/// <summary>Marks components of UI elements. Adding one gives its object an <see cref="Area"/>.</summary>
public interface INeedsArea;

/// <summary>
/// The rectangle of a UI element, in interface units with y pointing up. Its two anchors are points in the parent's
/// rectangle, from 0 to 1 on each axis. When the parent is resized, the rectangle keeps its distances to the anchors.
/// </summary>
public sealed class Area(SceneObject obj)
{
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchoredPosition, offset, sizeDelta;
    Vector2 size;
    // After a move, only the position is out of date. The areas below stay valid.
    bool isUpToDate, isMoved;

    public SceneObject Obj => obj;

    public Vector2 AnchorMin { get => anchorMin; set => Reshape(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Reshape(ref anchorMax, value); }

    /// <summary>
    /// The point of the rectangle that <see cref="AnchoredPosition"/> places, and
    /// around which it rotates and scales; (0.5, 0.5) is the centre.
    /// </summary>
    public Vector2 Pivot { get => pivot; set => Reshape(ref pivot, value); }

    /// <summary>Position of the pivot relative to the anchors.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set => Move(ref anchoredPosition, value); }

    /// <summary>Displacement by an animation, added to the anchored position. Layouts ignore it.</summary>
    public Vector2 Offset { get => offset; set => Move(ref offset, value); }

    /// <summary>Size of the rectangle minus the size of the parent's area between the anchors.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set => Reshape(ref sizeDelta, value); }

    public Vector2 Size
    {
        get
        {
            EnsureUpToDate();
            return size;
        }
    }

    public float Width { get => Size.X; set => SizeDelta = new(value - (AnchorMax.X - AnchorMin.X) * ParentSize.X, sizeDelta.Y); }
    public float Height { get => Size.Y; set => SizeDelta = new(sizeDelta.X, value - (AnchorMax.Y - AnchorMin.Y) * ParentSize.Y); }

    /// <summary>The lower left corner, relative to the pivot.</summary>
    public Vector2 Min => -pivot * Size;

    /// <summary>The upper right corner, relative to the pivot.</summary>
    public Vector2 Max => (Vector2.One - pivot) * Size;

    /// <summary>The rectangle, relative to the pivot.</summary>
    public Rect Rect => new(Min.X, Min.Y, Size.X, Size.Y);

    /// <summary>Raised when the rectangle's size has changed.</summary>
    public event Action? Resized;

    /// <summary>Stretches the rectangle across the parent, with margins to its edges.</summary>
    public void Stretch(float left = 0, float right = 0, float top = 0, float bottom = 0)
    {
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        sizeDelta = new(-left - right, -top - bottom);
        anchoredPosition = new(left * (1 - pivot.X) - right * pivot.X, bottom * (1 - pivot.Y) - top * pivot.Y);
        InvalidateShape();
    }

    /// <summary>
    /// Changes the size. An edge that the rectangle is anchored to stays in place. If it is stretched between two anchors, it grows around
    /// its pivot.
    /// </summary>
    public void Resize(Vector2 newSize)
    {
        var growth = newSize - Size;
        if (MathF.Abs(growth.X) < 0.01f && MathF.Abs(growth.Y) < 0.01f) return;
        var isAnchored = new Vector2(AnchorMin.X == AnchorMax.X ? 1 : 0, AnchorMin.Y == AnchorMax.Y ? 1 : 0);
        AnchoredPosition += (Pivot - AnchorMin) * growth * isAnchored;
        SizeDelta += growth;
    }

    /// <summary>Whether a point in the element's local space lies within the rectangle.</summary>
    public bool Contains(Vector2 point) =>
        point.X >= Min.X && point.Y >= Min.Y && point.X < Max.X && point.Y < Max.Y;

    Vector2 ParentSize => obj.Parent?.Area?.Size ?? Vector2.Zero;

    internal void EnsureUpToDate()
    {
        if (isUpToDate && !isMoved) return;
        (isUpToDate, isMoved) = (true, false);
        var parentArea = obj.Parent?.Area;
        var parentSize = parentArea?.Size ?? Vector2.Zero;
        var parentPivot = parentArea?.pivot ?? new(0.5f);
        var span = (anchorMax - anchorMin) * parentSize;
        var newSize = span + sizeDelta;
        obj.SetPositionFromArea((anchorMin - parentPivot) * parentSize + span * pivot + anchoredPosition + offset);
        if (newSize == size) return;
        size = newSize;
        Resized?.Invoke();
    }

    /// <summary>Marks this area and all areas below it as out of date, because they depend on the size of their parents.</summary>
    internal void Invalidate()
    {
        if (!isUpToDate) return;
        isUpToDate = false;
        obj.InvalidateMatrix();
        foreach (var child in obj.Children) child.Area?.Invalidate();
    }

    /// <summary>Updates the anchored position when the object's local position is set directly.</summary>
    internal void SetFromObjectPosition(Vector3 local)
    {
        EnsureUpToDate();
        var current = obj.LocalPosition;
        anchoredPosition += new Vector2(local.X - current.X, local.Y - current.Y);
    }

    internal void CopyTo(Area other)
    {
        (other.anchorMin, other.anchorMax, other.pivot) = (anchorMin, anchorMax, pivot);
        (other.anchoredPosition, other.sizeDelta) = (anchoredPosition, sizeDelta);
    }

    void Move(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        isMoved = true;
        obj.InvalidateMatrix();
    }

    void Reshape(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        InvalidateShape();
    }

    void InvalidateShape()
    {
        Invalidate();
        isUpToDate = false;
        obj.InvalidateMatrix();
    }
}
