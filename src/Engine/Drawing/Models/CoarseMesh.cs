namespace Engine;

/// <summary>Makes the coarse twin of a mesh for its moving shadow, of which one sees the outline alone: corners that lie close together become one.</summary>
static class CoarseMesh
{
    /// <summary>How close: five dots of the shadows' map.</summary>
    const float Cell = 0.08f;

    public static Mesh Of(Mesh mesh)
    {
        var numbers = new Dictionary<(int, int, int, float), int>();
        var vertices = new List<MeshVertex>();
        var skin = mesh.Skin == null ? null : new List<MeshSkin>();
        var joined = new int[mesh.Vertices.Length];
        var counts = new List<int>();
        for (var i = 0; i < joined.Length; i++)
        {
            var at = mesh.Vertices[i].Position / Cell;
            // A hand that rests on the belly must be able to leave it.
            var key = ((int)MathF.Round(at.X), (int)MathF.Round(at.Y), (int)MathF.Round(at.Z), mesh.Skin?[i].Bone1 ?? 0);
            if (!numbers.TryGetValue(key, out joined[i]))
            {
                numbers[key] = joined[i] = vertices.Count;
                vertices.Add(default);
                counts.Add(0);
                skin?.Add(mesh.Skin![i]);
            }
            var corner = joined[i];
            vertices[corner] = vertices[corner] with { Position = vertices[corner].Position + mesh.Vertices[i].Position };
            counts[corner]++;
        }
        for (var i = 0; i < vertices.Count; i++) vertices[i] = vertices[i] with { Position = vertices[i].Position / counts[i] };

        var known = new HashSet<(int, int, int)>();
        var indices = new List<int>();
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (joined[mesh.Indices[i]], joined[mesh.Indices[i + 1]], joined[mesh.Indices[i + 2]]);
            if (a == b || b == c || c == a) continue;
            var (low, high) = (Math.Min(a, Math.Min(b, c)), Math.Max(a, Math.Max(b, c)));
            if (known.Add((low, a + b + c - low - high, high))) indices.AddRange([a, b, c]);
        }
        return new([.. vertices], [.. indices], mesh.Name + " shadow", skin?.ToArray());
    }
}
