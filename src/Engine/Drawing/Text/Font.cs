using System.Text;
using Base;

namespace Engine;

/// <summary>
/// Letters from several files: each letter comes from the first file that has it. Measures are in the units of the size given
/// and need no window.
/// </summary>
public sealed class Font : IResource<Font>
{
    /// <summary>Latin letters, which come before this one, are found without a look-up.</summary>
    const int CommonGlyphCount = 0x180;

    /// <summary>Stands for letters that no file has. Otherwise whoever writes in such letters couldn't be seen.</summary>
    static readonly Rune replacementRune = new('□');

    readonly FontFile[] files;
    readonly Glyph?[] commonGlyphs = new Glyph[CommonGlyphCount];
    readonly Dictionary<int, Glyph> otherGlyphs = [];
    readonly Dictionary<(Glyph, Glyph), float> kerning = [];
    readonly FontFile metricsFile;

    Font(string name, FontFile[] files)
    {
        (Name, this.files) = (name, files);
        // The file with the small letters sets the height of a line.
        metricsFile = files.FirstOrDefault(file => file.FindGlyph(new Rune('x')) != 0) ?? files[0];
    }

    public string Name { get; }

    static string IResource<Font>.Folder => "Font";
    static Font? IResource<Font>.Load(string path) => Load(Resources.Files, path);

    /// <summary>From font files in the order in which a letter is looked for.</summary>
    public static Font FromFiles(string name, params IEnumerable<string> files)
    {
        var read = files.Select(file => new FontFile(file)).ToArray();
        return read.Length > 0 ? new(name, read) : throw new InvalidDataException($"The font {name} names no files.");
    }

    /// <summary>
    /// Reads a font of the content: a text file that names the font files beside it, one a line, in the order of look-up.
    /// Files that are not there are passed over; none at all is an error.
    /// </summary>
    public static Font Load(ContentFiles content, string path)
    {
        var folder = path[..(path.LastIndexOf('/') + 1)];
        var list = content.ReadText(path) ?? throw new FileNotFoundException($"There is no font {path}.");
        var names = list.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return FromFiles(path[folder.Length..], names.Select(name => content.Find(folder + name)).OfType<string>());
    }

    /// <summary>From the baseline to the top of a line.</summary>
    public float Ascent(float size) => metricsFile.Ascent * size;

    /// <summary>From the baseline down to the bottom of a line.</summary>
    public float Descent(float size) => metricsFile.Descent * size;

    public float LineHeight(float size) => (metricsFile.Ascent + metricsFile.Descent + metricsFile.Gap) * size;

    /// <summary>How far the pen moves for a letter.</summary>
    public float Advance(Rune letter, float size) => GetGlyph(letter).Advance * size;

    /// <summary>What is added between two neighbours; mostly below 0 or 0.</summary>
    public float Kerning(Rune left, Rune right, float size) => Kerning(GetGlyph(left), GetGlyph(right)) * size;

    /// <summary>The width of a text on one line.</summary>
    public float Width(ReadOnlySpan<char> text, float size)
    {
        var width = 0f;
        Glyph? last = null;
        foreach (var letter in text.EnumerateRunes())
        {
            var glyph = GetGlyph(letter);
            width += glyph.Advance + (last == null ? 0 : Kerning(last, glyph));
            last = glyph;
        }
        return width * size;
    }

    /// <summary>Whether any of the files has the letter.</summary>
    public bool Has(Rune letter) => files.Any(file => file.FindGlyph(letter) != 0);

    internal Glyph GetGlyph(Rune letter)
    {
        if (letter.Value < CommonGlyphCount) return commonGlyphs[letter.Value] ??= CreateGlyph(letter);
        if (otherGlyphs.TryGetValue(letter.Value, out var known)) return known;
        return otherGlyphs[letter.Value] = CreateGlyph(letter);
    }

    internal float Kerning(Glyph left, Glyph right)
    {
        if (left.File != right.File) return 0;
        if (kerning.TryGetValue((left, right), out var known)) return known;
        return kerning[(left, right)] = left.File.Kerning(left.Index, right.Index);
    }

    Glyph CreateGlyph(Rune letter)
    {
        foreach (var file in files)
        {
            var number = file.FindGlyph(letter);
            if (number != 0) return new(file, number, file.Advance(number));
        }
        var isSeen = Rune.IsLetterOrDigit(letter) || Rune.IsSymbol(letter) || Rune.IsPunctuation(letter);
        return isSeen && letter != replacementRune ? GetGlyph(replacementRune) : new(metricsFile, 0, metricsFile.Advance(0));
    }

    public override string ToString() => Name;
}
