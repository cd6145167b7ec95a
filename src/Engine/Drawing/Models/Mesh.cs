using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A vertex of a mesh. Colours are linear. Their alpha is the finish: 1 for paint with an outline, 0.5 for paint without one, 0 for a glow.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public record struct MeshVertex(Vector3 Position, Vector3 Normal, Vector4 Colour, Vector2 Uv);

/// <summary>The two bones that a vertex follows, with their weights.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct BoneWeights(float Bone1, float Bone2, float Weight1, float Weight2);

/// <summary>A range of triangles with its own material.</summary>
public readonly record struct MeshPart(int FirstIndex, int IndexCount, string Material);

/// <summary>A triangle mesh whose front faces are clockwise. Works without a window.</summary>
public sealed class Mesh
{
    public const int MaxVertices = 1 << 20;

    static int lastId;

    internal readonly int Id = Interlocked.Increment(ref lastId);
    internal int Version, VertexVersion;
    internal object? GpuCopy;

    public Mesh(MeshVertex[] vertices, int[] indices, string name = "", BoneWeights[]? skin = null, params MeshPart[] parts)
    {
        (Vertices, Indices, Name, Skin) = (vertices, indices, name, skin);
        Parts = parts.Length > 0 ? parts : [new(0, indices.Length, "")];
        MeasureBounds();
    }

    public string Name { get; }
    public MeshVertex[] Vertices { get; set; }
    public int[] Indices { get; set; }
    public BoneWeights[]? Skin { get; }
    public MeshPart[] Parts { get; set; }
    public Bounds Bounds { get; private set; }

    /// <summary>
    /// The bounds of the lowest part, which give the size of the contact shadow on the ground. Empty if the mesh starts above the ground.
    /// </summary>
    internal Bounds Footprint { get; private set; }

    /// <summary>
    /// Returns a mesh with fewer triangles that looks the same when one unit is the
    /// given number of pixels long on screen, or this mesh if there is none.
    /// </summary>
    internal Mesh SelectLod(float pixelsPerUnit)
    {
        var level = MeshSimplifier.LevelFor(pixelsPerUnit);
        return level < 0 ? this : GetSimplified(ref lods[level], level);
    }

    /// <summary>A mesh with fewer triangles that casts nearly the same shadow.</summary>
    internal Mesh ShadowMesh => GetSimplified(ref shadow, null);

    /// <summary>
    /// The queue in which meshes are simplified one after the other. Most are requested in the
    /// frame in which a scene starts, and would otherwise take all cores from it.
    /// </summary>
    static readonly TaskFactory simplifyTasks = new(new ConcurrentExclusiveSchedulerPair().ExclusiveScheduler);

    readonly Task<Mesh>?[] lods = new Task<Mesh>?[MeshSimplifier.LevelCount];
    Task<Mesh>? shadow;

    /// <summary>
    /// Returns a simplified mesh, which is created in the background. Returns this
    /// mesh until it is ready, and always if this mesh has been changed.
    /// </summary>
    /// <param name="level">The level of detail; null for the mesh that casts the shadow.</param>
    Mesh GetSimplified(ref Task<Mesh>? simplified, int? level)
    {
        if (Version > 0) return this;
        simplified ??= StartSimplifying(level);
        return simplified.IsCompletedSuccessfully ? simplified.Result : this;
    }

    /// <summary>
    /// Starts simplifying in the background. This is a separate method because its lambda would otherwise allocate memory
    /// each time <see cref="GetSimplified"/> is called.
    /// </summary>
    Task<Mesh> StartSimplifying(int? level) => simplifyTasks.StartNew(() =>
        level == null ? MeshSimplifier.SimplifyForShadow(this) : MeshSimplifier.Simplify(this, level.Value));

    /// <summary>Makes changed vertices and triangles visible from the next draw call on.</summary>
    public void Apply()
    {
        MeasureBounds();
        VertexVersion++;
        ApplyTriangles();
    }

    /// <summary>Like <see cref="Apply"/>, but for changed triangles only. The vertices aren't uploaded again.</summary>
    public void ApplyTriangles()
    {
        if (Parts.Length == 1) Parts[0] = Parts[0] with { IndexCount = Indices.Length };
        Version++;
    }

    /// <summary>Creates a level rectangle around the origin that is visible from above.</summary>
    public static Mesh CreateFloor(float width = 1, float depth = 1, float y = 0) =>
        CreateQuad("floor", new(-width / 2, y, -depth / 2), new(0, 0, depth), new(width, 0, 0));

    /// <summary>
    /// Creates a parallelogram from a corner and two sides. Seen from the front, the second side follows the first clockwise.
    /// </summary>
    public static Mesh CreateQuad(string name, Vector3 corner, Vector3 first, Vector3 second)
    {
        var normal = Vector3.Normalize(Vector3.Cross(first, second));
        MeshVertex At(Vector3 p, float u, float v) => new(p, normal, new(1, 1, 1, 0.5f), new(u, v));
        MeshVertex[] vertices = [At(corner, 0, 0), At(corner + first, 0, 1), At(corner + first + second, 1, 1), At(corner + second, 1, 0)];
        return new(vertices, [0, 1, 2, 0, 2, 3], name);
    }

    void MeasureBounds()
    {
        var bounds = Engine.Bounds.None;
        foreach (ref readonly var vertex in Vertices.AsSpan()) bounds = bounds.With(vertex.Position);
        Bounds = bounds.IsNone ? default : bounds;
        var footprint = Engine.Bounds.None;
        if (Bounds.Min.Y < 0.15f)
            foreach (ref readonly var vertex in Vertices.AsSpan())
                if (vertex.Position.Y < Bounds.Min.Y + 0.25f) footprint = footprint.With(vertex.Position);
        Footprint = footprint;
    }

    public override string ToString() => $"{Name} ({Vertices.Length} vertices)";
}
