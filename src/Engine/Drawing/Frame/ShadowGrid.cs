using System.Numerics;

namespace Engine;

/// <summary>
/// Knows on which squares of the ground any shadow or lamplight falls. Elsewhere the map of both needn't be read, which takes most of
/// the ground's time where the processor draws.
/// </summary>
sealed class ShadowGrid
{
    const float CellSize = 0.5f;

    bool[] shaded = [];
    Vector2[] projectedVertices = new Vector2[1024];
    int[] sortedIndices = new int[1024];
    Vector2 origin, margin;
    int width, depth;

    /// <param name="rect">The part of the world that the map shows.</param>
    /// <param name="margin">How far beside a place the map is read.</param>
    public void Begin(Vector4 rect, float margin)
    {
        (origin, this.margin) = (new(rect.X, rect.Y), new(margin));
        (width, depth) = ((int)MathF.Ceiling(rect.Z / CellSize), (int)MathF.Ceiling(rect.W / CellSize));
        if (shaded.Length != width * depth) shaded = new bool[width * depth];
        Array.Clear(shaded);
    }

    /// <summary>Marks all that is marked in another one for the same map.</summary>
    public void Mark(ShadowGrid other)
    {
        for (var i = 0; i < shaded.Length; i++) shaded[i] |= other.shaded[i];
    }

    /// <summary>Marks all that a round patch touches.</summary>
    /// <param name="half">Half of its size.</param>
    public void Mark(Vector2 middle, Vector2 half)
    {
        half += margin;
        var (x0, z0, x1, z1) = CellsIn(middle - half, middle + half);
        for (var z = z0; z <= z1; z++)
            for (var x = x0; x <= x1; x++)
            {
                var low = origin + new Vector2(x, z) * CellSize;
                var nearest = Vector2.Clamp(middle, low, low + new Vector2(CellSize));
                if (((nearest - middle) / half).LengthSquared() < 1) shaded[z * width + x] = true;
            }
    }

    /// <summary>Marks all that the shadow of a thing touches, and tells how far it reaches.</summary>
    /// <param name="slope">How far a shadow goes for each unit of height.</param>
    public Bounds Mark(Mesh mesh, Matrix4x4 place, ReadOnlySpan<Vector4> bones, Vector2 slope, float height)
    {
        if (projectedVertices.Length < mesh.Vertices.Length) projectedVertices = new Vector2[mesh.Vertices.Length];
        var reach = Bounds.None;
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var at = mesh.Vertices[i].Position;
            at = bones.Length == 0 ? Vector3.Transform(at, place) : ApplySkin(new(at, 1), mesh.Skin![i], bones);
            projectedVertices[i] = new Vector2(at.X, at.Z) - slope * (at.Y - height);
            reach = reach.With(new Vector3(projectedVertices[i].X, height, projectedVertices[i].Y));
        }
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector2 a = projectedVertices[mesh.Indices[i]], b = projectedVertices[mesh.Indices[i + 1]], c = projectedVertices[mesh.Indices[i + 2]];
            var (x0, z0, x1, z1) = CellsIn(Vector2.Min(a, Vector2.Min(b, c)) - margin, Vector2.Max(a, Vector2.Max(b, c)) + margin);
            for (var z = z0; z <= z1; z++) shaded.AsSpan(z * width + x0, x1 - x0 + 1).Fill(true);
        }
        return reach;
    }

    static Vector3 ApplySkin(Vector4 at, in BoneWeights skin, ReadOnlySpan<Vector4> bones)
    {
        int i = (int)skin.Bone1 * 3, k = (int)skin.Bone2 * 3;
        return new Vector3(Vector4.Dot(bones[i], at), Vector4.Dot(bones[i + 1], at), Vector4.Dot(bones[i + 2], at)) * skin.Weight1
            + new Vector3(Vector4.Dot(bones[k], at), Vector4.Dot(bones[k + 1], at), Vector4.Dot(bones[k + 2], at)) * skin.Weight2;
    }

    /// <summary>The squares that a box touches. Of one outside the map, those at its edge.</summary>
    (int X0, int Z0, int X1, int Z1) CellsIn(Vector2 min, Vector2 max)
    {
        var (low, high) = ((min - origin) / CellSize, (max - origin) / CellSize);
        return (X(low.X), Z(low.Y), X(high.X), Z(high.Y));

        int X(float at) => Math.Clamp((int)at, 0, width - 1);
        int Z(float at) => Math.Clamp((int)at, 0, depth - 1);
    }

    /// <summary>
    /// Puts those triangles of a part of the ground first on which no shadow lies, and tells how many corners they have. Those outside a
    /// view are left out.
    /// </summary>
    public int Sort(Mesh mesh, in MeshPart part, Vector3 place, CameraView view, out ReadOnlySpan<int> indices)
    {
        if (sortedIndices.Length < part.IndexCount) sortedIndices = new int[part.IndexCount];
        var (bright, dark) = (0, part.IndexCount);
        for (var i = 0; i < part.IndexCount; i += 3)
        {
            var triangle = mesh.Indices.AsSpan(part.FirstIndex + i, 3);
            var a = mesh.Vertices[triangle[0]].Position;
            var b = mesh.Vertices[triangle[1]].Position;
            var c = mesh.Vertices[triangle[2]].Position;
            var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)) + place, Vector3.Max(a, Vector3.Max(b, c)) + place);
            if (!view.Sees(new(min, max))) continue;
            if (IsShaded(new(min.X, min.Z), new(max.X, max.Z)))
            {
                dark -= 3;
                triangle.CopyTo(sortedIndices.AsSpan(dark));
            }
            else
            {
                triangle.CopyTo(sortedIndices.AsSpan(bright));
                bright += 3;
            }
        }
        var shadedCorners = sortedIndices.AsSpan(dark, part.IndexCount - dark);
        shadedCorners.CopyTo(sortedIndices.AsSpan(bright));
        indices = sortedIndices.AsSpan(0, bright + shadedCorners.Length);
        return bright;
    }

    bool IsShaded(Vector2 min, Vector2 max)
    {
        // What ends where a square begins doesn't touch it; what stands upright between two touches both.
        var hair = new Vector2(1e-3f);
        var (x0, z0, x1, z1) = CellsIn(Vector2.Min(min + hair, max - hair), Vector2.Max(min + hair, max - hair));
        for (var z = z0; z <= z1; z++)
            if (shaded.AsSpan(z * width + x0, x1 - x0 + 1).Contains(true)) return true;
        return false;
    }
}
