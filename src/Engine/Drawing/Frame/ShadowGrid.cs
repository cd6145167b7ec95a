using System.Numerics;

namespace Engine;

/// <summary>
/// A grid that records which cells of the ground have any shadow or lamplight. All others can be drawn without reading the shadow map,
/// which takes most of the ground's time with software rendering.
/// </summary>
sealed class ShadowGrid
{
    const float CellSize = 0.5f;

    bool[] shadedCells = [];
    Vector2[] projectedVertices = new Vector2[1024];
    int[] sortedIndices = new int[1024];
    Vector2 origin, margin;
    int width, depth;

    /// <param name="rect">The area of the world that the map covers: x, z, width, depth.</param>
    /// <param name="margin">The radius around each point within which the map is read when the point is drawn.</param>
    public void Begin(Vector4 rect, float margin)
    {
        (origin, this.margin) = (new(rect.X, rect.Y), new(margin));
        (width, depth) = ((int)MathF.Ceiling(rect.Z / CellSize), (int)MathF.Ceiling(rect.W / CellSize));
        if (shadedCells.Length != width * depth) shadedCells = new bool[width * depth];
        Array.Clear(shadedCells);
    }

    /// <summary>Also marks all cells that are marked in another grid for the same map.</summary>
    public void Mark(ShadowGrid other)
    {
        for (var i = 0; i < shadedCells.Length; i++) shadedCells[i] |= other.shadedCells[i];
    }

    /// <summary>Marks the cells that an ellipse touches.</summary>
    public void Mark(Vector2 centre, Vector2 halfSize)
    {
        halfSize += margin;
        var (x0, z0, x1, z1) = GetCells(centre - halfSize, centre + halfSize);
        for (var z = z0; z <= z1; z++)
            for (var x = x0; x <= x1; x++)
            {
                var low = origin + new Vector2(x, z) * CellSize;
                var nearest = Vector2.Clamp(centre, low, low + new Vector2(CellSize));
                if (((nearest - centre) / halfSize).LengthSquared() < 1) shadedCells[z * width + x] = true;
            }
    }

    /// <summary>Marks the cells that the shadow of a mesh touches, and returns the bounds of the shadow.</summary>
    /// <param name="slope">The horizontal direction towards the sun, per unit of height.</param>
    public Bounds Mark(Mesh mesh, Matrix4x4 matrix, ReadOnlySpan<Vector4> bones, Vector2 slope, float height)
    {
        if (projectedVertices.Length < mesh.Vertices.Length) projectedVertices = new Vector2[mesh.Vertices.Length];
        var bounds = Bounds.None;
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var position = mesh.Vertices[i].Position;
            position = bones.Length == 0 ? Vector3.Transform(position, matrix) : ApplySkin(new(position, 1), mesh.Skin![i], bones);
            projectedVertices[i] = new Vector2(position.X, position.Z) - slope * (position.Y - height);
            bounds = bounds.With(new Vector3(projectedVertices[i].X, height, projectedVertices[i].Y));
        }
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector2 a = projectedVertices[mesh.Indices[i]],
                b = projectedVertices[mesh.Indices[i + 1]], c = projectedVertices[mesh.Indices[i + 2]];
            var (x0, z0, x1, z1) = GetCells(Vector2.Min(a, Vector2.Min(b, c)) - margin, Vector2.Max(a, Vector2.Max(b, c)) + margin);
            for (var z = z0; z <= z1; z++) shadedCells.AsSpan(z * width + x0, x1 - x0 + 1).Fill(true);
        }
        return bounds;
    }

    static Vector3 ApplySkin(Vector4 point, in BoneWeights skin, ReadOnlySpan<Vector4> bones)
    {
        int i = (int)skin.Bone1 * 3, k = (int)skin.Bone2 * 3;
        return new Vector3(Vector4.Dot(bones[i], point), Vector4.Dot(bones[i + 1], point), Vector4.Dot(bones[i + 2], point)) * skin.Weight1
            + new Vector3(Vector4.Dot(bones[k], point), Vector4.Dot(bones[k + 1], point), Vector4.Dot(bones[k + 2], point)) * skin.Weight2;
    }

    /// <summary>Returns the cells that a box touches, or the nearest cells at the edge if the box lies outside the map.</summary>
    (int X0, int Z0, int X1, int Z1) GetCells(Vector2 min, Vector2 max)
    {
        var (low, high) = ((min - origin) / CellSize, (max - origin) / CellSize);
        return (X(low.X), Z(low.Y), X(high.X), Z(high.Y));

        int X(float at) => Math.Clamp((int)at, 0, width - 1);
        int Z(float at) => Math.Clamp((int)at, 0, depth - 1);
    }

    /// <summary>
    /// Sorts the triangles of a part of the ground so that unshaded ones come first, and returns
    /// the number of their indices. Triangles outside the view are left out.
    /// </summary>
    public int Sort(Mesh mesh, in MeshPart part, Vector3 position, CameraView view, out ReadOnlySpan<int> indices)
    {
        if (sortedIndices.Length < part.IndexCount) sortedIndices = new int[part.IndexCount];
        var (bright, dark) = (0, part.IndexCount);
        for (var i = 0; i < part.IndexCount; i += 3)
        {
            var triangle = mesh.Indices.AsSpan(part.FirstIndex + i, 3);
            var a = mesh.Vertices[triangle[0]].Position;
            var b = mesh.Vertices[triangle[1]].Position;
            var c = mesh.Vertices[triangle[2]].Position;
            var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)) + position, Vector3.Max(a, Vector3.Max(b, c)) + position);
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
        var shadedIndices = sortedIndices.AsSpan(dark, part.IndexCount - dark);
        shadedIndices.CopyTo(sortedIndices.AsSpan(bright));
        indices = sortedIndices.AsSpan(0, bright + shadedIndices.Length);
        return bright;
    }

    bool IsShaded(Vector2 min, Vector2 max)
    {
        // Shrink the box, so that a triangle that ends at the edge of a cell doesn't touch the
        // next one. A vertical triangle exactly between two cells touches both.
        var epsilon = new Vector2(1e-3f);
        var (x0, z0, x1, z1) = GetCells(Vector2.Min(min + epsilon, max - epsilon), Vector2.Max(min + epsilon, max - epsilon));
        for (var z = z0; z <= z1; z++)
            if (shadedCells.AsSpan(z * width + x0, x1 - x0 + 1).Contains(true)) return true;
        return false;
    }
}
