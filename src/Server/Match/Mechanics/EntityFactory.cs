/*
 * Builds entities from class ids and fills in the starting state that their type needs. Create
 * only returns the entity, so the caller must handle null and add it to the match, as the
 * respawning of balls does. CreateMapEntities sets the grid terrain if enabled, adds the placed
 * entities and then draws a random number for each fixture block.
 */
using System.Numerics;
using Common;

namespace Server;

/// <summary>Creates entities, including the ones that a map contains from the beginning.</summary>
static class EntityFactory
{
    public static void CreateMapEntities(Match match)
    {
        var info = match.Game.Info;
        if (info.EnableGridTerrain)
            match.Game.GridTerrain = new GameGridTerrain
            {
                Info = GameManager.Instance.GetGameGridTerrainInfo(info.ClassId)!, GroundHeight = info.GroundHeight,
            };
        foreach (var placed in info.EntityList)
            if (Create(match.Game, placed.ClassId, placed.Pos, placed.Rot) is { } entity) match.Add(entity);
        foreach (var block in info.FixtureBlockList)
        {
            // NextSingle is at least 0 and below 1, so a Percent of 0.25 places the block about
            // one time in four, 1 every time and 0 never.
            if (Host.Current.Random.NextSingle() >= block.Percent) continue;
            if (Create(match.Game, block.ClassId, block.pos, block.Rot) is not FixtureBlockEntity entity) continue;
            entity.NavMask = block.NavMask;
            // The block's NavMask is a bit index, of which the shift uses only the low five bits:
            // 3 sets the bit with value 8. Blocks skipped above leave the game's mask unchanged.
            match.Game.NavMask |= 1u << block.NavMask;
            match.Add(entity);
        }
    }

    /// <summary>Creates an entity that no player controls; null for an unknown class.</summary>
    public static GameEntity? Create(Game game, int classId, Vector3 pos, Quaternion rot)
    {
        if (GameEntityManager.Instance.CreateGameEntity(classId) is not { } entity) return null;
        (entity.Pos, entity.Rot) = (pos, rot);
        if (entity is ActingEntity acting)
            acting.ActionHandler = acting is CharacterEntity ? new ActionHandlerCharacter() : new ActionHandlerWeapon();
        switch (entity)
        {
            case CharacterEntity character:
                (character.Game, character.Name, character.Hp, character.IsAI) = (game, character.Info.Name, CharacterEntity.FullHp, true);
                Formula.CALC_PROP(character);
                break;
            case WeaponEntity weapon: weapon.Refill(); break;
            case ItemEntity item: item.Amount = item.ItemInfo.Amount; break;
            case BubbleEntity bubble: bubble.HP = bubble.BubbleInfo.HP; break;
            case FixtureEntity fixture: fixture.Hp = CharacterEntity.FullHp; break;
            case ActionBattleEntity machine: machine.Hp = CharacterEntity.FullHp; break;
        }
        return entity;
    }
}
