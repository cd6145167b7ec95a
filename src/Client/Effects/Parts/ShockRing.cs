using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>A ring on the ground that grows and gets thinner until it is gone, for landings and shock waves.</summary>
public sealed class ShockRing : SpeedScaledObj
{
    const int Corners = 36;

    static readonly int[] triangles = [.. Enumerable.Range(0, Corners).SelectMany(i => (int[])
        [2 * i, 2 * i + 1, (2 * i + 3) % (2 * Corners), 2 * i, (2 * i + 3) % (2 * Corners), (2 * i + 2) % (2 * Corners)])];

    Mesh mesh;
    float time;

    public float
        myFrom = 0.4f, // radius at the start
        myTo = 1.25f, // radius at the end
        myWidth = 0.2f; // width at the start

    /// <summary>In seconds.</summary>
    public float myTime = 8 / 30f;
    public Colour myColour = Colour.White;

    protected override void WhenCreated()
    {
        mesh = new(new MeshVertex[2 * Corners], triangles, "ring");
        var renderer = Obj.Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [Resources.Find<Material>("Glow")!]);
        renderer.CastsShadow = false;
        Shape(0);
    }

    protected override void EachFrame()
    {
        if (time >= myTime) return;
        time += DeltaTimeScaled;
        Shape(MathF.Min(time / myTime, 1));
    }

    void Shape(float progress)
    {
        // Fast at first, like an impact.
        var outer = float.Lerp(myFrom, myTo, 1 - (1 - progress) * (1 - progress));
        var inner = outer - myWidth * (1 - progress * progress);
        var colour = new Vector4(myColour.R * myColour.R, myColour.G * myColour.G, myColour.B * myColour.B, 0);
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            mesh.Vertices[2 * i] = new(new(sin * inner, 0, cos * inner), Vector3.UnitY, colour, default);
            mesh.Vertices[2 * i + 1] = new(new(sin * outer, 0, cos * outer), Vector3.UnitY, colour, default);
        }
        mesh.Apply();
    }
}
