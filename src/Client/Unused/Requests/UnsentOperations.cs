/*
 * Sends requests to the server, one static class per operation. Most build a request and give it
 * to GameOperation.Send with an error mode and an optional callback for the caller. Where the
 * match has to change, they add a handler that applies the response to the action agents of the
 * characters. The debug award and the statistics go through GameNetUtils and Operation instead.
 */
using Common;

namespace Client;

public static class OperBagPick
{
    public static void DoOperation(int index, int entityId, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BAG_PICK, new PickToBagRequest { Index = index, EntityId = entityId }, ErrorHandling.Log, callback);
}

public static class OperCatchCharacter
{
    public static void DoOperation(MyCharacter character, Action<CatchCharacterResponse?, int>? callback = null)
    {
        // The character must have an entity, or this throws before anything is sent.
        var request = new CatchCharacterRequest { CharacterId = character.myEntity!.Id };
        GameOperation.Send(ReqType.GAME_CATCH_CHARACTER, request, ErrorHandling.Log, callback, response =>
        {
            // One response carries both halves of the catch. The player's character is looked up
            // on arrival and skipped if there is none, while the caught one is the object passed
            // to the call.
            MeManager.MainCharacter?.myActionAgent.DoAction(response.CatchAction);
            character.myActionAgent.DoAction(response.CatchedAction);
        });
    }
}

public static class OperCatchWeapon
{
    /// <summary>
    /// The request names no weapon, so the client doesn't choose one here. GameOperation.Start
    /// receives the response, as in OperFall.
    /// </summary>
    public static void DoOperation(Action<ActionResponse?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_CATCH_WEAPON, new GameRequestData(), ErrorHandling.Log, callback, GameOperation.Start);
}

public static class OperDropCharacter
{
    /// <summary>
    /// The handler ignores the response and finds the action to end by its type, unlike
    /// OperEndFall, which uses a cookie from the response.
    /// </summary>
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_DROP_CHARACTER, new GameRequestData(), ErrorHandling.Log, callback,
            _ => MeManager.MainCharacter?.myActionAgent.EndActionByType(MyActionType.CatchCharacter, isBreak: true));
}

public static class OperPickSpareWeapon
{
    public static void DoOperation(WeaponEntity weapon, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_PICK_SPARE_WEAPON, new PickWeaponRequest { WeaponId = weapon.Id }, ErrorHandling.Log, callback);
}

/// <summary>Lets game masters award something to themselves.</summary>
public static class OperDebugAward
{
    public static void DoOperation(Dictionary<PlayerItemType, int> award) =>
        GameNetUtils.PlayerRPC(ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest { AwardDict = award }, (_, errCode) =>
        {
            // The award is added locally only after the server has answered with code 0, so a
            // refused request leaves the player's items here unchanged.
            if (errCode == 0) MeManager.MainPlayer!.Award(award);
        });
}

public static class OperForceSpawnWeapon
{
    public delegate void Callback(IntGameResponse? response, int errCode);

    /// <param name="posIndex">The entity id of the weapon spawn point.</param>
    public static void DoOperation(int classID, int posIndex, Callback? successCallback = null, Callback? failedCallback = null)
    {
        var request = new WeaponSpawnRequest { ClassID = classID, PosIndex = posIndex };
        GameOperation.Send<GameResponseData>(
            ReqType.GAME_FORCE_SPAWN_WEAPON, request, ErrorHandling.Log | ErrorHandling.Callback, (response, errCode) =>
            {
                // Exactly one of the two callbacks is chosen: code 0 leads to successCallback, any
                // other code to failedCallback.
                var callback = errCode == 0 ? successCallback : failedCallback;
                // The response is requested as the general type, so this cast gives null if it is
                // missing or of another type. Callbacks must therefore accept null, even on
                // success.
                callback?.Invoke(response as IntGameResponse, errCode);
            });
    }
}

/// <summary>Makes the player's character fall, for example because another character has thrown it.</summary>
public static class OperFall
{
    public static void DoOperation(GameEntity? source, Action<ActionResponse?, int>? callback = null)
    {
        // Without a source, the player's own character counts as the thrower. With a source of id
        // 7, the request carries 7; with null and an own id of 3, it carries 3.
        var thrower = source ?? MeManager.MainCharacterEntity!;
        GameOperation.Send(
            ReqType.GAME_FALL, new FallRequest { ThrowCharacterID = thrower.Id }, ErrorHandling.Log, callback, GameOperation.Start);
    }
}

/// <summary>Reports where the fall of the player's character has ended.</summary>
public static class OperEndFall
{
    public static void DoOperation()
    {
        // Nothing is sent unless the character exists and is still falling, because the request
        // needs the cookie of that fall.
        if (MeManager.MainCharacter is not { } me || me.myActionAgent.GetActionByType(MyActionType.Fall) is not { } fall) return;
        var request = new FallEndRequest { ActionCookie = fall.myCookie, EndPos = me.Obj.Position };
        // Looks up the character again, since it may have changed by the time the response
        // arrives, and ends only the action whose cookie the response names.
        GameOperation.Send<ActionEndResponse>(ReqType.GAME_END_FALL, request, ErrorHandling.None, null,
            response => MeManager.MainCharacter?.myActionAgent.EndActionByCookie(response.ActionCookie));
    }
}

/// <summary>
/// Sets the player's score, the scores of both sides and the player's rank in the match, for testing. Each is sent as a byte.
/// </summary>
public static class OperDebugGameScore
{
    public static void DoOperation(int meScore, int ourScore, int enemyScore, int rank)
    {
        var request = new DebugGameScoreRequest { MeScore = meScore, OurScore = ourScore, EnemyScore = enemyScore, Rank = rank };
        // With no callback and no error handling, the caller learns nothing about the outcome.
        GameOperation.Send<GameResponseData>(ReqType.GAME_DEBUG_CHANGE_SCORE, request, ErrorHandling.None, null);
    }
}

/// <summary>Reports an action of the player, for statistics.</summary>
public static class OperPlayerDCOperate
{
    public static void DoOperation(DCOperate operate, Action<ResponseData?, int>? callback = null)
    {
        var request = new PlayerDCOperateRequest { Operate = operate };
        Operation.Do(nameof(OperPlayerDCOperate), ReqType.PLAYER_DC_OPERATE, request, callback, quiet: true);
    }
}
