using System.Numerics;
using Engine;

namespace Client;

/// <summary>Places, sizes and measures interface elements. Texts and their colours: the other half of the class.</summary>
public static partial class UIUtils
{
    // ---- placing

    /// <summary>Copies a template onto the place of an element.</summary>
    /// <param name="resize">Gives the copy the parent's size.</param>
    public static SceneObject Instantiate(SceneObject template, SceneObject parent, bool resize = false) =>
        template.Copy(parent, copy => Place(copy, parent, resize));

    /// <summary>Puts an object onto the place of an element, turned as it is.</summary>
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

    /// <summary>Makes a button answer or not, and shows it.</summary>
    public static void EnableButton(Button button, bool enable)
    {
        button.Interactable = enable;
        button.Obj.Get<GrayUI>()?.SetGray(!enable);
    }

    /// <summary>Where an element has to stand to lie over a point of the world, as the main camera sees it.</summary>
    public static Vector3 WorldToUIPos(Vector3 world)
    {
        if (Camera.Main is { } camera)
        {
            var at = camera.ToScreen(world);
            return Canvas.ToWorld(new(at.X, at.Y));
        }
        Loop.Log.Error("null main camera");
        return Vector3.Zero;
    }

    /// <summary>How far from the middle of its row an element stands that leaves some room beside it.</summary>
    public static float GetAlignmentOffset(TextAlign alignment, float room) => ((int)alignment - 1) * room / 2;

    // ---- sizing

    /// <summary>Changes an element's size; one edge or corner stays where it is.</summary>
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

    /// <summary>Makes a frame as large as what it holds with its margins, and puts the content in its place.</summary>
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
    /// Makes a grid as high as its cells need at its present width, or with columns as wide as they need at its height. Hidden children
    /// keep their cells.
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
