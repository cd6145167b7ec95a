using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Makes the twin of a mesh that has fewer triangles and looks the same from some way off: corners go into a neighbour, one after
/// the other, as long as the surface, its colours and their borders stay where they are.
/// </summary>
sealed class MeshSimplifier
{
    /// <summary>
    /// How far the surface may go, in its own units, as long as one of them is shown less than so many dots long. That is five dots at
    /// most, and a curved one goes less than a quarter of it.
    /// </summary>
    static readonly (float Dots, float Most)[] levels = [(110, 0.045f), (75, 0.065f), (33, 0.15f)];

    /// <summary>
    /// How far it may go in a toy's small pieces, such as its nose, and right beside them, as long as one can see them. What is drawn on
    /// its face, and so has no ink line of its own, may be larger.
    /// </summary>
    const float MaxSmallPieceError = 0.02f, SmallPieceSize = 0.25f, DrawnPieceSize = 0.6f, Beside = 0.03f, SmallPiecePixels = 75;

    /// <summary>The finish from which on a surface has an ink line.</summary>
    const float MinOutlinedFinish = 0.75f;

    /// <summary>How far it may go where one sees its shadow.</summary>
    const float MaxShadowError = 0.06f;

    /// <summary>How many twins a mesh may have besides that for its shadow.</summary>
    public static int LevelCount => levels.Length;

    /// <summary>
    /// What else counts as so much way: the border of a colour or of the surface that moves, another colour, another bone to follow.
    /// </summary>
    const float BorderErrorWeight = 6, ColourErrorWeight = 0.1f, BoneErrorWeight = 0.04f;

    /// <summary>And another direction: on the flat sides of things the light shows it more than on toys, which are round.</summary>
    const float NormalErrorWeight = 0.09f, ToyNormalErrorWeight = 0.055f;

    readonly Mesh mesh;

    /// <summary>The corners of all triangles; -1 for those of triangles that have gone.</summary>
    readonly int[] triangleVertices;

    /// <summary>Corners at one place are one point, whatever their colours and normals.</summary>
    readonly int[] pointOf;
    readonly List<Point> points = [];

    // Of the point that is looked at.
    readonly List<int> neighbours = [], borders = [];
    readonly List<(int Corner, int Heir)> replacements = [];
    readonly List<(int Corner, int Heir, int Triangles)> edges = [];
    readonly List<AdjacentTriangle> adjacentTriangles = [];

    /// <summary>A triangle at that point: its corner there, the places of the others, and where it faces.</summary>
    readonly record struct AdjacentTriangle(int Triangle, int Corner, Vector3 Next, Vector3 Last, Vector3 Normal);

    sealed class Point(Vector3 place)
    {
        public readonly Vector3 Place = place;
        public readonly List<int> Triangles = [];

        /// <summary>How far away those are that it stands for.</summary>
        public float Error;

        /// <summary>The most that it may go: a pupil that loses its curve sinks into the eye.</summary>
        public float MaxError = float.PositiveInfinity;

        /// <summary>Whether nothing has changed round it since it had to stay.</summary>
        public bool IsBlocked;
    }

    /// <summary>Which twin looks like the whole mesh when one of its units is shown so many dots long; -1 for none.</summary>
    public static int LevelFor(float dots)
    {
        var level = levels.Length - 1;
        while (level >= 0 && dots >= levels[level].Dots) level--;
        return level;
    }

    public static Mesh Simplify(Mesh mesh, int level)
    {
        var light = new MeshSimplifier(mesh);
        if (mesh.Skin != null && levels[level].Dots >= SmallPiecePixels) light.ProtectSmallPieces();
        return light.CollapseAll(levels[level].Most);
    }

    /// <summary>A still lighter one for a shadow, of which one sees the outline alone: it has neither colours nor normals.</summary>
    public static Mesh SimplifyForShadow(Mesh mesh)
    {
        var whole = new MeshSimplifier(mesh);
        var vertices = new MeshVertex[whole.points.Count];
        var skin = mesh.Skin == null ? null : new BoneWeights[vertices.Length];
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var point = whole.pointOf[i];
            vertices[point] = new(mesh.Vertices[i].Position, default, default, default);
            skin?[point] = mesh.Skin![i];
        }
        int[] indices = [.. mesh.Indices.Select(corner => whole.pointOf[corner])];
        return new MeshSimplifier(new(vertices, indices, mesh.Name + " shadow", skin)).CollapseAll(MaxShadowError);
    }

    MeshSimplifier(Mesh mesh)
    {
        this.mesh = mesh;
        triangleVertices = [.. mesh.Indices];
        pointOf = new int[mesh.Vertices.Length];
        var numbers = new Dictionary<Vector3, int>();
        for (var i = 0; i < pointOf.Length; i++)
        {
            var place = mesh.Vertices[i].Position;
            if (!numbers.TryGetValue(place, out var number))
            {
                number = points.Count;
                numbers.Add(place, number);
                points.Add(new(place));
            }
            pointOf[i] = number;
        }
        for (var triangle = 0; triangle < triangleVertices.Length / 3; triangle++) Enter(triangle);
    }

    /// <summary>Lets the points of a triangle know it. One without an area, which nobody sees, goes at once.</summary>
    void Enter(int triangle)
    {
        var span = VerticesOf(triangle);
        var (a, b, c) = (pointOf[span[0]], pointOf[span[1]], pointOf[span[2]]);
        if (a == b || b == c || c == a)
        {
            span.Fill(-1);
            return;
        }
        points[a].Triangles.Add(triangle);
        points[b].Triangles.Add(triangle);
        points[c].Triangles.Add(triangle);
    }

    /// <summary>Finds the pieces that hang together, and lets small ones go less far, together with what lies beside them.</summary>
    void ProtectSmallPieces()
    {
        var small = new List<Bounds>();
        var seen = new bool[points.Count];
        for (var first = 0; first < points.Count; first++)
        {
            if (seen[first] || points[first].Triangles.Count == 0) continue;
            var bounds = BoundsOfPiece(first, seen);
            var isDrawn = mesh.Vertices[triangleVertices[points[first].Triangles[0] * 3]].Colour.W < MinOutlinedFinish;
            if (bounds.Size.Length() < (isDrawn ? DrawnPieceSize : SmallPieceSize)) small.Add(bounds);
        }
        foreach (var point in points)
            if (small.Exists(bounds => bounds.Grow(Beside).Contains(point.Place))) point.MaxError = MaxSmallPieceError;
    }

    /// <summary>The box round all points that hang together with one.</summary>
    /// <param name="seen">The points of earlier pieces; those of this one are added.</param>
    Bounds BoundsOfPiece(int first, bool[] seen)
    {
        var bounds = Bounds.None;
        var reached = new Queue<int>([first]);
        seen[first] = true;
        while (reached.TryDequeue(out var number))
        {
            var point = points[number];
            bounds = bounds.With(point.Place);
            foreach (var triangle in point.Triangles)
                foreach (var corner in VerticesOf(triangle))
                {
                    var next = pointOf[corner];
                    if (seen[next]) continue;
                    seen[next] = true;
                    reached.Enqueue(next);
                }
        }
        return bounds;
    }

    Mesh CollapseAll(float most)
    {
        // What is nearly flat makes room first.
        const int steps = 2;
        for (var step = 1; step <= steps; step++)
        {
            foreach (var point in points) point.IsBlocked = false;
            bool hasChanged;
            do
            {
                hasChanged = false;
                for (var i = 0; i < points.Count; i++)
                    if (!points[i].IsBlocked) hasChanged |= TryCollapse(i, most * step / steps);
            }
            while (hasChanged);
        }
        return BuildResult();
    }

    /// <summary>The mesh of all triangles that are still there.</summary>
    Mesh BuildResult()
    {
        // Of its corners in that mesh, counted from 1.
        var numbers = new int[mesh.Vertices.Length];
        var vertices = new List<MeshVertex>();
        var indices = new List<int>();
        var parts = new List<MeshPart>();
        var skin = mesh.Skin == null ? null : new List<BoneWeights>();
        foreach (var part in mesh.Parts)
        {
            var first = indices.Count;
            foreach (var corner in triangleVertices.AsSpan(part.FirstIndex, part.IndexCount))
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

    Span<int> VerticesOf(int triangle) => triangleVertices.AsSpan(triangle * 3, 3);

    /// <summary>The corner of a triangle at a point, or -1.</summary>
    int VertexAt(int triangle, int point)
    {
        foreach (var corner in VerticesOf(triangle))
            if (pointOf[corner] == point) return corner;
        return -1;
    }

    /// <summary>Puts a point into the neighbour that changes least, if that is little enough.</summary>
    // Most meshes are made light once, when a match begins: too early for the compiler to have improved what it calls often.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool TryCollapse(int number, float most)
    {
        var point = points[number];
        point.IsBlocked = true;
        var (best, least) = (-1, MathF.Min(most, point.MaxError));
        if (point.Error >= least) return false;
        FindNeighbours(number);
        // Where colours meet or the surface ends, a point can only go along that line.
        if (borders.Count is not (0 or 2)) return false;
        foreach (var other in borders.Count == 0 ? neighbours : borders)
        {
            var way = CollapseError(number, other, least);
            if (way < least) (best, least) = (other, way);
        }
        if (best < 0) return false;
        Move(number, best, least);
        return true;
    }

    /// <summary>Puts a point into a neighbour. Triangles between the two go.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Move(int number, int other, float way)
    {
        FindReplacements(number, other);
        var (point, heir) = (points[number], points[other]);
        heir.Error = MathF.Max(heir.Error, way);
        foreach (var triangle in point.Triangles)
            if (VertexAt(triangle, other) >= 0)
            {
                foreach (var corner in VerticesOf(triangle))
                    if (pointOf[corner] != number) points[pointOf[corner]].Triangles.Remove(triangle);
                VerticesOf(triangle).Fill(-1);
            }
            else
            {
                foreach (ref var corner in VerticesOf(triangle))
                    if (pointOf[corner] == number) corner = ReplacementOf(corner);
                heir.Triangles.Add(triangle);
            }
        point.Triangles.Clear();
        foreach (var neighbour in neighbours) points[neighbour].IsBlocked = false;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindNeighbours(int number)
    {
        var point = points[number];
        neighbours.Clear();
        edges.Clear();
        borders.Clear();
        adjacentTriangles.Clear();
        foreach (var triangle in point.Triangles)
        {
            var span = VerticesOf(triangle);
            var at = 0;
            while (pointOf[span[at]] != number) at++;
            var own = span[at];
            Vector3 next = points[pointOf[span[(at + 1) % 3]]].Place, last = points[pointOf[span[(at + 2) % 3]]].Place;
            adjacentTriangles.Add(new(triangle, own, next, last, Vector3.Normalize(Vector3.Cross(next - point.Place, last - point.Place))));
            foreach (var corner in span)
                if (pointOf[corner] != number) AddEdge(own, corner);
        }
        // Where anything else than two triangles with the same corners meets is a border.
        for (var i = 0; i < edges.Count; i++)
            if (edges[i].Triangles != 2) borders.Add(neighbours[i]);
    }

    /// <summary>Counts a triangle at the edge to a neighbour. An edge whose triangles have other corners there counts none.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void AddEdge(int own, int corner)
    {
        var i = neighbours.IndexOf(pointOf[corner]);
        if (i < 0)
        {
            neighbours.Add(pointOf[corner]);
            edges.Add((own, corner, 1));
            return;
        }
        var edge = edges[i];
        var isSame = edge.Corner == own && edge.Heir == corner;
        edges[i] = isSame ? edge with { Triangles = edge.Triangles + 1 } : default;
    }

    /// <summary>Finds which corners at one point share a triangle with which at the other: they can take their place.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindReplacements(int point, int other)
    {
        replacements.Clear();
        foreach (var triangle in points[point].Triangles)
        {
            var heir = VertexAt(triangle, other);
            if (heir >= 0) replacements.Add((VertexAt(triangle, point), heir));
        }
    }

    int ReplacementOf(int corner)
    {
        foreach (var (from, heir) in replacements)
            if (from == corner) return heir;
        return -1;
    }

    /// <summary>
    /// How much changes when a point goes into another; endless when it can't, or when that is no less than the least so far.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float CollapseError(int point, int other, float least)
    {
        var (from, to) = (points[point].Place, points[other].Place);
        var way = 0f;
        if (borders.Count == 2)
        {
            var before = points[borders[0] == other ? borders[1] : borders[0]].Place;
            way = BorderErrorWeight * Vector3.Cross(Vector3.Normalize(to - before), from - to).Length();
        }
        FindReplacements(point, other);
        foreach (var (corner, heir) in replacements) way = MathF.Max(way, VertexDifference(corner, heir));
        foreach (ref readonly var side in CollectionsMarshal.AsSpan(adjacentTriangles))
        {
            if (VertexAt(side.Triangle, other) >= 0) continue;
            way = MathF.Max(way, MathF.Abs(Vector3.Dot(side.Normal, to - from)));
            if (way >= least || ReplacementOf(side.Corner) < 0) return float.PositiveInfinity;
            // It must not fold.
            var turned = Vector3.Cross(side.Next - to, side.Last - to);
            if (Vector3.Dot(side.Normal, turned) <= 0.5f * turned.Length()) return float.PositiveInfinity;
        }
        // The next way seldom leads on in the direction of those before. In a fine mesh there are many.
        return MathF.Max(way, points[point].Error) + MathF.Min(way, points[point].Error) / 2;
    }

    float VertexDifference(int a, int b)
    {
        var (one, other) = (mesh.Vertices[a], mesh.Vertices[b]);
        var colours = Vector4.Distance(Vector4.SquareRoot(one.Colour), Vector4.SquareRoot(other.Colour));
        var normals = Vector3.Distance(one.Normal, other.Normal);
        if (mesh.Skin is not { } skin) return ColourErrorWeight * colours + NormalErrorWeight * normals;
        var bones = MathF.Max(BoneDifference(skin[a], skin[b]), BoneDifference(skin[b], skin[a]));
        return ColourErrorWeight * colours + ToyNormalErrorWeight * normals + BoneErrorWeight * bones;
    }

    /// <summary>How much less or more than one corner another follows the one's first bone.</summary>
    static float BoneDifference(in BoneWeights one, in BoneWeights other) => MathF.Abs(one.Weight1 - WeightOf(other, one.Bone1));

    static float WeightOf(in BoneWeights skin, float bone)
    {
        if (skin.Bone1 == bone) return skin.Weight1;
        return skin.Bone2 == bone ? skin.Weight2 : 0;
    }
}
