using System.Numerics;
using System.Text.RegularExpressions;
using Base;

namespace Common;

/// <summary>Finds missing models and unreachable places on a map.</summary>
sealed class MapCheck(string name, GameMap map)
{
    readonly string file = MapFile.Folder + name + ".txt";
    readonly string[] lines = [.. MapFile.LoadText(name).Split('\n').Select(line => line.TrimEnd())];

    public IEnumerable<ConfigProblem> Run() => CheckModels().Concat(CheckReachability());

    IEnumerable<ConfigProblem> CheckModels()
    {
        var models = Host.Current.Content.List("Bundles/Model/Map");
        IEnumerable<string> requiredModels = [.. map.Pieces.Select(piece => piece.Model), .. map.Surroundings.Models, .. TallGrassModels()];
        return from model in requiredModels.Distinct().Except(models)
               select new ConfigProblem(file, FindLine(model), $"There is no model Map/{model}.{Spelling.Hint(model, models)}");
    }

    /// <summary>Returns the line that names a model. The suffix for a side or a state of the model is ignored.</summary>
    int FindLine(string model)
    {
        var baseName = Regex.Replace(model, "_(side|burning|ash|sprout|leaf)$", "");
        return Array.FindIndex(lines, line => !MapFile.IsRow(line) && Regex.IsMatch(line, $@"\b{baseName}\b")) + 1;
    }

    IEnumerable<string> TallGrassModels() => map.TallGrassModel == GameMap.DefaultTallGrassModel
        ? []
        : GameMap.TallGrassSuffixes.Select(suffix => map.TallGrassModel + suffix);

    /// <summary>
    /// Reports start positions and entities that walls separate from most of the floor. Gates count as open, and destructible objects as
    /// destroyed.
    /// </summary>
    IEnumerable<ConfigProblem> CheckReachability()
    {
        var reachable = FindLargestArea();
        var starts = map.Starts.Select(start => start.Pos);
        var entities = map.Entities.Select(entity => entity.Pos).Concat(map.Spawns.SelectMany(spawn => spawn.PosList));
        foreach (var position in starts.Concat(entities))
        {
            var (x, z) = (GameMap.ToCell(position.X), GameMap.ToCell(position.Z));
            // A solid object is reachable if a cell next to it is.
            var isReached = map.IsOpen(x, z)
                ? reachable.Contains((x, z))
                : reachable.Any(cell => Math.Abs(cell.X - x) <= 1 && Math.Abs(cell.Z - z) <= 1);
            if (isReached) continue;
            var (line, column) = FindInFile(x, z);
            yield return new ConfigProblem(file, line, $"column {column}: nobody can reach {map[x, z]!.Symbol}, "
                + "because walls separate it from most of the floor.");
        }
    }

    /// <summary>Returns the cells of the largest connected area of floor.</summary>
    HashSet<(int X, int Z)> FindLargestArea()
    {
        var ground = new CollisionMap(map);
        var floor = from x in Enumerable.Range(map.MinX, map.Width)
                    from z in Enumerable.Range(map.MinZ, map.Depth)
                    where ground.IsWalkable(new Vector3(x, 0, z), 0)
                    select (X: x, Z: z);
        var remaining = floor.ToHashSet();
        HashSet<(int X, int Z)> largest = [];
        while (remaining.Count > largest.Count)
        {
            HashSet<(int X, int Z)> area = [];
            var cellsToVisit = new Stack<(int X, int Z)>([remaining.First()]);
            while (cellsToVisit.TryPop(out var cell))
            {
                if (!remaining.Remove(cell)) continue;
                area.Add(cell);
                cellsToVisit.Push((cell.X + 1, cell.Z));
                cellsToVisit.Push((cell.X - 1, cell.Z));
                cellsToVisit.Push((cell.X, cell.Z + 1));
                cellsToVisit.Push((cell.X, cell.Z - 1));
            }
            if (area.Count > largest.Count) largest = area;
        }
        return largest;
    }

    /// <summary>Returns the position of a cell in the map file.</summary>
    (int Line, int Column) FindInFile(int x, int z)
    {
        int[] rows = [.. lines.Index().Where(line => MapFile.IsRow(line.Item)).Select(line => line.Index + 1)];
        var margin = (map.Depth / map.Size - rows.Length) / 2;
        var row = (map.MinZ + map.Depth - 1 - z) / map.Size - margin;
        var column = (x - map.MinX) / map.Size - margin;
        return (rows[Math.Clamp(row, 0, rows.Length - 1)], column + 1);
    }
}
