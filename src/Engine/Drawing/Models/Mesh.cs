using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A corner of a mesh. Colours are linear, the way light adds up; their alpha is the finish: 1 painted with outline, 0.5 painted
/// without, 0 glowing.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public record struct MeshVertex(Vector3 Position, Vector3 Normal, Vector4 Colour, Vector2 Uv);

/// <summary>The two bones that a corner follows, and how much it follows each.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct BoneWeights(float Bone1, float Bone2, float Weight1, float Weight2);

/// <summary>A run of triangles with a material of its own.</summary>
public readonly record struct MeshPart(int FirstIndex, int IndexCount, string Material);

/// <summary>A surface of triangles, seen from the side where their corners run clockwise. It needs no window.</summary>
public sealed class Mesh
{
    /// <summary>The most corners that one mesh may have.</summary>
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
    /// The box round its lowest part, which tells how large a patch of ground it shades; none when it doesn't stand at the bottom.
    /// </summary>
    internal Bounds Footprint { get; private set; }

    /// <summary>
    /// A mesh with fewer triangles that looks the same when one of its units is shown so many dots long; this one if there is none.
    /// </summary>
    internal Mesh SelectLod(float dots)
    {
        var level = MeshSimplifier.LevelFor(dots);
        return level < 0 ? this : GetSimplified(ref lods[level], level);
    }

    /// <summary>A mesh that casts nearly the same shadow.</summary>
    internal Mesh ShadowMesh => GetSimplified(ref shadow, null);

    /// <summary>One after the other: most are wanted in the frame in which a match begins, and would take all cores from it.</summary>
    static readonly TaskFactory simplifyTasks = new(new ConcurrentExclusiveSchedulerPair().ExclusiveScheduler);

    readonly Task<Mesh>?[] lods = new Task<Mesh>?[MeshSimplifier.LevelCount];
    Task<Mesh>? shadow;

    /// <summary>Has a twin made beside the frames. As long as it isn't ready, and for a mesh that changes, this one serves.</summary>
    /// <param name="level">How light it is; none for the one that casts the shadow.</param>
    Mesh GetSimplified(ref Task<Mesh>? twin, int? level)
    {
        if (Version > 0) return this;
        twin ??= Begin(level);
        return twin.IsCompletedSuccessfully ? twin.Result : this;
    }

    /// <summary>By itself, or each look for a twin would leave garbage.</summary>
    Task<Mesh> Begin(int? level) => simplifyTasks.StartNew(() => level == null ? MeshSimplifier.SimplifyForShadow(this) : MeshSimplifier.Simplify(this, level.Value));

    /// <summary>Shows changed corners and triangles from the next drawing on.</summary>
    public void Apply()
    {
        MeasureBounds();
        VertexVersion++;
        ApplyTriangles();
    }

    /// <summary>The same for other triangles between the same corners.</summary>
    public void ApplyTriangles()
    {
        if (Parts.Length == 1) Parts[0] = Parts[0] with { IndexCount = Indices.Length };
        Version++;
    }

    /// <summary>A flat square of side 1 on the ground, seen from above.</summary>
    public static Mesh Floor(float width = 1, float depth = 1, float y = 0) =>
        Quad("floor", new(-width / 2, y, -depth / 2), new(0, 0, depth), new(width, 0, 0));

    /// <summary>A four-cornered surface; the second side follows the first clockwise, seen from the front.</summary>
    public static Mesh Quad(string name, Vector3 corner, Vector3 first, Vector3 second)
    {
        var normal = Vector3.Normalize(Vector3.Cross(first, second));
        MeshVertex At(Vector3 p, float u, float v) => new(p, normal, new(1, 1, 1, 0.5f), new(u, v));
        MeshVertex[] corners = [At(corner, 0, 0), At(corner + first, 0, 1), At(corner + first + second, 1, 1), At(corner + second, 1, 0)];
        return new(corners, [0, 1, 2, 0, 2, 3], name);
    }

    void MeasureBounds()
    {
        var bounds = Engine.Bounds.None;
        foreach (ref readonly var vertex in Vertices.AsSpan()) bounds = bounds.With(vertex.Position);
        Bounds = bounds.IsNone ? default : bounds;
        var foot = Engine.Bounds.None;
        if (Bounds.Min.Y < 0.15f)
            foreach (ref readonly var vertex in Vertices.AsSpan())
                if (vertex.Position.Y < Bounds.Min.Y + 0.25f) foot = foot.With(vertex.Position);
        Footprint = foot;
    }

    public override string ToString() => $"{Name} ({Vertices.Length} corners)";
}
