using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Shows an object or not, by chance.</summary>
public sealed class RandomEnable : Component
{
    public float myPercent;
    public SceneObject myObj;

    protected override void WhenCreated() => myObj.Active = RandomUtils.Range(0f, 1f) < myPercent;
}

/// <summary>Stretches its object and each active one below it.</summary>
public sealed class RecursiveScale : Component
{
    public Vector3 Scale = Vector3.One;

    protected override void WhenStarted()
    {
        foreach (var obj in Obj.DescendantsAndSelf())
            if (obj.ActiveInTree) obj.LocalScale *= Scale;
    }
}

/// <summary>Lets a mesh wave like cloth.</summary>
public sealed class Cloth : Component
{
    MeshVertex[]? baseHeight;
    Mesh? waved;

    public float scale = 0.3f;
    public int speed = 2;

    /// <summary>One wave over the whole cloth, rather than two that cross.</summary>
    public bool useOriginal;

    protected override void EachFrame()
    {
        if (waved == null)
        {
            if (Obj.Get<MeshRenderer>() is not { Mesh: { } still } renderer) return;
            baseHeight = still.Vertices;
            // Others may show the same mesh.
            renderer.Mesh = waved = new([.. baseHeight], [.. still.Indices], still.Name, null, still.Parts);
        }
        var t = (float)(Time.Seconds * speed % Math.Tau);
        for (var i = 0; i < baseHeight!.Length; i++)
        {
            var at = baseHeight[i].Position;
            var wave = useOriginal ? MathF.Sin(t + at.X + at.Y + at.Z) : (MathF.Sin(t + at.X + at.Y) + MathF.Sin(t + at.Z + at.Y)) / 2;
            waved.Vertices[i].Position = at with { Y = at.Y + wave * scale };
        }
        SetNormals(waved);
        waved.Apply();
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
        foreach (ref var vertex in vertices.AsSpan()) vertex.Normal = Space.Normal(vertex.Normal);
    }
}

/// <summary>Makes an object that must be there only once, unless it is there already.</summary>
public sealed class UniqueInstance : Component
{
    public SceneObject myPrefab;

    /// <summary>By this it is known.</summary>
    public string myTag = "";

    protected override void WhenCreated()
    {
        if (Scenes.FindTag(myTag) == null) myPrefab.Copy(place: copy => copy.Tag = myTag);
    }
}

/// <summary>Shows an effect where its element is clicked; another click begins it anew.</summary>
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
