using System.Numerics;

namespace Engine;

/// <summary>A component whose object is an interface element and so has an <see cref="Area"/>.</summary>
public interface INeedsArea;

/// <summary>
/// The rectangle of an interface element, in interface units, y up. Its two anchors are points of the parent's rectangle,
/// 0 to 1 each way; the rectangle keeps its distance to them when the parent changes its size.
/// </summary>
public sealed class Area(SceneObject obj)
{
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchoredPosition, offset, sizeDelta;
    Vector2 size;
    bool isUpToDate;

    public SceneObject Obj => obj;

    public Vector2 AnchorMin { get => anchorMin; set => Reshape(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Reshape(ref anchorMax, value); }

    /// <summary>The point of the rectangle that is placed, and about which it turns and scales; 0.5 0.5 is the middle.</summary>
    public Vector2 Pivot { get => pivot; set => Reshape(ref pivot, value); }

    /// <summary>Where the pivot stands, seen from the anchors.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set => Move(ref anchoredPosition, value); }

    /// <summary>How far a motion has moved the element from its place. Layouts don't see it.</summary>
    public Vector2 Offset { get => offset; set => Move(ref offset, value); }

    /// <summary>How much larger the rectangle is than the part of the parent between its anchors.</summary>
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

    /// <summary>The lower left corner, seen from the pivot.</summary>
    public Vector2 Min => -pivot * Size;

    /// <summary>The upper right corner, seen from the pivot.</summary>
    public Vector2 Max => (Vector2.One - pivot) * Size;

    /// <summary>The rectangle, seen from the pivot.</summary>
    public Rect Rect => new(Min.X, Min.Y, Size.X, Size.Y);

    /// <summary>Raised when the rectangle's size has changed.</summary>
    public event Action? Resized;

    /// <summary>Keeps the rectangle at distances from the parent's edges.</summary>
    public void Stretch(float left = 0, float right = 0, float top = 0, float bottom = 0)
    {
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        sizeDelta = new(-left - right, -top - bottom);
        anchoredPosition = new(left * (1 - pivot.X) - right * pivot.X, bottom * (1 - pivot.Y) - top * pivot.Y);
        InvalidateShape();
    }

    /// <summary>Gives the rectangle another size. The edges that it is anchored to stay where they are.</summary>
    public void Resize(Vector2 to)
    {
        var growth = to - Size;
        if (MathF.Abs(growth.X) < 0.01f && MathF.Abs(growth.Y) < 0.01f) return;
        var isAnchored = new Vector2(AnchorMin.X == AnchorMax.X ? 1 : 0, AnchorMin.Y == AnchorMax.Y ? 1 : 0);
        AnchoredPosition += (Pivot - AnchorMin) * growth * isAnchored;
        SizeDelta += growth;
    }

    /// <summary>Whether a point in the element's own space lies within the rectangle.</summary>
    public bool Contains(Vector2 point) =>
        point.X >= Min.X && point.Y >= Min.Y && point.X < Max.X && point.Y < Max.Y;

    Vector2 ParentSize => obj.Parent?.Area?.Size ?? Vector2.Zero;

    internal void EnsureUpToDate()
    {
        if (isUpToDate) return;
        isUpToDate = true;
        var above = obj.Parent?.Area;
        var parentSize = above?.Size ?? Vector2.Zero;
        var parentPivot = above?.pivot ?? new(0.5f);
        var span = (anchorMax - anchorMin) * parentSize;
        var newSize = span + sizeDelta;
        obj.SetPositionFromArea((anchorMin - parentPivot) * parentSize + span * pivot + anchoredPosition + offset);
        if (newSize == size) return;
        size = newSize;
        Resized?.Invoke();
    }

    /// <summary>What depends on the parent's size has to be worked out again. An area is settled only if all above it are.</summary>
    internal void Invalidate()
    {
        if (!isUpToDate) return;
        isUpToDate = false;
        obj.InvalidateMatrix();
        foreach (var child in obj.Children) child.Area?.Invalidate();
    }

    /// <summary>Somebody placed the object itself: the anchored position follows.</summary>
    internal void SetFromObjectPosition(Vector3 local)
    {
        EnsureUpToDate();
        var at = obj.LocalPosition;
        anchoredPosition += new Vector2(local.X - at.X, local.Y - at.Y);
    }

    internal void CopyTo(Area other)
    {
        (other.anchorMin, other.anchorMax, other.pivot) = (anchorMin, anchorMax, pivot);
        (other.anchoredPosition, other.sizeDelta) = (anchoredPosition, sizeDelta);
    }

    void Move(ref Vector2 part, Vector2 to)
    {
        if (part == to) return;
        part = to;
        isUpToDate = false;
        obj.InvalidateMatrix();
    }

    void Reshape(ref Vector2 part, Vector2 to)
    {
        if (part == to) return;
        part = to;
        InvalidateShape();
    }

    void InvalidateShape()
    {
        Invalidate();
        isUpToDate = false;
        obj.InvalidateMatrix();
    }
}
