using System.Numerics;
using Client;
using Engine;

namespace App;

/// <summary>Finds texts that stick out of the button, plate or window that they stand on, or out of the screen.</summary>
static class TextOverflowCheck
{
    /// <summary>Letters may lean a little over an edge.</summary>
    const float Tolerance = 2;

    public static IEnumerable<string> Run() =>
        from obj in Scenes.All()
        where obj.ActiveInTree && obj.FindInParents<Canvas>() is { Camera: null }
        let text = obj.Get<Text>()
        where text is { Enabled: true } && text.Content != "" && text.Colour.A > 0 && IsVisible(text)
        let excess = GetOverflow(text)
        where excess > Tolerance
        select $"{Path(obj)}: \"{text.Layout.PlainText}\" sticks out by {excess:0}";

    /// <summary>
    /// Panels that wait for their turn stand beside the screen, or are clear. What hangs over a thing leaves the screen with it.
    /// </summary>
    static bool IsVisible(Text text)
    {
        for (var obj = text.Obj; obj != null; obj = obj.Parent)
            if (obj.Get<Group>() is { Enabled: true, Opacity: < 0.1f } || obj.Get<AttachToObjUI>() != null) return false;
        var (low, high) = Place(text);
        return high.X > 0 && high.Y > 0 && low.X < Screen.Width && low.Y < Screen.Height;
    }

    static float GetOverflow(Text text)
    {
        var (low, high) = Place(text);
        var ground = text.Obj.Parent;
        while (ground != null && !IsBackground(ground)) ground = ground.Parent;
        // What can be scrolled may go on beyond its frame.
        if (ground?.Area is not { } area || ground.Get<Mask>() != null) return 0;
        // The ground may be turned round.
        var (one, other) = (ToScreen(ground, area.Min), ToScreen(ground, area.Max));
        var (min, max) = (Vector2.Min(one, other), Vector2.Max(one, other));
        var sideways = MathF.Max(min.X - low.X, high.X - max.X);
        var upwards = MathF.Max(min.Y - low.Y, high.Y - max.Y);
        return MathF.Max(sideways, upwards);
    }

    static bool IsBackground(SceneObject obj) =>
        obj.Get<Image>() is { Enabled: true, Colour.A: > 0.1f } || obj.Get<Canvas>() != null || obj.Get<Mask>() != null;

    /// <summary>Where the letters stand on the screen.</summary>
    static (Vector2 Low, Vector2 High) Place(Text text)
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
        // Lines are higher than their letters.
        var spare = size.Y / text.Layout.Lines.Count * 0.2f;
        return (ToScreen(text.Obj, new(x, y + spare)), ToScreen(text.Obj, new(x + size.X, y + size.Y - spare)));
    }

    static Vector2 ToScreen(SceneObject obj, Vector2 point) => Canvas.ToScreen(obj.ToWorld(new(point, 0)));

    static string Path(SceneObject obj) =>
        obj.Parent is { } parent && parent.Get<Canvas>() == null ? $"{Path(parent)}/{obj.Name}" : obj.Name;
}
