using System.Numerics;
using System.Runtime.InteropServices;
using Base;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// The items of a draw list, grouped into batches with the same mesh and material. Each batch is drawn with
/// one call, and can be drawn in several passes.
/// </summary>
sealed class MeshBatches(GraphicsDevice device)
{
    [StructLayout(LayoutKind.Sequential)]
    struct Instance { public Vector4 Row1, Row2, Row3, Tint; }

    /// <summary>Items that are drawn with one call. Flat objects, which have no mesh, each form a separate batch.</summary>
    public struct Batch { public int First, Count; public bool HasOutline; }

    public readonly List<Batch> Batches = [];

    readonly uint buffer = device.Gl.GenBuffer();
    Instance[] instances = new Instance[64];
    DrawList drawList = null!;

    public void Prepare(DrawList items)
    {
        drawList = items;
        Batches.Clear();
        if (instances.Length < items.Count) instances = new Instance[items.Count * 2];
        for (var i = 0; i < items.Count; i++)
        {
            ref readonly var item = ref items[i];
            var rows = Matrix4x4.Transpose(item.Matrix);
            instances[i] = new() { Row1 = rows.X, Row2 = rows.Y, Row3 = rows.Z, Tint = item.Tint };
            if (i > 0 && CanBatch(items[i - 1], item)) CollectionsMarshal.AsSpan(Batches)[^1].Count++;
            else Batches.Add(new() { First = i, Count = 1, HasOutline = item.Mesh != null && item.HasOutline });
        }
        if (items.Count == 0) return;
        device.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        device.Gl.BufferData<Instance>(BufferTargetARB.ArrayBuffer, instances.AsSpan(0, items.Count), BufferUsageARB.StreamDraw);
    }

    /// <summary>Whether two items can be drawn with one call. Skinned meshes and flat objects are always drawn separately.</summary>
    static bool CanBatch(in DrawItem a, in DrawItem b)
    {
        if (b.Mesh == null || b.Mesh.Skin != null || a.Mesh != b.Mesh || a.Part != b.Part) return false;
        return a.Material == b.Material && a.HasOutline == b.HasOutline;
    }

    public ref readonly DrawItem this[in Batch batch] => ref drawList[batch.First];

    /// <summary>Draws all items of a batch with one call.</summary>
    /// <param name="programSource">The program to use instead of the shader's own.</param>
    /// <param name="triangles">The triangles to draw instead of the item's part, from the indices that the device was last given.</param>
    /// <param name="outline">The colour of the outlines of skinned meshes, or transparent for the usual dark ones.</param>
    public void Draw(
        in Batch batch, ShaderFeatures features, string? programSource = null, MeshPart? triangles = null, Colour outline = default)
    {
        ref readonly var item = ref drawList[batch.First];
        var skinned = item.Renderer as SkinnedMeshRenderer;
        if (item.Mesh.Skin == null) skinned = null;
        if (skinned != null) features |= ShaderFeatures.Skin;
        var albedo = (features & ShaderFeatures.Shadow) == 0 ? GetAlbedo(item.Material) : default;
        if (albedo.Texture != null) features |= ShaderFeatures.Textured;
        var program = device.GetProgram(programSource ?? item.Material.Shader.Program, features);
        program.Use();
        program.Set(item.Material, device);
        if (albedo.Texture != null && program.AlbedoTransform >= 0)
        {
            device.Bind(ShaderProgram.AlbedoUnit, albedo.Texture);
            device.Gl.Uniform4(program.AlbedoTransform, albedo.Number);
        }
        device.Bind(item.Mesh, keepSortedIndices: triangles != null);
        if (skinned != null) SetBones(program, skinned, item.Tint, outline);
        else BindInstances(batch.First);
        var part = triangles ?? item.Mesh.Parts[item.Part];
        device.DrawIndexed(part.FirstIndex, part.IndexCount, batch.Count);
    }

    void SetBones(ShaderProgram program, SkinnedMeshRenderer skinned, Vector4 tint, Colour outline)
    {
        var rows = skinned.GetBoneRows();
        if (rows.Length > 0) device.Gl.Uniform4(program.Bones, (uint)rows.Length, MemoryMarshal.Cast<Vector4, float>(rows));
        if (program.Tint >= 0) device.Gl.Uniform4(program.Tint, tint);
        if (program.OutlineColour >= 0) device.Gl.Uniform4(program.OutlineColour, outline.R, outline.G, outline.B, outline.A);
    }

    void BindInstances(int first)
    {
        device.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        for (var i = 0u; i < 4; i++)
            device.SetVertexAttribute<Instance>(5 + i, 4, first * Marshal.SizeOf<Instance>() + (int)i * 16, divisor: 1);
    }

    static Material.Value GetAlbedo(Material material)
    {
        if (material.TryGet(albedoMap, out var map) && map.Texture != null) return map;
        return material.TryGet(mainTexture, out map) ? map : default;
    }

    static readonly int albedoMap = PropertyId.Of("_AlbedoMap"), mainTexture = PropertyId.Of("_MainTex");
}
