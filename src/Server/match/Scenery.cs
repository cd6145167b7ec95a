using System.Numerics;
using Common;

namespace Server;

/// <summary>Sets up what stands in a match from its beginning, as map and mode say.</summary>
static class Scenery
{
    public static void Place(Match match)
    {
        var info = match.Game.Info;
        if (info.EnableGridTerrain)
            match.Game.GridTerrain = new GameGridTerrain { Info = GameManager.Instance.GetGameGridTerrainInfo(info.ClassId)!, GroundHeight = info.GroundHeight };
        foreach (var thing in info.EntityList) Add(match, thing.ClassId, thing.Pos, thing.Rot);
        foreach (var block in info.FixtureBlockList)
        {
            if (Host.Current.Random.NextSingle() >= block.Percent) continue;
            if (Add(match, block.ClassId, block.pos, block.Rot) is not FixtureBlockEntity entity) continue;
            entity.NavMask = block.NavMask;
            match.Game.NavMask |= 1u << block.NavMask;
        }
    }

    /// <summary>Adds an entity that no player steers; none for an unknown class.</summary>
    public static GameEntity? Add(Match match, int classId, Vector3 pos, Quaternion rot)
    {
        if (GameEntityManager.Instance.CreateGameEntity(classId) is not { } entity) return null;
        (entity.Pos, entity.Rot) = (pos, rot);
        if (entity is ActingEntity acting) acting.ActionHandler = acting is CharacterEntity ? new ActionHandlerCharacter() : new ActionHandlerWeapon();
        if (entity is CharacterEntity character) (character.Game, character.Hp, character.IsAI) = (match.Game, CharacterEntity.FullHp, true);
        match.Add(entity);
        return entity;
    }
}
