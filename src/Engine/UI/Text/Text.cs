using System.Numerics;
using Base;

namespace Engine;

public enum TextAlign { Left, Centre, Right }
public enum TextVerticalAlign { Top, Middle, Bottom }

/// <summary>Shows text. Tags change its colour, size and style: &lt;b&gt;, &lt;i&gt;, &lt;color=#RRGGBB&gt;, &lt;size=20&gt;.</summary>
public class Text : Element, ISized
{
    static readonly TextLayout measuringLayout = new();
    readonly TextLayout layout = new();
    (string, Font?, float, float, Vector2, float, bool) layoutInputs;

    Colour? colour;
    string? styleName;
    TextStyle? style;

    // The last measured size, and the values that it was computed from.
    (string, Font, float, float, float) measuredInputs;
    Vector2 measuredSize;

    public Text() => Target = false;

    public string Content = "";

    /// <summary>Name of the style. The fields below override parts of it.</summary>
    [TextStyleName] public string Style = "text";

    public Font? Font;

    /// <summary>Font size; 0 for the size of the style.</summary>
    public float Size;

    /// <summary>Colour of the characters, by default the colour of the style. Its opacity also applies to outlines.</summary>
    [Setting] public override Colour Colour { get => colour ?? ResolvedStyle.Colour; set => colour = value; }

    public float? Outline;
    public Colour? OutlineColour;
    public float LineSpacing;

    public TextAlign Align = TextAlign.Centre;
    public TextVerticalAlign Place = TextVerticalAlign.Middle;

    /// <summary>Whether lines are wrapped at the element's edge.</summary>
    public bool Wrap = true;

    /// <summary>Whether all lines are made about equally long, so that no single word is left on the last one.</summary>
    public bool Balance;

    /// <summary>Whether the font size is reduced until the text fits its rectangle, but not below <see cref="ShrinkTo"/>.</summary>
    public bool Shrink;

    /// <summary>
    /// Limit for shrinking, as a fraction of the font size. Text written by players may still be too long and need a mask.
    /// </summary>
    public float ShrinkTo = 0.5f;

    /// <summary>Whether tags are interpreted.</summary>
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

    /// <summary>The element's font size, or the size of its style.</summary>
    public float EffectiveSize => Size > 0 ? Size : ResolvedStyle.Size;

    /// <summary>Positions of the characters in the current rectangle.</summary>
    public TextLayout Layout => Arrange();

    /// <summary>The size that the text needs. With <see cref="Wrap"/>, lines are wrapped at the element's current width.</summary>
    public Vector2 PreferredSize => Measure(Wrap && Obj?.Area is { Width: > 0 } area ? area.Width : float.PositiveInfinity);

    /// <summary>Returns the size of the text if its lines are wrapped at a width.</summary>
    public Vector2 Measure(float width)
    {
        if (EffectiveFont is not { } font) return Vector2.Zero;
        var inputs = (MarkupText, font, EffectiveSize, width, Spacing);
        if (inputs == measuredInputs) return measuredSize;
        measuredInputs = inputs;
        var size = MeasureContent(MarkupText, font, width);
        measuredSize = new(MathF.Ceiling(size.X), MathF.Ceiling(size.Y));
        return measuredSize;
    }

    /// <summary>Returns the exact size that another string would need in this element's style without wrapping.</summary>
    public Vector2 Measure(string content) =>
        EffectiveFont is { } font ? MeasureContent(content, font, float.PositiveInfinity) : Vector2.Zero;

    Vector2 MeasureContent(string content, Font font, float width)
    {
        measuringLayout.Arrange(content, font, EffectiveSize, width, Spacing);
        return measuringLayout.Size;
    }

    string MarkupText => Rich ? Content ?? "" : RichText.Escape(Content ?? "");
    float Spacing => LineSpacing > 0 ? LineSpacing : ResolvedStyle.LineSpacing;

    TextLayout Arrange()
    {
        var area = Obj.Area!.Size;
        var content = MarkupText;
        var width = Wrap ? area.X : float.PositiveInfinity;
        var inputs = (content, EffectiveFont, EffectiveSize, width, Shrink ? area : default, Spacing, Balance);
        if (inputs == layoutInputs || EffectiveFont is not { } font) return layout;
        layoutInputs = inputs;
        layout.Arrange(content, font, EffectiveSize, width, Spacing);
        var scale = 1f;
        while (Shrink && scale > ShrinkTo && IsLarger(layout.Size, area))
        {
            scale -= 0.05f;
            layout.Arrange(content, font, EffectiveSize * scale, width, Spacing);
        }
        if (Balance && layout.Lines.Count > 1) BalanceLines(font, EffectiveSize * scale, width);
        return layout;

        static bool IsLarger(Vector2 text, Vector2 area) => text.X > area.X + 0.5f || text.Y > area.Y + 0.5f;
    }

    /// <summary>
    /// Makes lines as narrow as possible without adding one. Chinese phrases are kept whole if that doesn't add a line, either.
    /// </summary>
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
        // Text on a disabled control has no outline, so that it looks faint.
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

    float GetTop(TextLayout text) => Place switch
    {
        TextVerticalAlign.Top => Rect.Top,
        TextVerticalAlign.Middle => Rect.Centre.Y + text.Size.Y / 2,
        _ => Rect.Y + text.Size.Y,
    };

    float GetLeft(in TextLine line) => Align switch
    {
        TextAlign.Left => Rect.X,
        TextAlign.Centre => Rect.Centre.X - line.Width / 2,
        _ => Rect.Right - line.Width,
    };

    /// <summary>
    /// Returns the caret's position before each character and after the last: its lower end in the object's local space, and its height.
    /// </summary>
    public List<(Vector2 At, float Height)> CaretPositions()
    {
        var text = Arrange();
        var top = GetTop(text);
        var positions = new List<(Vector2, float)>();
        foreach (var line in text.Lines)
        {
            var x = GetLeft(line);
            // The end of a line that was broken within a word has the same index as the start of the next line, which replaces it.
            if (positions.Count > line.Start) positions.RemoveAt(positions.Count - 1);
            while (positions.Count < line.Start) positions.Add(positions[^1]);
            for (var i = line.Start; i < line.Start + line.Length; i++)
            {
                positions.Add((new(x, top - line.Top - line.Height), line.Height));
                x += text.GetAdvance(i);
            }
            positions.Add((new(x, top - line.Top - line.Height), line.Height));
        }
        return positions;
    }

    /// <param name="lift">Distance by which the glyphs are painted higher.</param>
    /// <param name="gaps">Whether to paint the gaps between the glyphs instead.</param>
    void PaintGlyphs(Painter painter, Font font, TextLayout text, Colour? outline, float grow, float lift = 0, bool gaps = false)
    {
        var face = LooksDisabled ? TextStyles.Find("faded").Colour.WithAlpha(Colour.A) : Colour;
        if (outline is { } stroke) outline = stroke.WithAlpha(stroke.A * face.A);
        var top = GetTop(text);
        foreach (var line in text.Lines)
        {
            var x = GetLeft(line);
            var end = line.Start + line.Length;
            for (var i = line.Start; i < end;)
            {
                var characterStyle = text.CharacterStyles[i];
                var at = new Vector2(x, top - line.Baseline + lift);
                var from = i;
                for (; i < end && text.CharacterStyles[i] == characterStyle; i++) x += text.GetAdvance(i);
                var run = text.PlainText.AsSpan(from, i - from);
                var colour = outline ?? characterStyle.Colour?.WithAlpha(face.A) ?? face;
                var bold = characterStyle.Bold ? characterStyle.Size / 50 : 0;
                if (gaps) painter.FillGlyphGaps(font, run, characterStyle.Size, at, colour);
                else painter.DrawGlyphs(font, run, characterStyle.Size, at, colour, grow + bold);
            }
        }
    }
}
