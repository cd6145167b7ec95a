using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Makes the twin of a mesh that has fewer triangles and looks the same from some way off: corners go into a neighbour, one after the other, as
/// long as the surface, its colours and their borders stay where they are.
/// </summary>
sealed class LightMesh
{
    /// <summary>
    /// How far the surface may go, in its own units, as long as one of them is shown less than so many dots long. That is five dots at most, and a
    /// curved one goes less than a quarter of it.
    /// </summary>
    static readonly (float Dots, float Most)[] levels = [(110, 0.045f), (75, 0.065f), (33, 0.15f)];

    /// <summary>
    /// How far it may go in a toy's small pieces, such as its nose, and right beside them, as long as one can see them. What is drawn on its face, and
    /// so has no ink line of its own, may be larger.
    /// </summary>
    const float MostOfSmall = 0.02f, SmallSize = 0.25f, DrawnSize = 0.4f, Beside = 0.03f, SeenSmall = 75;

    /// <summary>The finish from which on a surface has an ink line.</summary>
    const float Outlined = 0.75f;

    /// <summary>How far it may go where one sees its shadow.</summary>
    const float MostOfShadow = 0.06f;

    /// <summary>How many twins a mesh may have besides that for its shadow.</summary>
    public static int Levels => levels.Length;

    /// <summary>What else counts as so much way: the border of a colour or of the surface that moves, another colour, another bone to follow.</summary>
    const float BorderWay = 6, ColourWay = 0.1f, BoneWay = 0.04f;

    /// <summary>And another direction: on the flat sides of things the light shows it more than on toys, which are round.</summary>
    const float NormalWay = 0.09f, NormalWayOfToys = 0.055f;

    readonly Mesh mesh;

    /// <summary>The corners of all triangles; -1 for those of triangles that have gone.</summary>
    readonly int[] corners;

    /// <summary>Corners at one place are one point, whatever their colours and normals.</summary>
    readonly int[] pointOf;
    readonly List<Point> points = [];

    // Of the point that is looked at.
    readonly List<int> neighbours = [], borders = [];
    readonly List<(int Corner, int Heir)> heirs = [];
    readonly List<(int Corner, int Heir, int Triangles)> edges = [];
    readonly List<Side> sides = [];

    /// <summary>A triangle at that point: its corner there, the places of the others, and where it faces.</summary>
    readonly record struct Side(int Triangle, int Corner, Vector3 Next, Vector3 Last, Vector3 Normal);

    sealed class Point(Vector3 place)
    {
        public readonly Vector3 Place = place;
        public readonly List<int> Triangles = [];

        /// <summary>How far away those are that it stands for.</summary>
        public float Way;

        /// <summary>The most that it may go: a pupil that loses its curve sinks into the eye.</summary>
        public float Most = float.PositiveInfinity;

        /// <summary>Whether nothing has changed round it since it had to stay.</summary>
        public bool Stays;
    }

    /// <summary>Which twin looks like the whole mesh when one of its units is shown so many dots long; -1 for none.</summary>
    public static int LevelFor(float dots)
    {
        var level = levels.Length - 1;
        while (level >= 0 && dots >= levels[level].Dots) level--;
        return level;
    }

    public static Mesh Of(Mesh mesh, int level)
    {
        var light = new LightMesh(mesh);
        if (mesh.Skin != null && levels[level].Dots >= SeenSmall) light.SpareSmallPieces();
        return light.Make(levels[level].Most);
    }

    /// <summary>A still lighter one for a shadow, of which one sees the outline alone: it has neither colours nor normals.</summary>
    public static Mesh ShadowOf(Mesh mesh)
    {
        var whole = new LightMesh(mesh);
        var vertices = new MeshVertex[whole.points.Count];
        var skin = mesh.Skin == null ? null : new MeshSkin[vertices.Length];
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var point = whole.pointOf[i];
            vertices[point] = new(mesh.Vertices[i].Position, default, default, default);
            skin?[point] = mesh.Skin![i];
        }
        return new LightMesh(new(vertices, [.. mesh.Indices.Select(corner => whole.pointOf[corner])], mesh.Name + " shadow", skin)).Make(MostOfShadow);
    }

    LightMesh(Mesh mesh)
    {
        (this.mesh, corners, pointOf) = (mesh, [.. mesh.Indices], new int[mesh.Vertices.Length]);
        var numbers = new Dictionary<Vector3, int>();
        for (var i = 0; i < pointOf.Length; i++)
        {
            var place = mesh.Vertices[i].Position;
            if (!numbers.TryGetValue(place, out pointOf[i]))
            {
                numbers[place] = pointOf[i] = points.Count;
                points.Add(new(place));
            }
        }
        for (var i = 0; i < corners.Length; i++) points[pointOf[corners[i]]].Triangles.Add(i / 3);
    }

    /// <summary>Finds the pieces that hang together, and lets small ones go less far, together with what lies beside them.</summary>
    void SpareSmallPieces()
    {
        var (seen, piece, small) = (new bool[points.Count], new List<int>(), new List<Bounds>());
        for (var first = 0; first < points.Count; first++)
        {
            if (seen[first]) continue;
            seen[first] = true;
            piece.Clear();
            piece.Add(first);
            var bounds = Bounds.None;
            for (var i = 0; i < piece.Count; i++)
            {
                bounds = bounds.With(points[piece[i]].Place);
                foreach (var triangle in points[piece[i]].Triangles)
                    foreach (var corner in CornersOf(triangle))
                        if (!seen[pointOf[corner]])
                        {
                            seen[pointOf[corner]] = true;
                            piece.Add(pointOf[corner]);
                        }
            }
            var isDrawn = mesh.Vertices[corners[points[first].Triangles[0] * 3]].Colour.W < Outlined;
            if (bounds.Size.Length() < (isDrawn ? DrawnSize : SmallSize)) small.Add(bounds);
        }
        foreach (var point in points)
            if (small.Exists(bounds => bounds.Grow(Beside).Contains(point.Place))) point.Most = MostOfSmall;
    }

    Mesh Make(float most)
    {
        // What is nearly flat makes room first.
        const int steps = 2;
        for (var step = 1; step <= steps; step++)
        {
            foreach (var point in points) point.Stays = false;
            for (var changed = true; changed;)
            {
                changed = false;
                for (var i = 0; i < points.Count; i++)
                    if (!points[i].Stays) changed |= Remove(i, most * step / steps);
            }
        }

        var numbers = new int[mesh.Vertices.Length];
        var (vertices, indices, parts) = (new List<MeshVertex>(), new List<int>(), new List<MeshPart>());
        var skin = mesh.Skin == null ? null : new List<MeshSkin>();
        foreach (var part in mesh.Parts)
        {
            var first = indices.Count;
            foreach (var corner in corners.AsSpan(part.FirstIndex, part.IndexCount))
            {
                if (corner < 0) continue;
                if (numbers[corner] == 0)
                {
                    vertices.Add(mesh.Vertices[corner]);
                    skin?.Add(mesh.Skin![corner]);
                    numbers[corner] = vertices.Count;
                }
                indices.Add(numbers[corner] - 1);
            }
            parts.Add(part with { FirstIndex = first, IndexCount = indices.Count - first });
        }
        return new([.. vertices], [.. indices], mesh.Name, skin?.ToArray(), [.. parts]);
    }

    Span<int> CornersOf(int triangle) => corners.AsSpan(triangle * 3, 3);

    /// <summary>The corner of a triangle at a point, or -1.</summary>
    int CornerAt(int triangle, int point)
    {
        foreach (var corner in CornersOf(triangle))
            if (pointOf[corner] == point) return corner;
        return -1;
    }

    /// <summary>Puts a point into the neighbour that changes least, if that is little enough.</summary>
    // Most meshes are made light once, when a match begins: too early for the compiler to have improved what it calls often.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool Remove(int number, float most)
    {
        var point = points[number];
        point.Stays = true;
        var (best, least) = (-1, MathF.Min(most, point.Most));
        if (point.Way >= least) return false;
        FindNeighbours(number);
        // Where colours meet or the surface ends, a point can only go along that line.
        if (borders.Count is not (0 or 2)) return false;
        foreach (var other in borders.Count == 0 ? neighbours : borders)
            if (WayTo(number, other, least) is var way && way < least) (best, least) = (other, way);
        if (best < 0) return false;

        FindHeirs(number, best);
        var heir = points[best];
        heir.Way = MathF.Max(heir.Way, least);
        foreach (var triangle in point.Triangles)
            if (CornerAt(triangle, best) >= 0)
            {
                foreach (var corner in CornersOf(triangle))
                    if (pointOf[corner] != number) points[pointOf[corner]].Triangles.Remove(triangle);
                CornersOf(triangle).Fill(-1);
            }
            else
            {
                foreach (ref var corner in CornersOf(triangle))
                    if (pointOf[corner] == number) corner = HeirOf(corner);
                heir.Triangles.Add(triangle);
            }
        point.Triangles.Clear();
        foreach (var neighbour in neighbours) points[neighbour].Stays = false;
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindNeighbours(int point)
    {
        neighbours.Clear();
        edges.Clear();
        borders.Clear();
        sides.Clear();
        foreach (var triangle in points[point].Triangles)
        {
            var span = CornersOf(triangle);
            var at = pointOf[span[0]] == point ? 0 : pointOf[span[1]] == point ? 1 : 2;
            var own = span[at];
            Vector3 next = points[pointOf[span[(at + 1) % 3]]].Place, last = points[pointOf[span[(at + 2) % 3]]].Place;
            sides.Add(new(triangle, own, next, last, Vector3.Normalize(Vector3.Cross(next - points[point].Place, last - points[point].Place))));
            foreach (var corner in span)
            {
                var other = pointOf[corner];
                if (other == point) continue;
                var i = neighbours.IndexOf(other);
                if (i < 0)
                {
                    neighbours.Add(other);
                    edges.Add((own, corner, 1));
                }
                else edges[i] = (edges[i].Corner, edges[i].Heir) == (own, corner) ? edges[i] with { Triangles = edges[i].Triangles + 1 } : default;
            }
        }
        // Where anything else than two triangles with the same corners meets is a border.
        for (var i = 0; i < edges.Count; i++)
            if (edges[i].Triangles != 2) borders.Add(neighbours[i]);
    }

    /// <summary>Finds which corners at one point share a triangle with which at the other: they can take their place.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindHeirs(int point, int other)
    {
        heirs.Clear();
        foreach (var triangle in points[point].Triangles)
            if (CornerAt(triangle, other) is >= 0 and var heir) heirs.Add((CornerAt(triangle, point), heir));
    }

    int HeirOf(int corner)
    {
        foreach (var (from, heir) in heirs)
            if (from == corner) return heir;
        return -1;
    }

    /// <summary>How much changes when a point goes into another; endless when it can't, or when that is no less than the least so far.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float WayTo(int point, int other, float least)
    {
        var (from, to) = (points[point].Place, points[other].Place);
        var way = 0f;
        if (borders.Count == 2)
        {
            var before = points[borders[0] == other ? borders[1] : borders[0]].Place;
            way = BorderWay * Vector3.Cross(Vector3.Normalize(to - before), from - to).Length();
        }
        FindHeirs(point, other);
        foreach (var (corner, heir) in heirs) way = MathF.Max(way, Difference(corner, heir));
        foreach (ref readonly var side in CollectionsMarshal.AsSpan(sides))
        {
            if (CornerAt(side.Triangle, other) >= 0) continue;
            way = MathF.Max(way, MathF.Abs(Vector3.Dot(side.Normal, to - from)));
            if (way >= least || HeirOf(side.Corner) < 0) return float.PositiveInfinity;
            // It must not fold.
            var turned = Vector3.Cross(side.Next - to, side.Last - to);
            if (Vector3.Dot(side.Normal, turned) <= 0.5f * turned.Length()) return float.PositiveInfinity;
        }
        // The next way seldom leads on in the direction of those before. In a fine mesh there are many.
        return MathF.Max(way, points[point].Way) + MathF.Min(way, points[point].Way) / 2;
    }

    float Difference(int a, int b)
    {
        var (one, other) = (mesh.Vertices[a], mesh.Vertices[b]);
        var way = ColourWay * Vector4.Distance(Vector4.SquareRoot(one.Colour), Vector4.SquareRoot(other.Colour)) + (mesh.Skin == null ? NormalWay : NormalWayOfToys) * Vector3.Distance(one.Normal, other.Normal);
        if (mesh.Skin is not { } skin) return way;
        return way + BoneWay * MathF.Max(MathF.Abs(skin[a].Weight1 - WeightOf(skin[b], skin[a].Bone1)), MathF.Abs(skin[b].Weight1 - WeightOf(skin[a], skin[b].Bone1)));
    }

    static float WeightOf(in MeshSkin skin, float bone) => skin.Bone1 == bone ? skin.Weight1 : skin.Bone2 == bone ? skin.Weight2 : 0;
}
