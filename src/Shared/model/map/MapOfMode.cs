using System.Numerics;

namespace Common;

/// <summary>Fills the settings of a mode with what its map shows; the mode's file adds only what has no sign.</summary>
static class MapOfMode
{
    public static void Apply(GameInfo info, GameMap map)
    {
        info.Map = map;
        if (info.StartPosList.Count == 0)
            foreach (var faction in map.Starts.GroupBy(start => start.Faction).OrderBy(faction => faction.Key))
            {
                info.StartPosList.Add(new ListVector3 { List = [.. faction.Select(start => start.Pos)] });
                info.StartRotList.Add(new ListQuaternion { List = [.. faction.Select(start => start.Rot)] });
                info.MixedStartPos |= faction.Key == MapSign.Anybody;
            }
        info.EntityList.AddRange(map.Entities);
        info.SpawnList.AddRange(map.Spawns);
        info.FixtureBlockList.AddRange(map.Blocks);
        (info.PhyInfo ??= new GamePhysicInfo()).PhyInfoList.AddRange(map.Walls);
        if (info.SceneMin == info.SceneMax) (info.SceneMin, info.SceneMax) = (map.Min, map.Max);
    }

    /// <summary>Lays the terrain that the map shows.</summary>
    public static void Apply(GameGridTerrainInfo terrain, GameMap map)
    {
        if (terrain.LeftBottom == terrain.RightTop) (terrain.LeftBottom, terrain.RightTop) = (map.Min, map.Max);
        var grid = new GameGridTerrain { Info = terrain };
        for (var x = map.MinX; x < map.MinX + map.Width; x++)
            for (var z = map.MinZ; z < map.MinZ + map.Depth; z++)
            {
                if (map[x, z] is not { Terrain: > 0 } sign) continue;
                terrain.GridTerrainPoses.Add(grid.Vector2Grid(new Vector3(x, 0, z)));
                terrain.GridTerrainIds.Add(sign.Terrain);
            }
    }
}
