using System.Numerics;
using Common;

namespace Client;

/// <summary>Ends a skill of the player's character early.</summary>
public static class OperEndSkill
{
    public static void DoOperation(int actionCookie, Action<ActionEndResponse?>? callback = null)
    {
        var request = new ActionEndRequest { EntityId = MeManager.MainCharacterEntity!.Id, ActionCookie = actionCookie };
        GameOperation.Send<ActionEndResponse>(
            ReqType.GAME_END_SKILL, request, ErrorHandling.None, (response, _) => callback?.Invoke(response),
            response => MeManager.MainCharacter?.myActionAgent.EndActionByCookie(response.ActionCookie));
    }
}

/// <summary>Does nothing, because clients don't report hits: the server decides and broadcasts them.</summary>
public static class OperHit
{
    public static void DoOperation(
        SkillEntity skill, IBattleObject target, int hitIndex, Vector3 pos, Vector3 dir, Action<HitResponse?, int>? callback = null) { }
}
