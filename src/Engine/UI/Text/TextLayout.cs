using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>A line of text after layout.</summary>
/// <param name="Start">Index of the first character, not counting tags.</param>
/// <param name="Baseline">Distance from the top of the text.</param>
public readonly record struct TextLine(int Start, int Length, float Width, float Top, float Height, float Baseline);

/// <summary>Computes the position of each character in a string. Works without a window.</summary>
public sealed class TextLayout
{
    readonly List<CharacterStyle> characterStyles = [];
    readonly List<TextLine> lines = [];
    float[] advances = [];
    bool keepsPhrases;

    /// <summary>The text without tags.</summary>
    public string PlainText { get; private set; } = "";
    public IReadOnlyList<TextLine> Lines => lines;
    public Vector2 Size { get; private set; }

    internal List<CharacterStyle> CharacterStyles => characterStyles;

    /// <summary>Returns the horizontal distance from a character to the next.</summary>
    public float GetAdvance(int index) => advances[index];

    /// <param name="width">The width at which lines are wrapped; infinite for no wrapping.</param>
    /// <param name="keepsPhrases">Whether Chinese lines are wrapped only after punctuation, however long they become.</param>
    public void Arrange(string text, Font font, float size, float width, float lineSpacing, bool keepsPhrases = false)
    {
        this.keepsPhrases = keepsPhrases;
        PlainText = RichText.Parse(text, size, characterStyles);
        Measure(font);
        lines.Clear();
        float top = 0, widest = 0;
        var start = 0;
        do
        {
            var (end, next) = Break(start, width);
            var lineWidth = 0f;
            for (var i = start; i < end; i++) lineWidth += advances[i];
            var largest = GetLargestSize(start, end) ?? size;
            var height = font.LineHeight(largest) * lineSpacing;
            // Half of the extra or missing height goes above the characters and half below.
            var baseline = top + (height - font.Ascent(largest) - font.Descent(largest)) / 2 + font.Ascent(largest);
            lines.Add(new(start, end - start, lineWidth, top, height, baseline));
            top += height;
            widest = MathF.Max(widest, lineWidth);
            start = next;
        }
        while (IsLineAt(start));
        Size = new(widest, top);
    }

    /// <summary>Whether another line starts at an index. A line break at the end of the text is followed by an empty line.</summary>
    bool IsLineAt(int start)
    {
        if (start != PlainText.Length) return start < PlainText.Length;
        return PlainText.EndsWith('\n') && lines[^1].Start < start;
    }

    /// <summary>Returns the largest font size in a line. For an empty line, this is the size of the character at its start.</summary>
    float? GetLargestSize(int start, int end)
    {
        float? largest = null;
        for (var i = start; i < Math.Max(end, Math.Min(start + 1, characterStyles.Count)); i++)
            largest = MathF.Max(largest ?? 0, characterStyles[i].Size);
        return largest;
    }

    void Measure(Font font)
    {
        if (advances.Length < PlainText.Length) advances = new float[PlainText.Length];
        Rune? last = null;
        for (var i = 0; i < PlainText.Length; i++)
        {
            if (!Rune.TryGetRuneAt(PlainText, i, out var rune)) rune = Rune.ReplacementChar;
            var size = characterStyles[i].Size;
            var bold = characterStyles[i].Bold ? size / 50 : 0;
            advances[i] = rune.Value == '\n' ? 0 : font.Advance(rune, size) + bold;
            // Kerning is added to the first character of a pair.
            if (last is { } left && left.Value != '\n') advances[i - 1] += font.Kerning(left, rune, size);
            last = rune;
            if (rune.Utf16SequenceLength == 1) continue;
            i++;
            advances[i] = 0;
        }
    }

    /// <summary>Returns the end of the line that starts at an index, and the start of the next line.</summary>
    (int End, int Next) Break(int start, float width)
    {
        var usedWidth = 0f;
        var lastBreak = -1;
        for (var i = start; i < PlainText.Length; i++)
        {
            if (PlainText[i] == '\n') return (i, i + 1);
            if (i > start && CanBreakBefore(i)) lastBreak = i;
            usedWidth += advances[i];
            // A word that is longer than the line is broken, but not within a surrogate pair.
            if (usedWidth <= width + 0.01f || PlainText[i] == ' ' || i == start || char.IsLowSurrogate(PlainText[i])) continue;
            if (lastBreak < 0 && keepsPhrases) continue;
            if (lastBreak < 0) lastBreak = i;
            var end = lastBreak;
            while (end > start && PlainText[end - 1] == ' ') end--;
            return (end, lastBreak);
        }
        return (PlainText.Length, PlainText.Length + 1);
    }

    bool CanBreakBefore(int i)
    {
        if (PlainText[i] == ' ' || char.IsLowSurrogate(PlainText[i])) return false;
        if (PlainText[i - 1] == ' ' || PlainText[i - 1] == '-') return true;
        const string neverFirst = "，。！？、：；）》】」』”’…～,.!?:;)%", neverLast = "（《【「『“‘(";
        if (neverFirst.Contains(PlainText[i]) || neverLast.Contains(PlainText[i - 1])) return false;
        if (keepsPhrases) return "，。！？、：；…".Contains(PlainText[i - 1]);
        return IsWide(PlainText[i]) || IsWide(PlainText[i - 1]);
    }

    /// <summary>Whether a line can be wrapped before and after a character, as is the case for Chinese.</summary>
    static bool IsWide(char c) => c is >= '\u2E80' and <= '\uFFEF' or (>= '\uD840' and <= '\uD87F');
}
