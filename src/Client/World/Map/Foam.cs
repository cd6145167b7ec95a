using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>A round carpet of foam. It swells up from the middle, and its flakes breathe.</summary>
public sealed class Foam : Component
{
    /// <summary>The turn from one flake to the next: so they lie evenly, in no rows.</summary>
    const float GoldenAngle = 2.39996f;

    public InstancedModel myFlakes;
    public float myRadius = 5;
    public float mySize = 1.5f;

    /// <summary>Seconds until the carpet is as wide as it gets.</summary>
    public float mySpread = 0.5f;

    float age;

    protected override void EachFrame()
    {
        age += Time.Delta;
        myFlakes.Instances.Clear();
        var count = (int)(myRadius * myRadius * 9 / (mySize * mySize));
        for (var i = 0; i < count; i++)
        {
            var share = MathF.Sqrt((i + 0.5f) / count);
            var grown = Math.Clamp((age / mySpread - share) * 3, 0, 1);
            if (grown <= 0) continue;
            var (sin, cos) = MathF.SinCos(i * GoldenAngle);
            var at = Obj.Position + new Vector3(cos, 0, sin) * (share * myRadius);
            var size = mySize * grown * (1 - 0.35f * share) * (1 + 0.06f * MathF.Sin(age * 2.4f + i));
            var flake = Matrix4x4.CreateScale(size, size * 0.45f, size) * Matrix4x4.CreateRotationY(i);
            myFlakes.Instances.Add((flake * Matrix4x4.CreateTranslation(at), Colour.White));
        }
    }
}
