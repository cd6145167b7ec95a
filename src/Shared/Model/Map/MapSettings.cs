using System.Numerics;

namespace Common;

/// <summary>Adds everything that a map defines to the settings of a mode, so the mode's own file only needs to contain the rest.</summary>
static class MapSettings
{
    public static void Apply(GameInfo info, GameMap map)
    {
        info.Map = map;
        if (info.StartPosList.Count == 0)
            foreach (var start in map.Starts.OrderBy(start => start.Faction))
            {
                info.MixedStartPos |= start.Faction == MapTile.AnyFaction;
                if (info.StartPosList.Count <= Math.Max(0, start.Faction))
                {
                    info.StartPosList.Add(new ListVector3());
                    info.StartRotList.Add(new ListQuaternion());
                }
                info.StartPosList[^1].List.Add(start.Pos);
                info.StartRotList[^1].List.Add(start.Rot);
            }
        info.EntityList = [.. info.EntityList.SelectMany(entity => ExpandPlace(entity, map)), .. map.Entities];
        foreach (var spawn in info.SpawnList.Where(spawn => spawn.Place != "")) spawn.PosList.AddRange(GetPositions(map, spawn.Place));
        info.SpawnList.AddRange(map.Spawns);
        info.FixtureBlockList.AddRange(map.Blocks);
        (info.PhyInfo ??= new GamePhysicInfo()).PhyInfoList.AddRange(map.Walls);
        if (info.SceneMin == info.SceneMax) (info.SceneMin, info.SceneMax) = (map.Min, map.Max);
    }

    static IEnumerable<EntityAppearInfo> ExpandPlace(EntityAppearInfo entity, GameMap map)
    {
        if (entity.Place == "") return [entity];
        return GetPositions(map, entity.Place).Select(position => new EntityAppearInfo
        {
            Id = entity.Id, ClassId = entity.ClassId, Pos = position + entity.Pos, Rot = entity.Rot, Scale = entity.Scale, Tag = entity.Tag,
        });
    }

    static IEnumerable<Vector3> GetPositions(GameMap map, string tag) => map.TaggedPositions.GetValueOrDefault(tag)
        ?? throw new InvalidDataException($"The map {map.Name} has no position with the tag \"{tag}\".");

    /// <summary>Adds the terrain that is drawn on the map.</summary>
    public static void Apply(GameGridTerrainInfo terrain, GameMap map)
    {
        if (terrain.LeftBottom == terrain.RightTop) (terrain.LeftBottom, terrain.RightTop) = (map.Min, map.Max);
        var grid = new GameGridTerrain { Info = terrain };
        for (var x = map.MinX; x < map.MinX + map.Width; x++)
            for (var z = map.MinZ; z < map.MinZ + map.Depth; z++)
            {
                if (map[x, z] is not { Terrain: > 0 } tile) continue;
                terrain.GridTerrainPoses.Add(grid.Vector2Grid(new Vector3(x, 0, z)));
                terrain.GridTerrainIds.Add(tile.Terrain);
            }
    }
}
