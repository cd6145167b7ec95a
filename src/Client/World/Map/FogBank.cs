using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Fog outside of a circle whose radius is the scale of the object. The puffs of fog have fixed positions on the floor and grow when the
/// edge of the circle passes them, so that nothing jumps while the circle shrinks. Only the puffs that the camera can see are drawn.
/// </summary>
public sealed class FogBank : Component
{
    /// <summary>How far the camera can see from the centre of its view, in cells.</summary>
    const float NearDistance = 7, FarDistance = 13, SideDistance = 14;

    /// <summary>Larger than any map. If the camera looks farther, no fog is drawn, because there would be too many cells.</summary>
    const float MaxViewDistance = 10_000;

    /// <summary>The clear area that keeps the player's toy visible even deep in the fog.</summary>
    const float ClearRadius = 0.9f, ClearEdgeWidth = 1.6f, ClearOffsetZ = 0.9f;

    /// <summary>The distance from the edge of the fog at which the puffs reach their full size.</summary>
    const float FullSizeDepth = 6;

    public InstancedModel myPuffs;

    /// <summary>The radius of the circle at a scale of 1.</summary>
    public float myRadius = 1;

    /// <summary>The colours from the edge of the fog inwards.</summary>
    public List<Colour> myColours = [Colour.White];

    /// <summary>The puffs grow from this size at the edge of the fog to <see cref="myLargest"/> deep inside.</summary>
    public float mySmallest = 1.5f, myLargest = 4.4f;

    /// <summary>The puffs move up and down by this distance, once in <see cref="myRollTime"/> seconds.</summary>
    public float myRoll = 0.1f, myRollTime = 2.7f;

    protected override void LateFrame()
    {
        myPuffs.Instances.Clear();
        if (Camera.Main is not { } camera) return;
        var (eye, forward) = (camera.Obj.Position, camera.Obj.Forward);
        if (forward.Y >= -0.05f) return;
        var middle = eye - forward * (eye.Y / forward.Y);
        if (!(middle.Length() < MaxViewDistance)) return;
        // Small, dense puffs form the edge. The larger ones behind it can be farther apart.
        AddPuffs(middle, step: 0.85f, from: 0, to: 2.8f);
        AddPuffs(middle, step: 1.35f, from: 1.8f, to: float.PositiveInfinity);
    }

    void AddPuffs(Vector3 middle, float step, float from, float to)
    {
        var (centre, radius) = (Obj.Position, Obj.WorldScale.X * myRadius);
        for (var row = (int)((middle.Z - NearDistance) / step); row <= (middle.Z + FarDistance) / step; row++)
            for (var column = (int)((middle.X - SideDistance) / step); column <= (middle.X + SideDistance) / step; column++)
            {
                var noise = CellNoise(column, row);
                var across = column + (row & 1) * 0.5f + (noise - 0.5f) * 0.4f;
                var along = row + (CellNoise(row, column) - 0.5f) * 0.4f;
                var position = new Vector3(across * step, 0, along * step);
                var depth = Vector3.Distance(position, centre with { Y = 0 }) - radius;
                if (depth <= from || depth >= to) continue;
                var depthFraction = Math.Clamp(depth / FullSizeDepth, 0, 1);
                var distance = Vector3.Distance(position, middle with { Z = middle.Z - ClearOffsetZ });
                if (distance <= ClearRadius) continue;
                var growth = MathF.Min(1, (depth - from) / 0.5f) * MathF.Min(1, (to - depth) / 0.8f);
                growth *= MathF.Min(1, (distance - ClearRadius) / ClearEdgeWidth);
                var lift = MathF.Sin(((float)(Time.Seconds % myRollTime) / myRollTime + noise) * MathF.Tau) * myRoll;
                var size = float.Lerp(mySmallest, myLargest, depthFraction) * (0.85f + 0.3f * noise) * growth;
                position.Y = MathF.Min(1.1f, depth * 0.45f) * (0.5f + 0.5f * noise) + lift;
                var puff = Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(noise * MathF.Tau);
                myPuffs.Instances.Add((puff * Matrix4x4.CreateTranslation(position), ColourAt(depthFraction)));
            }
    }

    Colour ColourAt(float depthFraction)
    {
        var position = depthFraction * (myColours.Count - 1);
        var i = Math.Min((int)position, myColours.Count - 2);
        return i < 0 ? myColours[0] : Colour.Lerp(myColours[i], myColours[i + 1], position - i);
    }

    /// <summary>Returns a pseudo-random number from 0 to 1 that is always the same for a cell.</summary>
    static float CellNoise(int x, int z)
    {
        var mixed = (uint)(x * 73856093 ^ z * 19349663);
        mixed = (mixed ^ mixed >> 13) * 1274126177;
        return (mixed >> 8 & 0xFFFF) / 65535f;
    }
}
