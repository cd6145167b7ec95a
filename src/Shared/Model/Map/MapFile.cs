namespace Common;

/// <summary>
/// A drawn map. Lines that contain a space define a symbol or a setting. All other lines are the rows of the grid, in which each symbol
/// represents a square of cells. "legend.txt" defines the symbols that most maps share; a map can redefine them. Comments start with "//".
/// </summary>
public sealed class MapFile
{
    public const string Folder = Const.CONFIG_PATH + "Map/";
    const string LegendFile = Folder + "legend.txt";

    readonly List<ConfigProblem> problems = [];
    readonly Dictionary<char, MapTile> legend = [];
    readonly List<(string Symbols, int Line)> rows = [];
    string outsideSymbols = "";

    MapFile() { }

    /// <summary>Edge length, in cells, of the square that each symbol represents.</summary>
    public int Size { get; private set; } = 1;
    /// <summary>The tiles in columns from the left and rows from the top, including the margin around the drawn grid.</summary>
    public MapTile[,] Tiles { get; private set; } = new MapTile[0, 0];

    public MapSurroundings Surroundings { get; } = new();

    /// <summary>All defined symbols.</summary>
    public IReadOnlyCollection<MapTile> Legend => legend.Values;

    /// <exception cref="ConfigException">The map is missing.</exception>
    public static string LoadText(string name) => LoadFile(Folder + name + ".txt");

    static string LoadFile(string file) => ResouceUtils.LoadText(file) ?? throw new ConfigException(file, 0, "The file is missing.");

    /// <summary>Whether a line of a map file is a row of the grid.</summary>
    public static bool IsRow(string line) => line != "" && !line.Contains(' ') && !line.StartsWith("//", StringComparison.Ordinal);

    /// <param name="text">The map as text; null to read its file.</param>
    /// <exception cref="ConfigException">The map is missing or contains errors.</exception>
    public static MapFile Read(string name, string? text = null)
    {
        var map = new MapFile();
        map.ParseLines(LegendFile, LoadFile(LegendFile));
        if (map.rows.Count > 0) map.AddProblem(LegendFile, map.rows[0].Line, 1, "a line needs a symbol, a space and the symbol's options");
        map.rows.Clear();
        map.ParseLines(Folder + name + ".txt", text ?? LoadText(name));
        map.BuildGrid(Folder + name + ".txt");
        return map.problems.Count == 0 ? map : throw new ConfigException(map.problems);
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
        var tile = words[0].Length == 1 ? new MapTile { Symbol = line[0] } : null;
        if (tile != null) legend[tile.Symbol] = tile;
        foreach (var word in words.Skip(1))
        {
            try
            {
                if (tile == null) Set(words[0], word);
                else if (word != "") tile.Set(word.Split('=')[0], word[(word.IndexOf('=') + 1)..]);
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
            Size = size > 0 ? size : throw new FormatException("the size must be at least 1");
        }
        else if (setting == "outside") outsideSymbols = value;
        else if (!Surroundings.Set(setting, value)) throw new FormatException($"there is no setting \"{setting}\"");
    }

    void BuildGrid(string file)
    {
        if (rows.Count == 0) problems.Add(new ConfigProblem(file, 0, "The map has no rows."));
        if (problems.Count > 0) return;
        var width = rows[0].Symbols.Length;
        var margin = outsideSymbols.Length;
        Tiles = new MapTile[width + 2 * margin, rows.Count + 2 * margin];
        for (var row = 0; row < Tiles.GetLength(1); row++)
        {
            var isMargin = row < margin || row >= margin + rows.Count;
            var (symbols, line) = isMargin ? ("", 0) : rows[row - margin];
            if (line > 0 && symbols.Length != width)
            {
                AddProblem(file, line, Math.Min(symbols.Length, width) + 1,
                    $"the row has {symbols.Length} symbols, but the first row has {width}");
                continue;
            }
            for (var column = 0; column < Tiles.GetLength(0); column++)
            {
                var isInside = column - margin >= 0 && column - margin < symbols.Length;
                var symbol = isInside ? symbols[column - margin] : outsideSymbols[0];
                if (legend.TryGetValue(symbol, out var tile)) Tiles[column, row] = tile;
                else AddProblem(file, line, column - margin + 1, $"the symbol {symbol} isn't defined here or in legend.txt");
            }
        }
    }

    void AddProblem(string file, int line, int column, string message) =>
        problems.Add(new ConfigProblem(file, line, $"column {column}: {message}"));
}
