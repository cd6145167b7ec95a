using System.Numerics;
using Base;

namespace Engine;

public enum TextAlign { Left, Centre, Right }
public enum TextVerticalAlign { Top, Middle, Bottom }

/// <summary>
/// Shows a text. Tags in it change colour, size and weight: &lt;b&gt;, &lt;i&gt;, &lt;color=#RRGGBB&gt;, &lt;size=20&gt;.
/// </summary>
public class Text : Element, ISized
{
    static readonly TextLayout measuringLayout = new();
    readonly TextLayout layout = new();
    (string, Font?, float, float, Vector2, float, bool) layoutInputs;

    Colour? colour;
    string? styleName;
    TextStyle? style;

    // The last size that was asked for, and for what.
    (string, Font, float, float, float) measuredInputs;
    Vector2 measuredSize;

    public Text() => Target = false;

    public string Content = "";

    /// <summary>The name of the style that the text starts from; the fields below change it.</summary>
    [TextStyleName] public string Style = "text";

    public Font? Font;

    /// <summary>The size of the letters; 0 takes the style's.</summary>
    public float Size;

    /// <summary>The colour of the letters: the style's until another is set. Outlines fade with it.</summary>
    [Setting] public override Colour Colour { get => colour ?? ResolvedStyle.Colour; set => colour = value; }

    public float? Outline;
    public Colour? OutlineColour;
    public float LineSpacing;

    public TextAlign Align = TextAlign.Centre;
    public TextVerticalAlign Place = TextVerticalAlign.Middle;

    /// <summary>Whether lines end at the element's edge and go on below.</summary>
    public bool Wrap = true;

    /// <summary>Makes all lines about equally long, so that no word is left alone on the last.</summary>
    public bool Balance;

    /// <summary>Makes the letters smaller, at most to <see cref="ShrinkTo"/>, until the text fits its rectangle.</summary>
    public bool Shrink;

    /// <summary>The share of their size that the letters keep; what others write may still be longer, and lies behind a mask.</summary>
    public float ShrinkTo = 0.5f;

    /// <summary>Whether tags count.</summary>
    public bool Rich = true;

    public bool HasOutline => OutlineWidth > 0;

    float OutlineWidth => Outline ?? (ResolvedStyle.OutlineShare > 0 ? EffectiveSize * ResolvedStyle.OutlineShare : ResolvedStyle.Outline);

    TextStyle ResolvedStyle
    {
        get
        {
            if (style != null && styleName == Style) return style;
            styleName = Style;
            style = TextStyles.Find(Style);
            return style;
        }
    }

    Font? EffectiveFont => Font ?? ResolvedStyle.Font;

    /// <summary>How large the letters are, by the element's own size or its style's.</summary>
    public float EffectiveSize => Size > 0 ? Size : ResolvedStyle.Size;

    /// <summary>Where the letters stand in the present rectangle.</summary>
    public TextLayout Layout => Arrange();

    /// <summary>The size that the text needs: its lines as long as they are, or wrapped at the element's width.</summary>
    public Vector2 PreferredSize => Measure(Wrap && Obj?.Area is { Width: > 0 } area ? area.Width : float.PositiveInfinity);

    /// <summary>The size of the text when its lines wrap at a width.</summary>
    public Vector2 Measure(float width)
    {
        if (EffectiveFont is not { } font) return Vector2.Zero;
        var now = (MarkupText, font, EffectiveSize, width, Spacing);
        if (now == measuredInputs) return measuredSize;
        measuredInputs = now;
        var size = SizeOf(MarkupText, font, width);
        measuredSize = new(MathF.Ceiling(size.X), MathF.Ceiling(size.Y));
        return measuredSize;
    }

    /// <summary>The exact size that other letters would need in this element's style, in lines as long as they are.</summary>
    public Vector2 Measure(string content) => EffectiveFont is { } font ? SizeOf(content, font, float.PositiveInfinity) : Vector2.Zero;

    Vector2 SizeOf(string content, Font font, float width)
    {
        measuringLayout.Arrange(content, font, EffectiveSize, width, Spacing);
        return measuringLayout.Size;
    }

    string MarkupText => Rich ? Content ?? "" : RichText.Escape(Content ?? "");
    float Spacing => LineSpacing > 0 ? LineSpacing : ResolvedStyle.LineSpacing;

    TextLayout Arrange()
    {
        var area = Obj.Area!.Size;
        var written = MarkupText;
        var width = Wrap ? area.X : float.PositiveInfinity;
        var now = (written, EffectiveFont, EffectiveSize, width, Shrink ? area : default, Spacing, Balance);
        if (now == layoutInputs || EffectiveFont is not { } font) return layout;
        layoutInputs = now;
        layout.Arrange(written, font, EffectiveSize, width, Spacing);
        var share = 1f;
        while (Shrink && share > ShrinkTo && IsLarger(layout.Size, area))
        {
            share -= 0.05f;
            layout.Arrange(written, font, EffectiveSize * share, width, Spacing);
        }
        if (Balance && layout.Lines.Count > 1) BalanceLines(font, EffectiveSize * share, width);
        return layout;

        static bool IsLarger(Vector2 text, Vector2 area) => text.X > area.X + 0.5f || text.Y > area.Y + 0.5f;
    }

    /// <summary>Finds the least width that makes no more lines, and keeps Chinese phrases whole where that makes no more either.</summary>
    void BalanceLines(Font font, float size, float width)
    {
        var lines = layout.Lines.Count;
        var keepsPhrases = Fits(width, true);
        var (low, high) = (width / 2, width);
        while (high - low > 4)
        {
            var middle = (low + high) / 2;
            if (Fits(middle, keepsPhrases)) high = middle;
            else low = middle;
        }
        layout.Arrange(MarkupText, font, size, high, Spacing, keepsPhrases);

        bool Fits(float within, bool phrases)
        {
            layout.Arrange(MarkupText, font, size, within, Spacing, phrases);
            return layout.Lines.Count <= lines && (!phrases || layout.Size.X <= within);
        }
    }

    protected internal override void Paint(Painter painter)
    {
        if (string.IsNullOrEmpty(Content) || EffectiveFont is not { } font) return;
        var text = Arrange();
        var style = ResolvedStyle;
        // A text on something that can't be used is weak on purpose.
        var stroke = LooksDisabled ? 0 : OutlineWidth;
        var strokeColour = OutlineColour ?? style.OutlineColour;
        if (style.Rim > 0 && Outline == null)
        {
            PaintGlyphs(painter, font, text, style.RimColour, style.Rim / 2);
            PaintGlyphs(painter, font, text, strokeColour, 0, gaps: true);
        }
        if (stroke > 0) PaintGlyphs(painter, font, text, strokeColour, stroke / 2);
        if (style.Bevel > 0 && !LooksDisabled)
        {
            var face = Colour;
            var dark = new Colour(face.R * face.R * .88f, face.G * face.G * .88f, face.B * face.B * .88f);
            var light = Colour.Lerp(face, Colour.White.WithAlpha(face.A), .55f).WithAlpha(1);
            PaintGlyphs(painter, font, text, dark, 0, -style.Bevel);
            PaintGlyphs(painter, font, text, light, 0, style.Bevel);
        }
        PaintGlyphs(painter, font, text, null, 0);
    }

    float TopOf(TextLayout text) => Place switch
    {
        TextVerticalAlign.Top => Rect.Top,
        TextVerticalAlign.Middle => Rect.Centre.Y + text.Size.Y / 2,
        _ => Rect.Y + text.Size.Y,
    };

    float LeftOf(in TextLine line) => Align switch
    {
        TextAlign.Left => Rect.X,
        TextAlign.Centre => Rect.Centre.X - line.Width / 2,
        _ => Rect.Right - line.Width,
    };

    /// <summary>Where a caret stands before each letter and after the last: its foot, in the object's own space, and its height.</summary>
    public List<(Vector2 At, float Height)> CaretPositions()
    {
        var text = Arrange();
        var top = TopOf(text);
        var places = new List<(Vector2, float)>();
        foreach (var line in text.Lines)
        {
            var x = LeftOf(line);
            // A line that was broken within a word ends where the next one begins.
            if (places.Count > line.Start) places.RemoveAt(places.Count - 1);
            while (places.Count < line.Start) places.Add(places[^1]);
            for (var i = line.Start; i < line.Start + line.Length; i++)
            {
                places.Add((new(x, top - line.Top - line.Height), line.Height));
                x += text.Advance(i);
            }
            places.Add((new(x, top - line.Top - line.Height), line.Height));
        }
        return places;
    }

    /// <param name="lift">How much higher than the letters it is painted.</param>
    /// <param name="gaps">Paints what lies between the letters instead.</param>
    void PaintGlyphs(Painter painter, Font font, TextLayout text, Colour? outline, float grow, float lift = 0, bool gaps = false)
    {
        var face = LooksDisabled ? TextStyles.Find("faded").Colour.WithAlpha(Colour.A) : Colour;
        if (outline is { } stroke) outline = stroke.WithAlpha(stroke.A * face.A);
        var top = TopOf(text);
        foreach (var line in text.Lines)
        {
            var x = LeftOf(line);
            var end = line.Start + line.Length;
            for (var i = line.Start; i < end;)
            {
                var look = text.CharacterStyles[i];
                var at = new Vector2(x, top - line.Baseline + lift);
                var from = i;
                for (; i < end && text.CharacterStyles[i] == look; i++) x += text.Advance(i);
                var letters = text.PlainText.AsSpan(from, i - from);
                var colour = outline ?? look.Colour?.WithAlpha(face.A) ?? face;
                var bold = look.Bold ? look.Size / 50 : 0;
                if (gaps) painter.FillGlyphGaps(font, letters, look.Size, at, colour);
                else painter.DrawGlyphs(font, letters, look.Size, at, colour, grow + bold);
            }
        }
    }
}
