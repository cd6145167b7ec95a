using System.Numerics;
using Client;
using Engine;

namespace App;

/// <summary>Finds labels that extend beyond the button, plate or window behind them, or beyond the screen.</summary>
static class TextOverflowCheck
{
    /// <summary>Glyphs may extend slightly beyond an edge.</summary>
    const float Tolerance = 2;

    public static IEnumerable<string> Run() =>
        from obj in Scenes.All()
        where obj.ActiveInTree && obj.FindInParents<Canvas>() is { Camera: null }
        let text = obj.Get<Text>()
        where text is { Enabled: true } && text.Content != "" && text.Colour.A > 0 && IsVisible(text)
        let excess = GetOverflow(text)
        where excess > Tolerance
        select $"{Path(obj)}: \"{text.Layout.PlainText}\" overflows by {excess:0} units";

    /// <summary>
    /// Whether a label is visible and has to fit. Panels that aren't shown yet are outside the screen or transparent. Labels that are
    /// attached to an object leave the screen together with it, so they are ignored.
    /// </summary>
    static bool IsVisible(Text text)
    {
        for (var obj = text.Obj; obj != null; obj = obj.Parent)
            if (obj.Get<Group>() is { Enabled: true, Opacity: < 0.1f } || obj.Get<AttachToObjUI>() != null) return false;
        var (low, high) = GetTextBounds(text);
        return high.X > 0 && high.Y > 0 && low.X < Screen.Width && low.Y < Screen.Height;
    }

    static float GetOverflow(Text text)
    {
        var (low, high) = GetTextBounds(text);
        var background = text.Obj.Parent;
        while (background != null && !IsBackground(background)) background = background.Parent;
        // Scrollable content may extend beyond its frame.
        if (background?.Area is not { } area || background.Get<Mask>() != null) return 0;
        // The background may be rotated, which can swap its corners.
        var (corner, opposite) = (ToScreen(background, area.Min), ToScreen(background, area.Max));
        var (min, max) = (Vector2.Min(corner, opposite), Vector2.Max(corner, opposite));
        var horizontal = MathF.Max(min.X - low.X, high.X - max.X);
        var vertical = MathF.Max(min.Y - low.Y, high.Y - max.Y);
        return MathF.Max(horizontal, vertical);
    }

    static bool IsBackground(SceneObject obj) =>
        obj.Get<Image>() is { Enabled: true, Colour.A: > 0.1f } || obj.Get<Canvas>() != null || obj.Get<Mask>() != null;

    /// <summary>Returns the area of the screen that a label's glyphs cover.</summary>
    static (Vector2 Low, Vector2 High) GetTextBounds(Text text)
    {
        var rect = text.Obj.Area!.Rect;
        var size = text.Layout.Size;
        var x = text.Align switch
        {
            TextAlign.Left => rect.X,
            TextAlign.Right => rect.Right - size.X,
            _ => rect.Centre.X - size.X / 2,
        };
        var y = text.Place switch
        {
            TextVerticalAlign.Bottom => rect.Y,
            TextVerticalAlign.Top => rect.Top - size.Y,
            _ => rect.Centre.Y - size.Y / 2,
        };
        // Lines are taller than their glyphs, so leave out the space above the first line and below the last one.
        var padding = size.Y / text.Layout.Lines.Count * 0.2f;
        return (ToScreen(text.Obj, new(x, y + padding)), ToScreen(text.Obj, new(x + size.X, y + size.Y - padding)));
    }

    static Vector2 ToScreen(SceneObject obj, Vector2 point) => Canvas.ToScreen(obj.ToWorld(new(point, 0)));

    static string Path(SceneObject obj) =>
        obj.Parent is { } parent && parent.Get<Canvas>() == null ? $"{Path(parent)}/{obj.Name}" : obj.Name;
}
