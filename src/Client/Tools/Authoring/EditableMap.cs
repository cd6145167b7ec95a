using System.Numerics;
using Common;

namespace Client;

/// <summary>A map file whose symbols can be edited one by one. The rest of the file stays unchanged.</summary>
public sealed class EditableMap
{
    readonly string name;
    readonly List<string> lines;
    readonly List<int> rows;
    readonly Stack<string[]> undoStack = [];
    string[] committedLines;

    /// <exception cref="ConfigException">The map is missing or has mistakes.</exception>
    public EditableMap(string name)
    {
        this.name = name;
        lines = [.. MapFile.LoadText(name).Split('\n').Select(line => line.TrimEnd())];
        rows = [.. Enumerable.Range(0, lines.Count).Where(i => MapFile.IsRow(lines[i]))];
        Map = GameMap.Load(name);
        committedLines = [.. lines];
    }

    /// <summary>The map as it was after the last <see cref="Rebuild"/> or <see cref="Undo"/>.</summary>
    public GameMap Map { get; private set; }

    /// <summary>The rows of symbols, as they are written in the file.</summary>
    public string Grid => string.Join('\n', rows.Select(row => lines[row]));

    /// <summary>Changes the symbol at a position. <see cref="Rebuild"/> then updates the map.</summary>
    /// <returns>Whether the symbol has changed. False for positions outside the drawn grid.</returns>
    public bool SetSymbol(Vector3 position, char symbol)
    {
        var columns = lines[rows[0]].Length;
        // The map adds a border around its drawn grid. This is the border's width in symbols.
        var border = (Map.Width / Map.Size - columns) / 2;
        var column = (GameMap.ToCell(position.X) - Map.MinX) / Map.Size - border;
        var row = rows.Count - 1 - ((GameMap.ToCell(position.Z) - Map.MinZ) / Map.Size - border);
        if ((uint)column >= columns || (uint)row >= rows.Count) return false;
        var line = lines[rows[row]];
        if (line[column] == symbol) return false;
        lines[rows[row]] = $"{line[..column]}{symbol}{line[(column + 1)..]}";
        return true;
    }

    /// <summary>Rebuilds the map from the current symbols.</summary>
    /// <returns>Whether any symbol has changed.</returns>
    public bool Rebuild()
    {
        if (lines.SequenceEqual(committedLines)) return false;
        undoStack.Push(committedLines);
        Commit();
        return true;
    }

    /// <summary>Restores the map from before the last change.</summary>
    public bool Undo()
    {
        if (!undoStack.TryPop(out var previousLines)) return false;
        for (var i = 0; i < lines.Count; i++) lines[i] = previousLines[i];
        Commit();
        return true;
    }

    void Commit()
    {
        committedLines = [.. lines];
        Map = GameMap.Load(name, string.Join('\n', lines));
    }

    /// <summary>Returns the most common symbol for bare floor near a position.</summary>
    public char FindFloorSymbol(Vector3 position)
    {
        var nearbyTiles = from dx in Enumerable.Range(-2, 5)
                          from dz in Enumerable.Range(-2, 5)
                          where (dx, dz) != (0, 0)
                          let tile = Map[GameMap.ToCell(position.X) + dx * Map.Size, GameMap.ToCell(position.Z) + dz * Map.Size]
                          where tile is { IsEmptyFloor: true }
                          select tile;
        var votes = nearbyTiles.Concat(Map.Legend.Where(tile => tile.IsEmptyFloor)).CountBy(tile => tile.Symbol);
        return votes.MaxBy(vote => vote.Value).Key;
    }
}
