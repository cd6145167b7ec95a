using Common;

namespace Server;

/// <summary>Makes the characters of a match and finds them their places.</summary>
static class Characters
{
    /// <summary>A start place is free when nobody stands so close.</summary>
    const float Room = 0.6f;

    public static CharacterEntity Make(Game game, GamePlayerInfo seat)
    {
        var character = (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(seat.CharacterClassId)!;
        (character.Name, character.Icon, character.PlayerID, character.Faction) = (seat.Name, seat.Icon, seat.PlayerId, seat.Faction);
        (character.IsPlayer, character.IsRobot, character.IsAI, character.IsGM) = (!seat.IsRobot, seat.IsRobot, seat.IsRobot, seat.IsGM);
        (character.WinActionId, character.LoseActionId, character.MVPActionId) = (seat.WinActionId, seat.LoseActionId, seat.MVPActionId);
        (character.ActionHandler, character.GamePropDict) = (new ActionHandlerCharacter(), game.Info.PropDict);
        (character.Game, character.Hp, character.Money) = (game, CharacterEntity.FullHp, game.Info.InitialMoney);
        character.SetExp(0);
        Formula.CALC_PROP(character);
        Place(game, character);
        return character;
    }

    /// <summary>Puts a character on a start place of his side, a free one if there is one.</summary>
    static void Place(Game game, CharacterEntity character)
    {
        if (game.Info.StartPosList.Count == 0) return;
        var side = game.Info.MixedStartPos ? 0 : Math.Clamp(character.Faction, 0, game.Info.StartPosList.Count - 1);
        var (places, rotations) = (game.Info.StartPosList[side].List, game.Info.StartRotList[side].List);
        var others = game.EntityDict.Values.OfType<CharacterEntity>().ToList();
        var place = Math.Max(0, places.FindIndex(place => others.All(other => (other.Pos - place).Length() > Room)));
        (character.Pos, character.Rot) = (places[place], rotations[place]);
    }
}
