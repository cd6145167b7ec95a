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
        Add<GameRequestData>(ReqType.GAME_GUIDE_ENEMY_APPEAR, (lesson, _) => lesson.AppearEnemy());
        Add<DestroyEntityRequest>(ReqType.GAME_GUIDE_DESTROY_ENTITY, (lesson, wish) => lesson.Destroy(wish));
        Add<IntRequest>(ReqType.GAME_GUIDE_RECORD_PROGRESS, (lesson, step) => lesson.Record(step.Val));
        requests.Add(ReqType.GAME_GUIDE_END_GAME, End, InLesson);

        void Add<T>(int number, Func<GuideRules, T, int> handle) where T : RequestData =>
            requests.Add<T>(number, (me, request) => handle((GuideRules)me.Match.Rules, request), InLesson);
    }

    static int InLesson(MatchPlayer me) => me.Match.Rules is GuideRules ? PlayRequests.Playing(me) : ErrCode.PLAYER_FUNCTION_LIMIT;

    static Reply End(MatchPlayer me)
    {
        me.Match.Complete(me.Seat.Faction);
        return Reply.Done;
    }
}
