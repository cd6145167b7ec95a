using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

public sealed class RandomEnable : Component
{
    public float myPercent;
    public SceneObject myObj;

    protected override void WhenCreated() => myObj.Active = RandomUtils.Range(0f, 1f) < myPercent;
}

/// <summary>Scales its object and every active object below it.</summary>
public sealed class RecursiveScale : Component
{
    public Vector3 Scale = Vector3.One;

    protected override void WhenStarted()
    {
        foreach (var obj in Obj.DescendantsAndSelf())
            if (obj.ActiveInTree) obj.LocalScale *= Scale;
    }
}

/// <summary>Makes a mesh wave like cloth.</summary>
public sealed class Cloth : Component
{
    MeshVertex[]? baseHeight;
    Mesh? wavingMesh;

    public float scale = 0.3f;
    public int speed = 2;

    /// <summary>Whether a single wave runs over the cloth, instead of two that cross each other.</summary>
    public bool useOriginal;

    protected override void EachFrame()
    {
        if (wavingMesh == null)
        {
            if (Obj.Get<MeshRenderer>() is not { Mesh: { } original } renderer) return;
            baseHeight = original.Vertices;
            // Change a copy, because other objects may share the original mesh.
            renderer.Mesh = wavingMesh = new([.. baseHeight], [.. original.Indices], original.Name, null, original.Parts);
        }
        var t = (float)(Time.Seconds * speed % Math.Tau);
        for (var i = 0; i < baseHeight!.Length; i++)
        {
            var position = baseHeight[i].Position;
            var wave = useOriginal
                ? MathF.Sin(t + position.X + position.Y + position.Z)
                : (MathF.Sin(t + position.X + position.Y) + MathF.Sin(t + position.Z + position.Y)) / 2;
            wavingMesh.Vertices[i].Position = position with { Y = position.Y + wave * scale };
        }
        SetNormals(wavingMesh);
        wavingMesh.Apply();
    }

    static void SetNormals(Mesh mesh)
    {
        var vertices = mesh.Vertices;
        foreach (ref var vertex in vertices.AsSpan()) vertex.Normal = Vector3.Zero;
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
            var normal = Vector3.Cross(vertices[b].Position - vertices[a].Position, vertices[c].Position - vertices[a].Position);
            vertices[a].Normal += normal;
            vertices[b].Normal += normal;
            vertices[c].Normal += normal;
        }
        foreach (ref var vertex in vertices.AsSpan()) vertex.Normal = Space.NormalizeOrZero(vertex.Normal);
    }
}

/// <summary>Creates an object unless one with the same tag already exists.</summary>
public sealed class UniqueInstance : Component
{
    public SceneObject myPrefab;

    public string myTag = "";

    protected override void WhenCreated()
    {
        if (Scenes.FindTag(myTag) == null) myPrefab.Copy(prepare: copy => copy.Tag = myTag);
    }
}

/// <summary>Plays an effect when its element is clicked. Another click restarts it.</summary>
public sealed class ClickEffect : Component, INeedsArea, IPointerClick
{
    SceneObject? myEffect;

    public SceneObject myEffectPrefab;
    public Vector3 myOffset, myScale = Vector3.One;

    public void PointerClicked(PointerEvent pointer)
    {
        myEffect?.Destroy();
        myEffect = myEffectPrefab.Copy(Obj, copy => (copy.LocalPosition, copy.LocalScale) = (myOffset, myScale));
    }
}
