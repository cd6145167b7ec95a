namespace Common;

/// <summary>
/// A map as it is drawn: lines with a space in them say what a sign means, the others are the rows of the grid, one
/// sign a cell. Signs that most maps share stand in "legend.txt"; a map may give them another meaning.
/// Comments begin with "//".
/// </summary>
public sealed class MapFile
{
    public const string Folder = Const.CONFIG_PATH + "Map/";
    const string LegendFile = Folder + "legend.txt";

    readonly List<ConfigProblem> problems = [];
    readonly Dictionary<char, MapTile> legend = [];
    readonly List<(string Signs, int Line)> rows = [];
    string outside = "";

    MapFile() { }

    /// <summary>The edge length of the square of cells that each sign stands for.</summary>
    public int Size { get; private set; } = 1;
    /// <summary>The signs in columns from the left and rows from the top, with the cells around the drawing.</summary>
    public MapTile[,] Tiles { get; private set; } = new MapTile[0, 0];

    public MapSurroundings Surroundings { get; } = new();

    /// <summary>All signs with a meaning.</summary>
    public IReadOnlyCollection<MapTile> Legend => legend.Values;

    /// <exception cref="ConfigException">The map is missing.</exception>
    public static string LoadText(string name) => LoadFile(Folder + name + ".txt");

    static string LoadFile(string file) => ResouceUtils.LoadText(file) ?? throw new ConfigException(file, 0, "The file is missing.");

    /// <summary>Whether a line of a map's file belongs to its grid.</summary>
    public static bool IsRow(string line) => line != "" && !line.Contains(' ') && !line.StartsWith("//", StringComparison.Ordinal);

    /// <param name="written">What the file would say; none for what it says.</param>
    /// <exception cref="ConfigException">The map is missing or has mistakes.</exception>
    public static MapFile Read(string name, string? written = null)
    {
        var text = new MapFile();
        text.ParseLines(LegendFile, LoadFile(LegendFile));
        if (text.rows.Count > 0) text.AddProblem(LegendFile, text.rows[0].Line, 1, "a line needs a sign, a space and its meaning");
        text.rows.Clear();
        text.ParseLines(Folder + name + ".txt", written ?? LoadText(name));
        text.BuildGrid(Folder + name + ".txt");
        return text.problems.Count == 0 ? text : throw new ConfigException(text.problems);
    }

    void ParseLines(string file, string content)
    {
        var number = 0;
        foreach (var line in content.Split('\n').Select(line => line.TrimEnd()))
        {
            number++;
            if (line == "" || line.StartsWith("//", StringComparison.Ordinal)) continue;
            if (!IsRow(line)) ParseDefinition(file, number, line);
            else rows.Add((line, number));
        }
    }

    void ParseDefinition(string file, int number, string line)
    {
        var words = line.Split(' ');
        var column = words[0].Length + 2;
        var sign = words[0].Length == 1 ? new MapTile { Sign = line[0] } : null;
        if (sign != null) legend[sign.Sign] = sign;
        foreach (var word in words.Skip(1))
        {
            try
            {
                if (sign == null) Set(words[0], word);
                else if (word != "") sign.Set(word.Split('=')[0], word[(word.IndexOf('=') + 1)..]);
            }
            catch (Exception e) when (e is FormatException or ArgumentException or OverflowException)
            {
                AddProblem(file, number, column, e.Message);
            }
            column += word.Length + 1;
        }
    }

    void Set(string setting, string value)
    {
        if (setting == "size")
        {
            var size = int.Parse(value);
            Size = size > 0 ? size : throw new FormatException("a sign stands for one cell or more");
        }
        else if (setting == "outside") outside = value;
        else if (!Surroundings.Set(setting, value)) throw new FormatException($"there is no setting \"{setting}\"");
    }

    void BuildGrid(string file)
    {
        if (rows.Count == 0) problems.Add(new ConfigProblem(file, 0, "The map has no rows."));
        if (problems.Count > 0) return;
        var width = rows[0].Signs.Length;
        var around = outside.Length;
        Tiles = new MapTile[width + 2 * around, rows.Count + 2 * around];
        for (var row = 0; row < Tiles.GetLength(1); row++)
        {
            var isAround = row < around || row >= around + rows.Count;
            var (signs, line) = isAround ? ("", 0) : rows[row - around];
            if (line > 0 && signs.Length != width)
            {
                AddProblem(file, line, Math.Min(signs.Length, width) + 1, $"the row has {signs.Length} signs, the first one {width}");
                continue;
            }
            for (var column = 0; column < Tiles.GetLength(0); column++)
            {
                var inside = column - around >= 0 && column - around < signs.Length;
                var sign = inside ? signs[column - around] : outside[0];
                if (legend.TryGetValue(sign, out var found)) Tiles[column, row] = found;
                else AddProblem(file, line, column - around + 1, $"the sign {sign} has no meaning");
            }
        }
    }

    void AddProblem(string file, int line, int column, string message) =>
        problems.Add(new ConfigProblem(file, line, $"column {column}: {message}"));
}
