using System.Numerics;
using Common;

namespace Client;

/// <summary>A model that is joined with others of its kind, at its place.</summary>
readonly record struct PlacedModel(string Model, Matrix4x4 Place, Predicate<Vector3>? IsHidden = null);

/// <summary>Lays the edge of a map.</summary>
static class MapEdge
{
    static readonly (int X, int Z)[] sides = [(0, 1), (1, 0), (0, -1), (-1, 0)];

    /// <summary>
    /// Pieces where the water ends in which one can swim: one from each cell to each neighbour, and one wherever they don't go straight on.
    /// </summary>
    public static IEnumerable<PlacedModel> GetPieces(GameMap map)
    {
        var model = map.Surroundings.Edge;
        if (model == "") yield break;
        foreach (var (x, z) in map.Cells())
        {
            if (!IsEdge(x, z)) continue;
            var place = Matrix4x4.CreateTranslation(x, 0, z);
            var goesOn = IsEdge(x - 1, z) == IsEdge(x + 1, z) && IsEdge(x, z - 1) == IsEdge(x, z + 1);
            if (!goesOn) yield return new(model, place);
            foreach (var (i, j) in sides)
                if (IsEdge(x + i, z + j)) yield return new(model + "_side", Matrix4x4.CreateRotationY(MathF.Atan2(i, j)) * place);
        }

        bool IsEdge(int x, int z)
        {
            if (!map.IsOutside(x, z)) return false;
            for (var i = x - 1; i <= x + 1; i++)
                for (var j = z - 1; j <= z + 1; j++)
                    if (!map.IsOutside(i, j)) return true;
            return false;
        }
    }
}
