using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>A round carpet of foam that spreads from its centre. The flakes pulsate slightly.</summary>
public sealed class Foam : Component
{
    /// <summary>The angle from one flake to the next, in radians. It spreads the flakes evenly, without visible rows.</summary>
    const float GoldenAngle = 2.39996f;

    public InstancedModel myFlakes;
    public float myRadius = 5;
    public float mySize = 1.5f;

    /// <summary>Seconds until the carpet has its full size.</summary>
    public float mySpread = 0.5f;

    float age;

    protected override void EachFrame()
    {
        age += Time.Delta;
        myFlakes.Instances.Clear();
        var count = (int)(myRadius * myRadius * 9 / (mySize * mySize));
        for (var i = 0; i < count; i++)
        {
            var radiusFraction = MathF.Sqrt((i + 0.5f) / count);
            var growth = Math.Clamp((age / mySpread - radiusFraction) * 3, 0, 1);
            if (growth <= 0) continue;
            var (sin, cos) = MathF.SinCos(i * GoldenAngle);
            var position = Obj.Position + new Vector3(cos, 0, sin) * (radiusFraction * myRadius);
            var size = mySize * growth * (1 - 0.35f * radiusFraction) * (1 + 0.06f * MathF.Sin(age * 2.4f + i));
            var flake = Matrix4x4.CreateScale(size, size * 0.45f, size) * Matrix4x4.CreateRotationY(i);
            myFlakes.Instances.Add((flake * Matrix4x4.CreateTranslation(position), Colour.White));
        }
    }
}
