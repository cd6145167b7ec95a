using System.Text;
using Base;

namespace Engine;

/// <summary>
/// A font made up of several files. Each character comes from the first file that has it. Measurements are in the units of
/// the given text size, and work without a window.
/// </summary>
public sealed class Font : IResource<Font>
{
    /// <summary>The number of characters that are cached in an array instead of a dictionary. They include the Latin letters.</summary>
    const int CommonGlyphCount = 0x180;

    /// <summary>Shown instead of characters that no file has, which would otherwise be invisible.</summary>
    static readonly Rune replacementRune = new('□');

    readonly FontFile[] files;
    readonly Glyph?[] commonGlyphs = new Glyph[CommonGlyphCount];
    readonly Dictionary<int, Glyph> otherGlyphs = [];
    readonly Dictionary<(Glyph, Glyph), float> kerning = [];
    readonly FontFile metricsFile;

    Font(string name, FontFile[] files)
    {
        (Name, this.files) = (name, files);
        // The file with the lowercase letters determines the line height.
        metricsFile = files.FirstOrDefault(file => file.FindGlyph(new Rune('x')) != 0) ?? files[0];
    }

    public string Name { get; }

    static string IResource<Font>.Folder => "Font";
    static Font? IResource<Font>.Load(string path) => Load(Resources.Files, path);

    /// <summary>Creates a font from files, in the order in which they are searched for a character.</summary>
    public static Font FromFiles(string name, params IEnumerable<string> files)
    {
        var read = files.Select(file => new FontFile(file)).ToArray();
        return read.Length > 0 ? new(name, read) : throw new InvalidDataException($"The font {name} lists no files that exist.");
    }

    /// <summary>
    /// Reads a font from the content: a text file that lists the font files beside it, one per line, in the order in which they are
    /// searched. Missing files are skipped, but at least one must exist.
    /// </summary>
    public static Font Load(ContentFiles content, string path)
    {
        var folder = path[..(path.LastIndexOf('/') + 1)];
        var list = content.ReadText(path) ?? throw new FileNotFoundException($"There is no font {path}.");
        var names = list.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return FromFiles(path[folder.Length..], names.Select(name => content.Find(folder + name)).OfType<string>());
    }

    /// <summary>The distance from the baseline to the top of a line.</summary>
    public float Ascent(float size) => metricsFile.Ascent * size;

    /// <summary>The distance from the baseline to the bottom of a line.</summary>
    public float Descent(float size) => metricsFile.Descent * size;

    public float LineHeight(float size) => (metricsFile.Ascent + metricsFile.Descent + metricsFile.Gap) * size;

    /// <summary>The distance from the start of a character to the start of the next.</summary>
    public float Advance(Rune rune, float size) => GetGlyph(rune).Advance * size;

    /// <summary>The distance that is added between two neighbouring characters; usually 0 or negative.</summary>
    public float Kerning(Rune left, Rune right, float size) => Kerning(GetGlyph(left), GetGlyph(right)) * size;

    /// <summary>The width of a string on one line.</summary>
    public float Width(ReadOnlySpan<char> text, float size)
    {
        var width = 0f;
        Glyph? last = null;
        foreach (var rune in text.EnumerateRunes())
        {
            var glyph = GetGlyph(rune);
            width += glyph.Advance + (last == null ? 0 : Kerning(last, glyph));
            last = glyph;
        }
        return width * size;
    }

    /// <summary>Whether any of the files has the character.</summary>
    public bool Has(Rune rune) => files.Any(file => file.FindGlyph(rune) != 0);

    internal Glyph GetGlyph(Rune rune)
    {
        if (rune.Value < CommonGlyphCount) return commonGlyphs[rune.Value] ??= CreateGlyph(rune);
        if (otherGlyphs.TryGetValue(rune.Value, out var known)) return known;
        return otherGlyphs[rune.Value] = CreateGlyph(rune);
    }

    internal float Kerning(Glyph left, Glyph right)
    {
        if (left.File != right.File) return 0;
        if (kerning.TryGetValue((left, right), out var known)) return known;
        return kerning[(left, right)] = left.File.Kerning(left.Index, right.Index);
    }

    Glyph CreateGlyph(Rune rune)
    {
        foreach (var file in files)
        {
            var index = file.FindGlyph(rune);
            if (index != 0) return new(file, index, file.Advance(index));
        }
        var isVisible = Rune.IsLetterOrDigit(rune) || Rune.IsSymbol(rune) || Rune.IsPunctuation(rune);
        return isVisible && rune != replacementRune ? GetGlyph(replacementRune) : new(metricsFile, 0, metricsFile.Advance(0));
    }

    public override string ToString() => Name;
}
