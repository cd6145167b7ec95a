using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Fog outside a circle as wide as its object's scale. Its puffs stand still on the floor and swell when the edge passes them, so that
/// nothing jumps while the circle closes. Only those that can be seen are there.
/// </summary>
public sealed class FogBank : Component
{
    /// <summary>Cells before, behind and beside the middle of the picture that can be seen.</summary>
    const float Near = 7, Far = 13, Aside = 14;

    /// <summary>No map is so large. Farther away there would be no end to the cells.</summary>
    const float End = 10_000;

    /// <summary>The player must see his toy also deep in the fog: puffs stay so far away from it, and more so before it.</summary>
    const float Clear = 0.9f, ClearEdge = 1.6f, ClearOffsetZ = 0.9f;

    /// <summary>How deep in the fog a puff is as large as it gets.</summary>
    const float FullSizeDepth = 6;

    public InstancedModel myPuffs;

    /// <summary>The circle's radius when the object isn't scaled.</summary>
    public float myRadius = 1;

    /// <summary>From the edge inwards.</summary>
    public List<Colour> myColours = [Colour.White];

    /// <summary>Of a puff at the edge, and deep inside.</summary>
    public float mySmallest = 1.5f, myLargest = 4.4f;

    /// <summary>How much they roll, and seconds for there and back.</summary>
    public float myRoll = 0.1f, myRollTime = 2.7f;

    protected override void LateFrame()
    {
        myPuffs.Instances.Clear();
        if (Camera.Main is not { } camera) return;
        var (eye, ahead) = (camera.Obj.Position, camera.Obj.Forward);
        if (ahead.Y >= -0.05f) return;
        var middle = eye - ahead * (eye.Y / ahead.Y);
        if (!(middle.Length() < End)) return;
        // Small ones close to each other make the edge; behind it larger ones need less.
        AddPuffs(middle, step: 0.85f, from: 0, to: 2.8f);
        AddPuffs(middle, step: 1.35f, from: 1.8f, to: float.PositiveInfinity);
    }

    void AddPuffs(Vector3 middle, float step, float from, float to)
    {
        var (centre, radius) = (Obj.Position, Obj.WorldScale.X * myRadius);
        for (var row = (int)((middle.Z - Near) / step); row <= (middle.Z + Far) / step; row++)
            for (var column = (int)((middle.X - Aside) / step); column <= (middle.X + Aside) / step; column++)
            {
                var chance = CellNoise(column, row);
                var across = column + (row & 1) * 0.5f + (chance - 0.5f) * 0.4f;
                var along = row + (CellNoise(row, column) - 0.5f) * 0.4f;
                var at = new Vector3(across * step, 0, along * step);
                var depth = Vector3.Distance(at, centre with { Y = 0 }) - radius;
                if (depth <= from || depth >= to) continue;
                var share = Math.Clamp(depth / FullSizeDepth, 0, 1);
                var away = Vector3.Distance(at, middle with { Z = middle.Z - ClearOffsetZ });
                if (away <= Clear) continue;
                var swollen = MathF.Min(1, (depth - from) / 0.5f) * MathF.Min(1, (to - depth) / 0.8f);
                swollen *= MathF.Min(1, (away - Clear) / ClearEdge);
                var rolled = MathF.Sin(((float)(Time.Seconds % myRollTime) / myRollTime + chance) * MathF.Tau) * myRoll;
                var size = float.Lerp(mySmallest, myLargest, share) * (0.85f + 0.3f * chance) * swollen;
                at.Y = MathF.Min(1.1f, depth * 0.45f) * (0.5f + 0.5f * chance) + rolled;
                var puff = Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(chance * MathF.Tau);
                myPuffs.Instances.Add((puff * Matrix4x4.CreateTranslation(at), ColourAt(share)));
            }
    }

    Colour ColourAt(float share)
    {
        var at = share * (myColours.Count - 1);
        var i = Math.Min((int)at, myColours.Count - 2);
        return i < 0 ? myColours[0] : Colour.Lerp(myColours[i], myColours[i + 1], at - i);
    }

    /// <summary>The same for the same cell, from 0 to 1.</summary>
    static float CellNoise(int x, int z)
    {
        var mixed = (uint)(x * 73856093 ^ z * 19349663);
        mixed = (mixed ^ mixed >> 13) * 1274126177;
        return (mixed >> 8 & 0xFFFF) / 65535f;
    }
}
