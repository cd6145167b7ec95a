using Common;

namespace Server;

/// <summary>What the scene of the first lesson asks for. Anywhere else it is refused.</summary>
sealed class GuideRequests
{
    public GuideRequests(RequestTable<MatchPlayer> requests)
    {
        Add<WeaponSpawnRequest>(ReqType.GAME_FORCE_SPAWN_WEAPON, (lesson, wish) => lesson.SpawnWeapon(wish));
        Add<DriveAiRequest>(ReqType.GAME_GUIDE_DRIVE_AI, (lesson, order) => lesson.Drive(order));
        Add<GuideSpawnEntityRequest>(ReqType.GAME_GUIDE_SPAWN_ENTITY, (lesson, wish) => lesson.Spawn(wish));
        Add<GameRequestData>(ReqType.GAME_GUIDE_ENEMY_APPEAR, (lesson, _) => lesson.SpawnNextEnemy());
        Add<DestroyEntityRequest>(ReqType.GAME_GUIDE_DESTROY_ENTITY, (lesson, wish) => lesson.Destroy(wish));
        Add<IntRequest>(ReqType.GAME_GUIDE_RECORD_PROGRESS, (lesson, step) => lesson.Record(step.Val));
        requests.Add(ReqType.GAME_GUIDE_END_GAME, End, RequireTutorial);

        void Add<T>(int number, Func<GuideRules, T, int> handle) where T : RequestData =>
            requests.Add<T>(number, (me, request) => handle((GuideRules)me.Match.Rules, request), RequireTutorial);
    }

    static int RequireTutorial(MatchPlayer me) => me.Match.Rules is GuideRules ? PlayRequests.RequirePlaying(me) : ErrCode.PLAYER_FUNCTION_LIMIT;

    static Reply End(MatchPlayer me)
    {
        me.Match.Complete(me.Info.Faction);
        return Reply.Done;
    }
}
