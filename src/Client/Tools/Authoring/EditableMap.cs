using System.Numerics;
using Common;

namespace Client;

/// <summary>The file of a map, in which single signs can be changed. All else stays as its author has written it.</summary>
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

    /// <summary>The map that the drawing makes.</summary>
    public GameMap Map { get; private set; }

    /// <summary>The rows of signs, as they stand in the file.</summary>
    public string Grid => string.Join('\n', rows.Select(row => lines[row]));

    /// <summary>Draws a sign at a place. <see cref="Redraw"/> makes the map of it.</summary>
    /// <returns>Whether that changes anything: there is a cell of the drawing, and it had another sign.</returns>
    public bool SetSymbol(Vector3 place, char sign)
    {
        var columns = lines[rows[0]].Length;
        // What the map has beyond its drawing, on each side.
        var around = (Map.Width / Map.Size - columns) / 2;
        var column = (GameMap.ToCell(place.X) - Map.MinX) / Map.Size - around;
        var row = rows.Count - 1 - ((GameMap.ToCell(place.Z) - Map.MinZ) / Map.Size - around);
        if ((uint)column >= columns || (uint)row >= rows.Count) return false;
        var line = lines[rows[row]];
        if (line[column] == sign) return false;
        lines[rows[row]] = $"{line[..column]}{sign}{line[(column + 1)..]}";
        return true;
    }

    /// <summary>Makes the map of what is drawn now.</summary>
    /// <returns>Whether it is another one.</returns>
    public bool Redraw()
    {
        if (lines.SequenceEqual(committedLines)) return false;
        undoStack.Push(committedLines);
        Commit();
        return true;
    }

    /// <summary>Goes back to the map before the last change.</summary>
    public bool Undo()
    {
        if (!undoStack.TryPop(out var earlier)) return false;
        for (var i = 0; i < lines.Count; i++) lines[i] = earlier[i];
        Commit();
        return true;
    }

    void Commit()
    {
        committedLines = [.. lines];
        Map = GameMap.Load(name, string.Join('\n', lines));
    }

    /// <summary>The sign for bare floor that most cells near a place have.</summary>
    public char FindFloorSymbol(Vector3 place)
    {
        var near = from dx in Enumerable.Range(-2, 5)
                   from dz in Enumerable.Range(-2, 5)
                   where (dx, dz) != (0, 0)
                   let sign = Map[GameMap.ToCell(place.X) + dx * Map.Size, GameMap.ToCell(place.Z) + dz * Map.Size]
                   where sign is { IsEmptyFloor: true }
                   select sign;
        var votes = near.Concat(Map.Legend.Where(sign => sign.IsEmptyFloor)).CountBy(sign => sign.Sign);
        return votes.MaxBy(vote => vote.Value).Key;
    }
}
