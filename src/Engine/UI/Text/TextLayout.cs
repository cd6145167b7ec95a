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
    readonly List<LetterLook> looks = [];
    readonly List<TextLine> lines = [];
    float[] advances = [];

    /// <summary>The letters without tags.</summary>
    public string Plain { get; private set; } = "";
    public IReadOnlyList<TextLine> Lines => lines;
    public Vector2 Size { get; private set; }

    internal List<LetterLook> Looks => looks;

    /// <summary>How far the pen moves for a letter.</summary>
    public float Advance(int letter) => advances[letter];

    /// <param name="width">Where lines wrap; infinite for one that never does.</param>
    public void Arrange(string text, Font font, float size, float width, float lineSpacing)
    {
        Plain = RichText.Parse(text, size, looks);
        Measure(font);
        lines.Clear();
        var (start, top, widest) = (0, 0f, 0f);
        do
        {
            var (end, next) = Break(start, width);
            var (lineWidth, largest) = (0f, looks.Count > 0 ? 0 : size);
            for (var i = start; i < end; i++) lineWidth += advances[i];
            for (var i = start; i < Math.Max(end, Math.Min(start + 1, looks.Count)); i++) largest = MathF.Max(largest, looks[i].Size);
            if (largest == 0) largest = size;
            var height = font.LineHeight(largest) * lineSpacing;
            // What is left over or missing lies half above and half below the letters.
            var baseline = top + (height - font.Ascent(largest) - font.Descent(largest)) / 2 + font.Ascent(largest);
            lines.Add(new(start, end - start, lineWidth, top, height, baseline));
            top += height;
            widest = MathF.Max(widest, lineWidth);
            start = next;
        }
        while (start < Plain.Length || start == Plain.Length && Plain.EndsWith('\n') && lines[^1].Start < start);
        Size = new(widest, top);
    }

    void Measure(Font font)
    {
        if (advances.Length < Plain.Length) advances = new float[Plain.Length];
        Rune? last = null;
        for (var i = 0; i < Plain.Length; i++)
        {
            if (!Rune.TryGetRuneAt(Plain, i, out var rune)) rune = Rune.ReplacementChar;
            advances[i] = rune.Value == '\n' ? 0 : font.Advance(rune, looks[i].Size) + (looks[i].Bold ? looks[i].Size / 50 : 0);
            // The gap between two letters counts with the first of them.
            if (i > 0 && last is { } left && left.Value != '\n') advances[i - 1] += font.Kerning(left, rune, looks[i].Size);
            last = rune;
            if (rune.Utf16SequenceLength == 2) advances[++i] = 0;
        }
    }

    /// <summary>Finds the end of the line that begins at a letter, and where the next one begins.</summary>
    (int End, int Next) Break(int start, float width)
    {
        var (used, chance) = (0f, -1);
        for (var i = start; i < Plain.Length; i++)
        {
            if (Plain[i] == '\n') return (i, i + 1);
            if (i > start && CanBreakBefore(i)) chance = i;
            used += advances[i];
            if (used <= width + 0.01f || Plain[i] == ' ' || i == start) continue;
            var next = chance > start ? chance : char.IsLowSurrogate(Plain[i]) ? i - 1 : i;
            var end = next;
            while (end > start && Plain[end - 1] == ' ') end--;
            return (end, next);
        }
        return (Plain.Length, Plain.Length + 1);
    }

    bool CanBreakBefore(int i)
    {
        if (Plain[i] == ' ' || char.IsLowSurrogate(Plain[i])) return false;
        if (Plain[i - 1] == ' ' || Plain[i - 1] == '-') return true;
        return (IsWide(Plain[i]) || IsWide(Plain[i - 1])) && !"，。！？、：；）》”’…,.!?:;)%".Contains(Plain[i]) && !"（《“‘(".Contains(Plain[i - 1]);
    }

    /// <summary>Signs that stand for themselves, as the Chinese ones: a line can end after any of them.</summary>
    static bool IsWide(char c) => c is >= '\u2E80' and <= '\uFFEF' or (>= '\uD840' and <= '\uD87F');
}
