using System.Numerics;
using System.Text.RegularExpressions;
using Base;

namespace Common;

/// <summary>Finds what a map names in vain, and what nobody can reach on it.</summary>
sealed class MapCheck(string name, GameMap map)
{
    readonly string file = MapFile.Folder + name + ".txt";
    readonly string[] lines = [.. MapFile.LoadText(name).Split('\n').Select(line => line.TrimEnd())];

    public IEnumerable<ConfigProblem> Run() => CheckModels().Concat(CheckReachability());

    IEnumerable<ConfigProblem> CheckModels()
    {
        var models = Host.Current.Content.List("Bundles/Model/Map");
        IEnumerable<string> needed = [.. map.Pieces.Select(piece => piece.Model), .. map.Surroundings.Models, .. TallGrassModels()];
        return from model in needed.Distinct().Except(models)
               select new ConfigProblem(file, LineOf(model), $"There is no model Map/{model}.{Spelling.Hint(model, models)}");
    }

    /// <summary>The line that names a model, or the one whose side or state it shows.</summary>
    int LineOf(string model)
    {
        var named = Regex.Replace(model, "_(side|burning|ash|sprout|leaf)$", "");
        return Array.FindIndex(lines, line => !MapFile.IsRow(line) && Regex.IsMatch(line, $@"\b{named}\b")) + 1;
    }

    IEnumerable<string> TallGrassModels() => map.TallGrassModel == GameMap.DefaultTallGrassModel ? [] : GameMap.TallGrassSuffixes.Select(state => map.TallGrassModel + state);

    /// <summary>
    /// Starts and things that walls keep apart from most of the floor. Gates count as open, and what can be broken as broken.
    /// </summary>
    IEnumerable<ConfigProblem> CheckReachability()
    {
        var land = FindLargestArea();
        var starts = map.Starts.Select(start => start.Pos);
        var things = map.Entities.Select(thing => thing.Pos).Concat(map.Spawns.SelectMany(spawn => spawn.PosList));
        foreach (var place in starts.Concat(things))
        {
            var (x, z) = (GameMap.ToCell(place.X), GameMap.ToCell(place.Z));
            // What is itself solid is reached from beside it.
            var isReached = map.IsOpen(x, z)
                ? land.Contains((x, z))
                : land.Any(cell => Math.Abs(cell.X - x) <= 1 && Math.Abs(cell.Z - z) <= 1);
            if (isReached) continue;
            var (line, column) = FindInFile(x, z);
            yield return new ConfigProblem(file, line, $"column {column}: nobody can get to {map[x, z]!.Sign}: "
                + "walls keep it apart from most of the floor.");
        }
    }

    /// <summary>The largest piece of floor on which one can get from anywhere to anywhere.</summary>
    HashSet<(int X, int Z)> FindLargestArea()
    {
        var ground = new CollisionMap(map);
        var floor = from x in Enumerable.Range(map.MinX, map.Width)
                    from z in Enumerable.Range(map.MinZ, map.Depth)
                    where ground.IsWalkable(new Vector3(x, 0, z), 0)
                    select (X: x, Z: z);
        var left = floor.ToHashSet();
        HashSet<(int X, int Z)> largest = [];
        while (left.Count > largest.Count)
        {
            HashSet<(int X, int Z)> piece = [];
            var next = new Stack<(int X, int Z)>([left.First()]);
            while (next.TryPop(out var cell))
            {
                if (!left.Remove(cell)) continue;
                piece.Add(cell);
                next.Push((cell.X + 1, cell.Z));
                next.Push((cell.X - 1, cell.Z));
                next.Push((cell.X, cell.Z + 1));
                next.Push((cell.X, cell.Z - 1));
            }
            if (piece.Count > largest.Count) largest = piece;
        }
        return largest;
    }

    /// <summary>Where a cell is drawn.</summary>
    (int Line, int Column) FindInFile(int x, int z)
    {
        int[] rows = [.. lines.Index().Where(line => MapFile.IsRow(line.Item)).Select(line => line.Index + 1)];
        var around = (map.Depth / map.Size - rows.Length) / 2;
        var row = (map.MinZ + map.Depth - 1 - z) / map.Size - around;
        var column = (x - map.MinX) / map.Size - around;
        return (rows[Math.Clamp(row, 0, rows.Length - 1)], column + 1);
    }
}
