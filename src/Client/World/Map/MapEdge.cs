using System.Numerics;
using Common;

namespace Client;

/// <summary>A model with its transform, which is merged with other models into one mesh.</summary>
/// <param name="IsHidden">Returns whether a triangle with this centre can be left out because it is never visible.</param>
readonly record struct PlacedModel(string Model, Matrix4x4 Transform, Predicate<Vector3>? IsHidden = null);

/// <summary>Selects the models for the edge of a map.</summary>
static class MapEdge
{
    static readonly (int X, int Z)[] sides = [(0, 1), (1, 0), (0, -1), (-1, 0)];

    /// <summary>
    /// Returns the pieces along the border of the water in which toys can swim: one from each edge cell to each adjacent edge cell, and one
    /// wherever the border isn't straight.
    /// </summary>
    public static IEnumerable<PlacedModel> GetPieces(GameMap map)
    {
        var model = map.Surroundings.Edge;
        if (model == "") yield break;
        foreach (var (x, z) in map.GetCells())
        {
            if (!IsEdge(x, z)) continue;
            var transform = Matrix4x4.CreateTranslation(x, 0, z);
            var isStraight = IsEdge(x - 1, z) == IsEdge(x + 1, z) && IsEdge(x, z - 1) == IsEdge(x, z + 1);
            if (!isStraight) yield return new(model, transform);
            foreach (var (i, j) in sides)
                if (IsEdge(x + i, z + j)) yield return new(model + "_side", Matrix4x4.CreateRotationY(MathF.Atan2(i, j)) * transform);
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
