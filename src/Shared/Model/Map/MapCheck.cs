using System.Numerics;
using System.Text.RegularExpressions;
using Base;

namespace Common;

/// <summary>Finds what a map names in vain, and what nobody can reach on it.</summary>
sealed class MapCheck(string name, GameMap map)
{
    readonly string file = MapText.Folder + name + ".txt";
    readonly string[] lines = [.. MapText.TextOf(name).Split('\n').Select(line => line.TrimEnd())];

    public IEnumerable<ConfigProblem> Run() => Models().Concat(Apart());

    IEnumerable<ConfigProblem> Models()
    {
        var models = Host.Current.Content.List("Bundles/Model/Map");
        return from model in map.Pieces.Select(piece => piece.Model).Concat(map.Surroundings.Models).Concat(Tall()).Distinct().Except(models)
               let line = Array.FindIndex(lines, line => !MapText.IsRow(line) && Regex.IsMatch(line, $@"\b{Regex.Replace(model, "_(side|burning|ash|sprout|leaf)$", "")}\b")) + 1
               select new ConfigProblem(file, line, $"There is no model Map/{model}.{Spelling.Hint(model, models)}");
    }

    IEnumerable<string> Tall() => map.Tall == GameMap.TallGrass ? [] : GameMap.TallStates.Select(state => map.Tall + state);

    /// <summary>Starts and things that walls keep apart from most of the floor. Gates count as open, and what can be broken as broken.</summary>
    IEnumerable<ConfigProblem> Apart()
    {
        var land = Land();
        return from place in map.Starts.Select(start => start.Pos).Concat(map.Entities.Select(thing => thing.Pos)).Concat(map.Spawns.SelectMany(spawn => spawn.PosList))
               let cell = (X: GameMap.Cell(place.X), Z: GameMap.Cell(place.Z))
               // What is itself solid is reached from beside it.
               where map.IsOpen(cell.X, cell.Z) ? !land.Contains(cell) : !land.Any(near => Math.Abs(near.X - cell.X) <= 1 && Math.Abs(near.Z - cell.Z) <= 1)
               let drawn = Drawn(cell.X, cell.Z)
               select new ConfigProblem(file, drawn.Line, $"column {drawn.Column}: nobody can get to {map[cell.X, cell.Z]!.Sign}: walls keep it apart from most of the floor.");
    }

    /// <summary>The largest piece of floor on which one can get from anywhere to anywhere.</summary>
    HashSet<(int X, int Z)> Land()
    {
        var ground = new WalkGround(map);
        var left = (from x in Enumerable.Range(map.MinX, map.Width) from z in Enumerable.Range(map.MinZ, map.Depth) where ground.IsOn(new Vector3(x, 0, z), 0) select (X: x, Z: z)).ToHashSet();
        HashSet<(int X, int Z)> largest = [];
        while (left.Count > largest.Count)
        {
            HashSet<(int X, int Z)> piece = [];
            var next = new Stack<(int X, int Z)>([left.First()]);
            while (next.TryPop(out var cell))
            {
                if (!left.Remove(cell)) continue;
                piece.Add(cell);
                foreach (var (x, z) in new[] { (1, 0), (-1, 0), (0, 1), (0, -1) }) next.Push((cell.X + x, cell.Z + z));
            }
            if (piece.Count > largest.Count) largest = piece;
        }
        return largest;
    }

    /// <summary>Where a cell is drawn.</summary>
    (int Line, int Column) Drawn(int x, int z)
    {
        int[] rows = [.. lines.Index().Where(line => MapText.IsRow(line.Item)).Select(line => line.Index + 1)];
        var around = (map.Depth / map.Size - rows.Length) / 2;
        return (rows[Math.Clamp((map.MinZ + map.Depth - 1 - z) / map.Size - around, 0, rows.Length - 1)], (x - map.MinX) / map.Size - around + 1);
    }
}
