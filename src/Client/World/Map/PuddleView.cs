using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows the oil, ice, spilt water and ashes that lie on the cells of the match's terrain; of a map without a match, those that are drawn
/// there. It looks at each cell again and again, so whoever changes the terrain needn't tell. What lies only for a while dries or melts
/// before its end.
/// </summary>
public sealed class PuddleView : Component
{
    /// <summary>So many frames pass until it has looked at all rows: maps can be large.</summary>
    const int FramesPerPass = 4;

    /// <summary>Above the floors.</summary>
    const float Height = 0.006f;

    /// <summary>Seconds before the end of what lies only for a while, and how much of it is left then.</summary>
    const float LastSeconds = 2, MinDryingSize = 0.65f;

    GameMap map;
    GroundCover cover;
    MeshRenderer renderer;

    /// <summary>What lies on each cell, and since when.</summary>
    (GridTerrainEntity? Terrain, double Since)[,] knownCells;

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
        // Before all else that one can see through.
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
                var sign = map[map.MinX + x, map.MinZ + z];
                if (terrain == null)
                {
                    cover.SetCover(x, z, CoverOf(GridTerrainManager.Instance.GetGridTerrainInfo(sign?.Terrain ?? 0), sign));
                    continue;
                }
                ref var known = ref knownCells[x, z];
                var now = terrain.GetTerrain(terrain.Vector2Grid(new Vector3(map.MinX + x, 0, map.MinZ + z)));
                if (now != known.Terrain) known = (now, Time.Seconds);
                var left = now?.Info.Duration > 0 ? now.Info.Duration - (float)(Time.Seconds - known.Since) : LastSeconds;
                var size = Math.Clamp(MinDryingSize + (1 - MinDryingSize) * left / LastSeconds, MinDryingSize, 1);
                cover.SetCover(x, z, CoverOf(now?.Info, sign), size);
            }
    }

    static GroundCoverKind CoverOf(GridTerrainInfo? terrain, MapTile? sign) => terrain?.Type switch
    {
        GridTerrainType.Oil => GroundCoverKind.Oil,
        GridTerrainType.Ice => GroundCoverKind.Ice,
        // Ponds are part of the sea.
        GridTerrainType.Water when sign is not { Ground: [] } => GroundCoverKind.Water,
        GridTerrainType.Fire or GridTerrainType.GrassFire or GridTerrainType.GrassAsh => GroundCoverKind.Ashes,
        _ => GroundCoverKind.None,
    };
}
