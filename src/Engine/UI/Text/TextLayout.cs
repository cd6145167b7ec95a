using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>A line of a laid-out text.</summary>
/// <param name="Start">The first letter, counted without tags.</param>
/// <param name="Baseline">Below the top of the text.</param>
public readonly record struct TextLine(int Start, int Length, float Width, float Top, float Height, float Baseline);

/// <summary>Where the letters of a text stand. It needs no window.</summary>
public sealed class TextLayout
{
    readonly List<CharacterStyle> characterStyles = [];
    readonly List<TextLine> lines = [];
    float[] advances = [];
    bool keepsPhrases;

    /// <summary>The letters without tags.</summary>
    public string PlainText { get; private set; } = "";
    public IReadOnlyList<TextLine> Lines => lines;
    public Vector2 Size { get; private set; }

    internal List<CharacterStyle> CharacterStyles => characterStyles;

    /// <summary>How far the pen moves for a letter.</summary>
    public float Advance(int letter) => advances[letter];

    /// <param name="width">Where lines wrap; infinite for one that never does.</param>
    /// <param name="keepsPhrases">Chinese lines end only behind a mark, however long they become.</param>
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
            var largest = LargestLetter(start, end) ?? size;
            var height = font.LineHeight(largest) * lineSpacing;
            // What is left over or missing lies half above and half below the letters.
            var baseline = top + (height - font.Ascent(largest) - font.Descent(largest)) / 2 + font.Ascent(largest);
            lines.Add(new(start, end - start, lineWidth, top, height, baseline));
            top += height;
            widest = MathF.Max(widest, lineWidth);
            start = next;
        }
        while (IsLineAt(start));
        Size = new(widest, top);
    }

    /// <summary>Whether the text goes on at a place. Behind a last break there is an empty line.</summary>
    bool IsLineAt(int start)
    {
        if (start != PlainText.Length) return start < PlainText.Length;
        return PlainText.EndsWith('\n') && lines[^1].Start < start;
    }

    /// <summary>The size of the largest letter in a line. An empty line is as high as the letter that it stands before.</summary>
    float? LargestLetter(int start, int end)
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
            // The gap between two letters counts with the first of them.
            if (last is { } left && left.Value != '\n') advances[i - 1] += font.Kerning(left, rune, size);
            last = rune;
            if (rune.Utf16SequenceLength == 1) continue;
            i++;
            advances[i] = 0;
        }
    }

    /// <summary>Finds the end of the line that begins at a letter, and where the next one begins.</summary>
    (int End, int Next) Break(int start, float width)
    {
        var used = 0f;
        var chance = -1;
        for (var i = start; i < PlainText.Length; i++)
        {
            if (PlainText[i] == '\n') return (i, i + 1);
            if (i > start && CanBreakBefore(i)) chance = i;
            used += advances[i];
            // A word that is longer than the line is broken, but no letter.
            if (used <= width + 0.01f || PlainText[i] == ' ' || i == start || char.IsLowSurrogate(PlainText[i])) continue;
            if (chance < 0 && keepsPhrases) continue;
            if (chance < 0) chance = i;
            var end = chance;
            while (end > start && PlainText[end - 1] == ' ') end--;
            return (end, chance);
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

    /// <summary>Signs that stand for themselves, as the Chinese ones: a line can end after any of them.</summary>
    static bool IsWide(char c) => c is >= '\u2E80' and <= '\uFFEF' or (>= '\uD840' and <= '\uD87F');
}
