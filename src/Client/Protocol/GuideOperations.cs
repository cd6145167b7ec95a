/*
 * Sends the tutorial's requests to the game server. Each static class packs its arguments into a
 * request record and passes it, with its own request type, to GameOperation.Send. None keeps state
 * or supplies applyChanges, so an accepted request alters nothing locally. Because errors are only
 * logged, the optional callback runs on success alone, with code 0, and a caller that waits for it
 * hears nothing of a rejection.
 */
using System.Numerics;
using Common;

namespace Client;

// Requests from the tutorial scene. Their responses aren't needed, because the server broadcasts the results.

public static class OperGuideDriveAi
{
    /// <summary>
    /// followerId is sent as FollowEntityId. The other arguments go out under their own names, and
    /// no id or speed is checked here.
    /// </summary>
    public static void DoOperation(
        AiStrategyType type, int characterId, int followerId, bool lookFollower, Vector3 offset, Vector3 targetPos, Quaternion targetRot,
        bool shouldRotate, bool fixedRot, float speedScale, bool freedom, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_GUIDE_DRIVE_AI, new DriveAiRequest
        {
            Type = type, CharacterId = characterId, FollowEntityId = followerId, LookFollower = lookFollower,
            Offset = offset, TargetPos = targetPos, TargetRot = targetRot,
            ShouldRotate = shouldRotate, FixedRot = fixedRot, SpeedScale = speedScale, Freedom = freedom,
        }, ErrorHandling.Log, callback);
}

public static class OperGuideSpawnEntity
{
    public static void DoOperation(
        int sourceId, int entityClassId, Vector3 pos, Quaternion rot, bool drop, bool arm,
        Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_GUIDE_SPAWN_ENTITY, new GuideSpawnEntityRequest
        {
            SourceId = sourceId, EntityClassId = entityClassId, Pos = pos, Rot = rot, Drop = drop, Arm = arm,
        }, ErrorHandling.Log, callback);
}

public static class OperGuideAppearEnemy
{
    /// <summary>
    /// The request type alone tells the server what to do, so the record is a bare GameRequestData.
    /// </summary>
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_GUIDE_ENEMY_APPEAR, new GameRequestData(), ErrorHandling.Log, callback);
}

public static class OperGuideDestroyEntity
{
    public static void DoOperation(int entityId, bool immediate, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_GUIDE_DESTROY_ENTITY,
            new DestroyEntityRequest { EntityId = entityId, Immediate = immediate }, ErrorHandling.Log, callback);
}

public static class OperGuideEndGame
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_GUIDE_END_GAME, new GameRequestData(), ErrorHandling.Log, callback);
}

public static class OperGuideRecordProgress
{
    /// <summary>
    /// The progress step travels as the enum's number, so renumbering GuideGameProgressType changes
    /// what the server receives.
    /// </summary>
    public static void DoOperation(GuideGameProgressType type, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_GUIDE_RECORD_PROGRESS, new IntRequest { Val = (int)type }, ErrorHandling.Log, callback);
}
