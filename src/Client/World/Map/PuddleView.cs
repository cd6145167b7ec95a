using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows the oil, ice, spilt water and ashes on the terrain of a match or, outside of a match, on the map itself. All cells are checked
/// regularly, so changes of the terrain need no notification. Temporary puddles shrink before they disappear.
/// </summary>
public sealed class PuddleView : Component
{
    /// <summary>The number of frames in which all rows are checked once. A map can be too large for one frame.</summary>
    const int FramesPerPass = 4;

    /// <summary>The height above the floor.</summary>
    const float Height = 0.006f;

    const float DryingSeconds = 2, MinDryingSize = 0.65f;

    GameMap map;
    GroundCover cover;
    MeshRenderer renderer;

    /// <summary>The terrain of each cell, with the time at which it appeared.</summary>
    (GridTerrainEntity? Terrain, double StartTime)[,] knownCells;

    public void Show(GameMap map)
    {
        this.map = map;
        cover = new(map.Width, map.Depth);
        knownCells = new (GridTerrainEntity?, double)[map.Width, map.Depth];
        Obj.LocalPosition = new(map.Min.X, Height, map.Min.Z);
        renderer = Obj.Add<MeshRenderer>();
        renderer.Mesh = cover.Mesh;
        renderer.SharedMaterials = cover.CreateMaterials(Obj.Position.X, Obj.Position.Z);
        renderer.CastsShadow = false;
        // Puddles are drawn before all other transparent objects.
        renderer.SortingOrder = -100;
        for (var row = 0; row < FramesPerPass; row++) UpdateRows(row);
        cover.Step(1);
    }

    protected override void EachFrame()
    {
        UpdateRows((int)(Time.Frame % FramesPerPass));
        cover.Step(Time.Delta);
    }

    void UpdateRows(int firstRow)
    {
        var terrain = MeManager.MainGame is { Applyed: true, GridTerrain: { } applied } ? applied : null;
        for (var z = firstRow; z < map.Depth; z += FramesPerPass)
            for (var x = 0; x < map.Width; x++)
            {
                var tile = map[map.MinX + x, map.MinZ + z];
                if (terrain == null)
                {
                    cover.SetCover(x, z, GetCover(GridTerrainManager.Instance.GetGridTerrainInfo(tile?.Terrain ?? 0), tile));
                    continue;
                }
                ref var cell = ref knownCells[x, z];
                var current = terrain.GetTerrain(terrain.Vector2Grid(new Vector3(map.MinX + x, 0, map.MinZ + z)));
                if (current != cell.Terrain) cell = (current, Time.Seconds);
                var secondsLeft = current?.Info.Duration > 0
                    ? current.Info.Duration - (float)(Time.Seconds - cell.StartTime)
                    : DryingSeconds;
                var size = Math.Clamp(MinDryingSize + (1 - MinDryingSize) * secondsLeft / DryingSeconds, MinDryingSize, 1);
                cover.SetCover(x, z, GetCover(current?.Info, tile), size);
            }
    }

    static GroundCoverKind GetCover(GridTerrainInfo? terrain, MapTile? tile) => terrain?.Type switch
    {
        GridTerrainType.Oil => GroundCoverKind.Oil,
        GridTerrainType.Ice => GroundCoverKind.Ice,
        // Ponds are already shown as part of the sea.
        GridTerrainType.Water when tile is not { Ground: [] } => GroundCoverKind.Water,
        GridTerrainType.Fire or GridTerrainType.GrassFire or GridTerrainType.GrassAsh => GroundCoverKind.Ashes,
        _ => GroundCoverKind.None,
    };
}
