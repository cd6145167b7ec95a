/*
 * Enters the tutorial's requests in the table with RequireTutorial as their check, and passes them
 * to the match's GuideRules, except for the end of the game, which goes to the match itself.
 */
using Common;

namespace Server;

/// <summary>Requests sent by the tutorial scene. They are rejected in all other modes.</summary>
sealed class GuideRequests
{
    public GuideRequests(RequestTable<MatchPlayer> requests)
    {
        Add<WeaponSpawnRequest>(ReqType.GAME_FORCE_SPAWN_WEAPON, (tutorial, request) => tutorial.SpawnWeapon(request));
        Add<DriveAiRequest>(ReqType.GAME_GUIDE_DRIVE_AI, (tutorial, request) => tutorial.SetOrder(request));
        Add<GuideSpawnEntityRequest>(ReqType.GAME_GUIDE_SPAWN_ENTITY, (tutorial, request) => tutorial.Spawn(request));
        Add<GameRequestData>(ReqType.GAME_GUIDE_ENEMY_APPEAR, (tutorial, _) => tutorial.SpawnNextEnemy());
        Add<DestroyEntityRequest>(ReqType.GAME_GUIDE_DESTROY_ENTITY, (tutorial, request) => tutorial.Destroy(request));
        Add<IntRequest>(ReqType.GAME_GUIDE_RECORD_PROGRESS, (tutorial, request) => tutorial.SetProgress(request.Val));
        requests.Add(ReqType.GAME_GUIDE_END_GAME, End, RequireTutorial);

        // The cast to GuideRules relies on RequireTutorial, so an entry added without that check
        // would throw in other modes.
        void Add<T>(int number, Func<GuideRules, T, int> handle) where T : RequestData =>
            requests.Add<T>(number, (player, request) => handle((GuideRules)player.Match.Rules, request), RequireTutorial);
    }

    /// <summary>
    /// The mode is tested first: outside the tutorial the result is PLAYER_FUNCTION_LIMIT, whether
    /// or not the player is playing.
    /// </summary>
    static int RequireTutorial(MatchPlayer player) =>
        player.Match.Rules is GuideRules ? PlayRequests.RequirePlaying(player) : ErrCode.PLAYER_FUNCTION_LIMIT;

    static Reply End(MatchPlayer player)
    {
        player.Match.Complete(player.Info.Faction);
        return Reply.Done;
    }
}
