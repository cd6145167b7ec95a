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
    const int Fast = 0x180;

    /// <summary>Stands for letters that no file has. Otherwise whoever writes in such letters couldn't be seen.</summary>
    static readonly Rune box = new('□');

    readonly FontFile[] files;
    readonly Glyph?[] common = new Glyph[Fast];
    readonly Dictionary<int, Glyph> others = [];
    readonly Dictionary<(Glyph, Glyph), float> kerning = [];
    readonly FontFile measure;

    Font(string name, FontFile[] files)
    {
        (Name, this.files) = (name, files);
        // The file with the small letters sets the height of a line.
        measure = files.FirstOrDefault(file => file.Find(new Rune('x')) != 0) ?? files[0];
    }

    public string Name { get; }

    static string IResource<Font>.Folder => "Font";
    static Font? IResource<Font>.Load(string path) => Load(Resources.Files, path);

    /// <summary>From font files in the order in which a letter is looked for.</summary>
    public static Font From(string name, params IEnumerable<string> files)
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
        return From(path[folder.Length..], names.Select(name => content.Find(folder + name)).OfType<string>());
    }

    /// <summary>From the baseline to the top of a line.</summary>
    public float Ascent(float size) => measure.Ascent * size;

    /// <summary>From the baseline down to the bottom of a line.</summary>
    public float Descent(float size) => measure.Descent * size;

    public float LineHeight(float size) => (measure.Ascent + measure.Descent + measure.Gap) * size;

    /// <summary>How far the pen moves for a letter.</summary>
    public float Advance(Rune letter, float size) => Find(letter).Advance * size;

    /// <summary>What is added between two neighbours; mostly below 0 or 0.</summary>
    public float Kerning(Rune left, Rune right, float size) => Kerning(Find(left), Find(right)) * size;

    /// <summary>The width of a text on one line.</summary>
    public float Width(ReadOnlySpan<char> text, float size)
    {
        var width = 0f;
        Glyph? last = null;
        foreach (var letter in text.EnumerateRunes())
        {
            var glyph = Find(letter);
            width += glyph.Advance + (last == null ? 0 : Kerning(last, glyph));
            last = glyph;
        }
        return width * size;
    }

    /// <summary>Whether any of the files has the letter.</summary>
    public bool Has(Rune letter) => files.Any(file => file.Find(letter) != 0);

    internal Glyph Find(Rune letter)
    {
        if (letter.Value < Fast) return common[letter.Value] ??= Make(letter);
        if (others.TryGetValue(letter.Value, out var known)) return known;
        return others[letter.Value] = Make(letter);
    }

    internal float Kerning(Glyph left, Glyph right)
    {
        if (left.File != right.File) return 0;
        if (kerning.TryGetValue((left, right), out var known)) return known;
        return kerning[(left, right)] = left.File.Kerning(left.Number, right.Number);
    }

    Glyph Make(Rune letter)
    {
        foreach (var file in files)
        {
            var number = file.Find(letter);
            if (number != 0) return new(file, number, file.Advance(number));
        }
        var isSeen = Rune.IsLetterOrDigit(letter) || Rune.IsSymbol(letter) || Rune.IsPunctuation(letter);
        return isSeen && letter != box ? Find(box) : new(measure, 0, measure.Advance(0));
    }

    public override string ToString() => Name;
}
