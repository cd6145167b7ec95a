using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A simplifier that creates a copy of a mesh with fewer triangles, which looks the same from a distance. It merges vertices into
/// neighbours, one after the other, as long as this hardly moves the surface, its colours and their borders.
/// </summary>
sealed class MeshSimplifier
{
    /// <summary>
    /// The levels of detail. Each is used while one unit of the mesh appears less than Pixels long on screen, and may move the surface by
    /// up to MaxError units. That is five pixels at most, and less than a quarter as many where the surface is curved.
    /// </summary>
    static readonly (float Pixels, float MaxError)[] levels = [(110, 0.045f), (75, 0.065f), (33, 0.15f)];

    /// <summary>
    /// The details of a mesh with bones, and the surface right beside them, have a lower error limit. Details are pieces up to this
    /// fraction of the whole size, such as a nose, and all pieces without an outline, which are painted onto others, such as a mouth.
    /// Levels whose Pixels are below <see cref="MinDetailPixels"/> ignore the lower limit, because details are hardly visible there.
    /// </summary>
    const float MaxDetailFraction = 0.12f, MaxDetailError = 0.02f, DetailMargin = 0.03f, MinDetailPixels = 75;

    /// <summary>Surfaces with at least this finish have an outline.</summary>
    const float MinOutlinedFinish = 0.75f;

    /// <summary>The error limit for shadow meshes.</summary>
    const float MaxShadowError = 0.06f;

    /// <summary>The number of levels of detail, not counting the original and the shadow mesh.</summary>
    public static int LevelCount => levels.Length;

    /// <summary>
    /// Weights of other changes, relative to a movement of the surface: a moved border of the
    /// surface or of a colour, a different colour, and a different bone.
    /// </summary>
    const float BorderErrorWeight = 6, ColourErrorWeight = 0.1f, BoneErrorWeight = 0.04f;

    /// <summary>
    /// Weight of a different normal. Lighting makes it more visible on flat sides than on meshes with bones, which are mostly round.
    /// </summary>
    const float NormalErrorWeight = 0.09f, SkinnedNormalErrorWeight = 0.055f;

    readonly Mesh mesh;

    /// <summary>Three vertices for each triangle; -1 if the triangle has been removed.</summary>
    readonly int[] triangleVertices;

    /// <summary>
    /// The point that each vertex belongs to. Vertices at the same position share a point, whatever their colours and normals.
    /// </summary>
    readonly int[] vertexPoints;
    readonly List<Point> points = [];

    // The surroundings of the point that is being examined.
    readonly List<int> neighbours = [], borders = [];
    readonly List<(int Vertex, int Replacement)> replacements = [];
    readonly List<(int Vertex, int Neighbour, int Triangles)> edges = [];
    readonly List<AdjacentTriangle> adjacentTriangles = [];

    /// <summary>A triangle at the examined point, with its vertex there, the positions of its other two vertices, and its normal.</summary>
    readonly record struct AdjacentTriangle(int Triangle, int Vertex, Vector3 Next, Vector3 Last, Vector3 Normal);

    sealed class Point(Vector3 position)
    {
        public readonly Vector3 Position = position;
        public readonly List<int> Triangles = [];

        /// <summary>The largest error among the points that were merged into this one.</summary>
        public float Error;

        /// <summary>
        /// The error limit at this point. It is low in details: a pupil that loses its curve would sink into the eye.
        /// </summary>
        public float MaxError = float.PositiveInfinity;

        /// <summary>Whether the point couldn't be merged and nothing around it has changed since.</summary>
        public bool IsBlocked;
    }

    /// <summary>
    /// Returns the level of detail to use if one unit of the mesh is the given number of pixels long on screen; -1 for the original mesh.
    /// </summary>
    public static int LevelFor(float pixelsPerUnit)
    {
        var level = levels.Length - 1;
        while (level >= 0 && pixelsPerUnit >= levels[level].Pixels) level--;
        return level;
    }

    public static Mesh Simplify(Mesh mesh, int level)
    {
        var simplifier = new MeshSimplifier(mesh);
        if (mesh.Skin != null && levels[level].Pixels >= MinDetailPixels) simplifier.ProtectDetails();
        return simplifier.CollapseAll(levels[level].MaxError);
    }

    /// <summary>
    /// Creates a mesh with even fewer triangles for shadows, which only show the outline. It has neither colours nor normals.
    /// </summary>
    public static Mesh SimplifyForShadow(Mesh mesh)
    {
        var original = new MeshSimplifier(mesh);
        var vertices = new MeshVertex[original.points.Count];
        var skin = mesh.Skin == null ? null : new BoneWeights[vertices.Length];
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var point = original.vertexPoints[i];
            vertices[point] = new(mesh.Vertices[i].Position, default, default, default);
            skin?[point] = mesh.Skin![i];
        }
        int[] indices = [.. mesh.Indices.Select(vertex => original.vertexPoints[vertex])];
        return new MeshSimplifier(new(vertices, indices, mesh.Name + " shadow", skin)).CollapseAll(MaxShadowError);
    }

    MeshSimplifier(Mesh mesh)
    {
        this.mesh = mesh;
        triangleVertices = [.. mesh.Indices];
        vertexPoints = new int[mesh.Vertices.Length];
        var pointIndices = new Dictionary<Vector3, int>();
        for (var i = 0; i < vertexPoints.Length; i++)
        {
            var position = mesh.Vertices[i].Position;
            if (!pointIndices.TryGetValue(position, out var index))
            {
                index = points.Count;
                pointIndices.Add(position, index);
                points.Add(new(position));
            }
            vertexPoints[i] = index;
        }
        for (var triangle = 0; triangle < triangleVertices.Length / 3; triangle++) AddToPoints(triangle);
    }

    /// <summary>Adds a triangle to its points, or removes it if it has no area and so can't be seen.</summary>
    void AddToPoints(int triangle)
    {
        var span = GetVertices(triangle);
        var (a, b, c) = (vertexPoints[span[0]], vertexPoints[span[1]], vertexPoints[span[2]]);
        if (a == b || b == c || c == a)
        {
            span.Fill(-1);
            return;
        }
        points[a].Triangles.Add(triangle);
        points[b].Triangles.Add(triangle);
        points[c].Triangles.Add(triangle);
    }

    /// <summary>Finds the connected pieces of the mesh, and lowers the error limit in details and right beside them.</summary>
    void ProtectDetails()
    {
        var details = new List<Bounds>();
        var maxSize = mesh.Bounds.Size.Length() * MaxDetailFraction;
        var visited = new bool[points.Count];
        for (var first = 0; first < points.Count; first++)
        {
            if (visited[first] || points[first].Triangles.Count == 0) continue;
            var bounds = GetPieceBounds(first, visited);
            var hasOutline = mesh.Vertices[triangleVertices[points[first].Triangles[0] * 3]].Colour.W >= MinOutlinedFinish;
            if (!hasOutline || bounds.Size.Length() < maxSize) details.Add(bounds);
        }
        foreach (var point in points)
            if (details.Exists(bounds => bounds.Grow(DetailMargin).Contains(point.Position))) point.MaxError = MaxDetailError;
    }

    /// <summary>Returns the bounds of all points that are connected to the given one.</summary>
    /// <param name="visited">The points of earlier pieces. The points of this piece are added.</param>
    Bounds GetPieceBounds(int first, bool[] visited)
    {
        var bounds = Bounds.None;
        var reached = new Queue<int>([first]);
        visited[first] = true;
        while (reached.TryDequeue(out var index))
        {
            var point = points[index];
            bounds = bounds.With(point.Position);
            foreach (var triangle in point.Triangles)
                foreach (var vertex in GetVertices(triangle))
                {
                    var next = vertexPoints[vertex];
                    if (visited[next]) continue;
                    visited[next] = true;
                    reached.Enqueue(next);
                }
        }
        return bounds;
    }

    Mesh CollapseAll(float maxError)
    {
        // Start with half the error limit, so that nearly flat parts are simplified first.
        const int steps = 2;
        for (var step = 1; step <= steps; step++)
        {
            foreach (var point in points) point.IsBlocked = false;
            bool hasChanged;
            do
            {
                hasChanged = false;
                for (var i = 0; i < points.Count; i++)
                    if (!points[i].IsBlocked) hasChanged |= TryCollapse(i, maxError * step / steps);
            }
            while (hasChanged);
        }
        return BuildResult();
    }

    /// <summary>Returns the mesh of all remaining triangles.</summary>
    Mesh BuildResult()
    {
        // For each vertex, its index in the new mesh plus 1, or 0 if it hasn't been added.
        var newIndices = new int[mesh.Vertices.Length];
        var vertices = new List<MeshVertex>();
        var indices = new List<int>();
        var parts = new List<MeshPart>();
        var skin = mesh.Skin == null ? null : new List<BoneWeights>();
        foreach (var part in mesh.Parts)
        {
            var first = indices.Count;
            foreach (var vertex in triangleVertices.AsSpan(part.FirstIndex, part.IndexCount))
            {
                if (vertex < 0) continue;
                if (newIndices[vertex] == 0)
                {
                    vertices.Add(mesh.Vertices[vertex]);
                    skin?.Add(mesh.Skin![vertex]);
                    newIndices[vertex] = vertices.Count;
                }
                indices.Add(newIndices[vertex] - 1);
            }
            parts.Add(part with { FirstIndex = first, IndexCount = indices.Count - first });
        }
        return new([.. vertices], [.. indices], mesh.Name, skin?.ToArray(), [.. parts]);
    }

    Span<int> GetVertices(int triangle) => triangleVertices.AsSpan(triangle * 3, 3);

    /// <summary>Returns the vertex of a triangle at a point, or -1.</summary>
    int FindVertex(int triangle, int point)
    {
        foreach (var vertex in GetVertices(triangle))
            if (vertexPoints[vertex] == point) return vertex;
        return -1;
    }

    /// <summary>Merges a point into the neighbour that causes the smallest error, if that is below the limit.</summary>
    // Most meshes are simplified once, when a scene starts. The JIT compiler wouldn't have optimised these methods by then.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool TryCollapse(int index, float maxError)
    {
        var point = points[index];
        point.IsBlocked = true;
        var (best, lowest) = (-1, MathF.Min(maxError, point.MaxError));
        if (point.Error >= lowest) return false;
        FindNeighbours(index);
        // Where colours meet or the surface ends, a point can only move along the border.
        if (borders.Count is not (0 or 2)) return false;
        foreach (var other in borders.Count == 0 ? neighbours : borders)
        {
            var error = GetCollapseError(index, other, lowest);
            if (error < lowest) (best, lowest) = (other, error);
        }
        if (best < 0) return false;
        Collapse(index, best, lowest);
        return true;
    }

    /// <summary>Merges a point into a neighbour, and removes the triangles between them.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Collapse(int index, int targetIndex, float error)
    {
        FindReplacements(index, targetIndex);
        var (point, target) = (points[index], points[targetIndex]);
        target.Error = MathF.Max(target.Error, error);
        foreach (var triangle in point.Triangles)
            if (FindVertex(triangle, targetIndex) >= 0)
            {
                foreach (var vertex in GetVertices(triangle))
                    if (vertexPoints[vertex] != index) points[vertexPoints[vertex]].Triangles.Remove(triangle);
                GetVertices(triangle).Fill(-1);
            }
            else
            {
                foreach (ref var vertex in GetVertices(triangle))
                    if (vertexPoints[vertex] == index) vertex = GetReplacement(vertex);
                target.Triangles.Add(triangle);
            }
        point.Triangles.Clear();
        foreach (var neighbour in neighbours) points[neighbour].IsBlocked = false;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindNeighbours(int index)
    {
        var point = points[index];
        neighbours.Clear();
        edges.Clear();
        borders.Clear();
        adjacentTriangles.Clear();
        foreach (var triangle in point.Triangles)
        {
            var span = GetVertices(triangle);
            var at = 0;
            while (vertexPoints[span[at]] != index) at++;
            var vertex = span[at];
            Vector3 next = points[vertexPoints[span[(at + 1) % 3]]].Position, last = points[vertexPoints[span[(at + 2) % 3]]].Position;
            adjacentTriangles.Add(
                new(triangle, vertex, next, last, Vector3.Normalize(Vector3.Cross(next - point.Position, last - point.Position))));
            foreach (var other in span)
                if (vertexPoints[other] != index) AddEdge(vertex, other);
        }
        // An edge is a border unless exactly two triangles with the same vertices meet there.
        for (var i = 0; i < edges.Count; i++)
            if (edges[i].Triangles != 2) borders.Add(neighbours[i]);
    }

    /// <summary>
    /// Counts a triangle at the edge to a neighbour. The count is reset if the triangles at the edge have different vertices there.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void AddEdge(int vertex, int other)
    {
        var i = neighbours.IndexOf(vertexPoints[other]);
        if (i < 0)
        {
            neighbours.Add(vertexPoints[other]);
            edges.Add((vertex, other, 1));
            return;
        }
        var edge = edges[i];
        var isSame = edge.Vertex == vertex && edge.Neighbour == other;
        edges[i] = isSame ? edge with { Triangles = edge.Triangles + 1 } : default;
    }

    /// <summary>
    /// Finds the vertices that can replace the vertices of a point when it is
    /// merged into another one. Both must belong to the same triangle.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FindReplacements(int point, int other)
    {
        replacements.Clear();
        foreach (var triangle in points[point].Triangles)
        {
            var replacement = FindVertex(triangle, other);
            if (replacement >= 0) replacements.Add((FindVertex(triangle, point), replacement));
        }
    }

    int GetReplacement(int vertex)
    {
        foreach (var (from, replacement) in replacements)
            if (from == vertex) return replacement;
        return -1;
    }

    /// <summary>
    /// Returns the error of merging a point into another. It is infinite if they can't be
    /// merged, or if the error reaches the lowest so far.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float GetCollapseError(int point, int other, float lowest)
    {
        var (from, to) = (points[point].Position, points[other].Position);
        var error = 0f;
        if (borders.Count == 2)
        {
            var previous = points[borders[0] == other ? borders[1] : borders[0]].Position;
            error = BorderErrorWeight * Vector3.Cross(Vector3.Normalize(to - previous), from - to).Length();
        }
        FindReplacements(point, other);
        foreach (var (vertex, replacement) in replacements) error = MathF.Max(error, VertexDifference(vertex, replacement));
        foreach (ref readonly var adjacent in CollectionsMarshal.AsSpan(adjacentTriangles))
        {
            if (FindVertex(adjacent.Triangle, other) >= 0) continue;
            error = MathF.Max(error, MathF.Abs(Vector3.Dot(adjacent.Normal, to - from)));
            if (error >= lowest || GetReplacement(adjacent.Vertex) < 0) return float.PositiveInfinity;
            // A triangle must not turn by 60 degrees or more, or the surface would fold.
            var newNormal = Vector3.Cross(adjacent.Next - to, adjacent.Last - to);
            if (Vector3.Dot(adjacent.Normal, newNormal) <= 0.5f * newNormal.Length()) return float.PositiveInfinity;
        }
        // In a fine mesh there are many merges, but successive ones seldom move the surface
        // in the same direction. So the smaller error counts only half.
        return MathF.Max(error, points[point].Error) + MathF.Min(error, points[point].Error) / 2;
    }

    float VertexDifference(int a, int b)
    {
        var (one, other) = (mesh.Vertices[a], mesh.Vertices[b]);
        var colours = Vector4.Distance(Vector4.SquareRoot(one.Colour), Vector4.SquareRoot(other.Colour));
        var normals = Vector3.Distance(one.Normal, other.Normal);
        if (mesh.Skin is not { } skin) return ColourErrorWeight * colours + NormalErrorWeight * normals;
        var bones = MathF.Max(BoneDifference(skin[a], skin[b]), BoneDifference(skin[b], skin[a]));
        return ColourErrorWeight * colours + SkinnedNormalErrorWeight * normals + BoneErrorWeight * bones;
    }

    /// <summary>Returns how much the weight of one vertex's first bone differs at another vertex.</summary>
    static float BoneDifference(in BoneWeights one, in BoneWeights other) => MathF.Abs(one.Weight1 - GetWeight(other, one.Bone1));

    static float GetWeight(in BoneWeights skin, float bone)
    {
        if (skin.Bone1 == bone) return skin.Weight1;
        return skin.Bone2 == bone ? skin.Weight2 : 0;
    }
}
