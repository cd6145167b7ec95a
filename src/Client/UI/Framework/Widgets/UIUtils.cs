using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Helpers for the position and size of UI elements. UIUtils.Text.cs contains the helpers for texts and their colours.
/// </summary>
public static partial class UIUtils
{
    // ---- placing

    /// <summary>Copies a template as a child of an element, at the element's position.</summary>
    /// <param name="resize">Whether the copy gets the size of the parent.</param>
    public static SceneObject Instantiate(SceneObject template, SceneObject parent, bool resize = false) =>
        template.Copy(parent, copy => Place(copy, parent, resize));

    /// <summary>Makes an object a child of an element and moves it there. The object keeps its rotation in the world.</summary>
    public static SceneObject Attach(SceneObject go, SceneObject parent, bool resize = false)
    {
        go.SetParent(parent, keepWorld: true);
        var rotation = go.LocalRotation;
        Place(go, parent, resize);
        go.LocalRotation = rotation;
        return go;
    }

    static void Place(SceneObject go, SceneObject parent, bool resize)
    {
        if (resize) (go.Area!.Width, go.Area.Height) = (parent.Area!.Width, parent.Area.Height);
        (go.LocalPosition, go.LocalRotation, go.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
    }

    public static void DestroyChildren(SceneObject parent)
    {
        for (var i = parent.Children.Count - 1; i >= 0; i--) parent.Children[i].Destroy();
    }

    /// <summary>Enables a button, or disables it and turns it grey.</summary>
    public static void EnableButton(Button button, bool enable)
    {
        button.Interactable = enable;
        button.Obj.Get<GrayUI>()?.SetGray(!enable);
    }

    /// <summary>Returns the position at which an element appears over a point in the world, as seen by the main camera.</summary>
    public static Vector3 WorldToUIPos(Vector3 world)
    {
        if (Camera.Main is { } camera)
        {
            var screenPosition = camera.ToScreen(world);
            return Canvas.ToWorld(new(screenPosition.X, screenPosition.Y));
        }
        Loop.Log.Error("null main camera");
        return Vector3.Zero;
    }

    /// <summary>Returns how far an aligned element is from the middle of its row, given the free space in the row.</summary>
    public static float GetAlignmentOffset(TextAlign alignment, float freeSpace) => ((int)alignment - 1) * freeSpace / 2;

    // ---- sizing

    /// <summary>Resizes an element, while one edge or corner stays in place.</summary>
    public static void SetSize(Area element, float width, float height, UIAlignment alignment)
    {
        var half = (new Vector2(width, height) - element.Size) / 2;
        element.AnchoredPosition += half * alignment switch
        {
            UIAlignment.TopLeft => new(1, -1),
            UIAlignment.TopCenter => new(0, -1),
            UIAlignment.TopRight => new(-1, -1),
            UIAlignment.LeftCenter => new(1, 0),
            UIAlignment.RightCenter => new(-1, 0),
            UIAlignment.BottomLeft => new(1, 1),
            UIAlignment.BottomCenter => new(0, 1),
            UIAlignment.BottomRight => new(-1, 1),
            _ => Vector2.Zero,
        };
        (element.Width, element.Height) = (width, height);
    }

    /// <summary>Fits a frame to its content and the margins, and positions the content in it.</summary>
    public static void SetOutterSizeByInner(
        Area outer, Area inner, UIAlignment alignment, float left, float right, float top, float bottom, float minWidth, float minHeight)
    {
        SetSize(outer, MathF.Max(minWidth, inner.Width + left + right), MathF.Max(minHeight, inner.Height + top + bottom), alignment);
        inner.AnchoredPosition = (inner.Size - outer.Size) / 2 + new Vector2(left, bottom);
    }

    public static void SetOutterHeightByInner(
        Area outer, Area inner, UIAlignment alignment, float top, float bottom, float minWidth, float minHeight)
    {
        SetSize(outer, MathF.Max(minWidth, outer.Width), MathF.Max(minHeight, inner.Height + top + bottom), alignment);
        inner.AnchoredPosition = new(inner.AnchoredPosition.X, (inner.Height - outer.Height) / 2 + bottom);
    }

    public static void SetOutterWidthByInner(
        Area outer, Area inner, UIAlignment alignment, float left, float right, float minWidth, float minHeight)
    {
        SetSize(outer, MathF.Max(minWidth, inner.Width + left + right), MathF.Max(minHeight, outer.Height), alignment);
        inner.AnchoredPosition = new((inner.Width - outer.Width) / 2 + left, inner.AnchoredPosition.Y);
    }

    /// <summary>
    /// Fits the height of a grid to its cells, or its width if the grid fills columns first. Hidden children keep their cells.
    /// </summary>
    public static void UpdateGridSize(Grid? grid, UIAlignment alignment, float minWidth, float minHeight)
    {
        if (grid == null) return;
        var area = grid.Obj.Area!;
        var needed = grid.SizeFor(grid.Obj.Children.Count);
        var (width, height) = grid.ColumnsFirst ? (needed.X, area.Height) : (area.Width, needed.Y);
        SetSize(area, MathF.Max(minWidth, width), MathF.Max(minHeight, height), alignment);
    }
}
