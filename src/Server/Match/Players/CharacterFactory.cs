using System.Numerics;
using Common;

namespace Server;

/// <summary>Creates the characters of players and chooses their spawn points.</summary>
static class CharacterFactory
{
    /// <summary>A spawn point is free if nobody stands within this distance.</summary>
    const float MinSpawnDistance = 0.6f;

    public static CharacterEntity Create(Match match, GamePlayerInfo info)
    {
        var game = match.Game;
        var character = (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(info.CharacterClassId)!;
        (character.Name, character.Icon, character.PlayerID, character.Faction) = (info.Name, info.Icon, info.PlayerId, info.Faction);
        (character.IsPlayer, character.IsRobot, character.IsAI, character.IsGM) = (!info.IsRobot, info.IsRobot, info.IsRobot, info.IsGM);
        (character.WinActionId, character.LoseActionId, character.MVPActionId) = (info.WinActionId, info.LoseActionId, info.MVPActionId);
        character.ActionHandler = new ActionHandlerCharacter();
        (character.Game, character.GamePropDict) = (game, game.Info.PropDict);
        (character.Hp, character.Money) = (CharacterEntity.FullHp, game.Info.InitialMoney);
        character.SetExp(0);
        Formula.CALC_PROP(character);
        (character.Pos, character.Rot) = FindSpawnPoint(match, character);
        return character;
    }

    /// <summary>
    /// Returns a random free spawn point of the character's side. It is random because the first point in the list is closer to the middle
    /// for one of the sides.
    /// </summary>
    public static (Vector3 Pos, Quaternion Rot) FindSpawnPoint(Match match, CharacterEntity character)
    {
        var info = match.Game.Info;
        if (info.StartPosList.Count == 0) return (Vector3.Zero, Quaternion.Identity);
        var side = info.MixedStartPos ? 0 : Math.Clamp(match.Rules.GetSpawnSide(character), 0, info.StartPosList.Count - 1);
        var others = match.Game.GetEntities<CharacterEntity>().Where(other => other != character).ToList();
        (Vector3 Pos, Quaternion)[] spawnPoints = [.. info.StartPosList[side].List.Zip(info.StartRotList[side].List)];
        (Vector3, Quaternion)[] freePoints =
            [.. spawnPoints.Where(point => others.All(other => Vector3.Distance(other.Pos, point.Pos) > MinSpawnDistance))];
        return Host.Current.Random.GetItems(freePoints.Length > 0 ? freePoints : spawnPoints, 1)[0];
    }
}
