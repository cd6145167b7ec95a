using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The room in which a map stands: its floor, the large things round the map, and small ones strewn between. The larger half of the picture is
/// room where a toy stands in a corner.
/// </summary>
sealed class MapRoom
{
    /// <summary>So low that it hides no toy in the water, and hides the water beyond the edge.</summary>
    const float Height = -0.1f;

    /// <summary>How large a piece of the floor is about, and how many of them one sees beyond the map.</summary>
    const float Piece = 4;
    const int Far = 6;

    /// <summary>How far from the map things lie, and how much room each has round it.</summary>
    const int Reach = 8;
    const float Gap = 1.2f;

    /// <summary>The same thing doesn't come again so soon.</summary>
    const float Again = 9;

    /// <summary>What is higher would hide toys if it lay on the near side.</summary>
    const float Low = 0.8f;

    /// <summary>Shadows and puddles aren't as high: they need no room.</summary>
    const float Flat = 0.025f;

    /// <summary>Between small things.</summary>
    const float Apart = 2.6f;

    /// <summary>A thing with half of its width and depth.</summary>
    readonly record struct Thing(string Model, Vector2 Half, float Height)
    {
        public float Radius => MathF.Max(Half.X, Half.Y);
    }

    readonly MapSurroundings around;
    readonly List<(Thing Thing, Vector3 Place)> taken = [];

    /// <summary>Where the map ends, and how far from there an edge reaches.</summary>
    readonly float left, right, near, far, edge;

    public MapRoom(GameMap map)
    {
        around = map.Surroundings;
        edge = around.Edge != "" ? 1.1f : 0.4f;
        var cells = (from x in Enumerable.Range(map.MinX, map.Width) from z in Enumerable.Range(map.MinZ, map.Depth) where !map.IsOutside(x, z) select (X: x, Z: z)).ToArray();
        (left, right, near, far) = (cells.Min(cell => cell.X) - 0.5f, cells.Max(cell => cell.X) + 0.5f, cells.Min(cell => cell.Z) - 0.5f, cells.Max(cell => cell.Z) + 0.5f);
    }

    public IEnumerable<LaidPiece> Pieces() => [.. Floor(), .. Things(), .. Strewn()];

    /// <summary>As far as one sees. A whole number of its pieces would fit where the map is.</summary>
    IEnumerable<LaidPiece> Floor()
    {
        var (columns, rows) = ((int)((right - left) / Piece), (int)((far - near) / Piece));
        var size = new Vector3((right - left) / columns, Piece, (far - near) / rows);
        for (var i = -Far; i < columns + Far; i++)
            for (var j = -Far; j < rows + Far; j++)
                if (i < 0 || j < 0 || i >= columns || j >= rows)
                    yield return new(around.Room[(i + j + 2 * Far) % around.Room.Length],
                        Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(left + (i + 0.5f) * size.X, Height, near + (j + 0.5f) * size.Z),
                        // Nobody sees their sides.
                        middle => middle.Y < Height - 0.15f);
    }

    /// <summary>In turns, each as near to the map as there is room for it, so that neighbours differ.</summary>
    IEnumerable<LaidPiece> Things()
    {
        var things = around.Scenery.Select(Measure).ToArray();
        var places = (from x in Enumerable.Range(0, (int)(right - left) + 2 * Reach)
                      from z in Enumerable.Range(0, (int)(far - near) + 2 * Reach)
                      let place = new Vector3(left - Reach + x, Height, near - Reach + z)
                      let away = Away(place)
                      where away > 0
                      orderby MathF.Round(away / 2), MathF.Atan2(place.Z, place.X)
                      select place).ToList();
        for (int turn = 0, missed = 0; missed < things.Length; turn++)
        {
            var thing = things[turn % things.Length];
            var found = places.FindIndex(place => Fits(thing, place));
            missed = found < 0 ? missed + 1 : 0;
            if (found < 0) continue;
            var here = places[found];
            taken.Add((thing, here));
            places.RemoveAll(place => Vector3.Distance(place, here) < thing.Radius + Gap);
            yield return new(thing.Model, Matrix4x4.CreateTranslation(here));
        }
    }

    bool Fits(Thing thing, Vector3 place) =>
        Away(place, thing.Half) >= edge && IsFree(place, thing.Radius + Gap)
        && taken.TrueForAll(other => other.Thing != thing || Vector3.Distance(other.Place, place) >= Again)
        // Nothing high stands between the camera and the map.
        && (thing.Height <= Low || place.Z > near || place.X + thing.Half.X < left || place.X - thing.Half.X > right);

    /// <summary>Small things wherever there is room left.</summary>
    IEnumerable<LaidPiece> Strewn()
    {
        if (around.Strewn.Length == 0) yield break;
        for (var row = 0; row * Apart < far - near + 2 * Reach; row++)
            for (var column = 0; column * Apart < right - left + 2 * Reach; column++)
            {
                var lot = MapView.Lot(column, row);
                var place = new Vector3(left - Reach + (column + row % 2 * 0.5f) * Apart + lot % 7 * 0.12f, Height, near - Reach + row * Apart + lot % 5 * 0.16f);
                if (Away(place) > edge + 0.5f && IsFree(place, 0.6f)) yield return new(around.Strewn[lot % around.Strewn.Length], Matrix4x4.CreateTranslation(place));
            }
    }

    /// <summary>How far something lies from the map.</summary>
    float Away(Vector3 place, Vector2 half = default) => Vector2.Max(
        Vector2.Max(new Vector2(left - place.X, near - place.Z) - half, new Vector2(place.X - right, place.Z - far) - half), Vector2.Zero).Length();

    bool IsFree(Vector3 place, float radius) => taken.TrueForAll(other => Vector3.Distance(other.Place, place) >= other.Thing.Radius + radius);

    static Thing Measure(string name)
    {
        var corners = Resources.Find<ModelData>("Map/" + name)?.Nodes[0].Mesh?.Vertices.Select(corner => corner.Position).Where(corner => corner.Y > Flat).ToArray();
        return corners is not { Length: > 0 } ? new(name, Vector2.One, 0)
            : new(name, new(corners.Max(corner => MathF.Abs(corner.X)), corners.Max(corner => MathF.Abs(corner.Z))), corners.Max(corner => corner.Y));
    }
}
