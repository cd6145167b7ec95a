/*
 * Steers map objects that move on their own by looking up the object named in a message and
 * passing it the times, direction or speed sent with it. The base class runs each DoMessage once
 * the scene shows the match, after the game objects have been advanced to the message's time.
 * Patrol objects and sweep robots go through MapObjects.Find, which logs a missing object and
 * returns null, so that the message has no further effect. A ball is looked up directly and has to
 * exist already.
 */
using Common;

namespace Client;

// Map objects that move on their own.

[MessageHandler(MessageSource.Game, MsgType.GAME_PATROL_SKILL_ENTITY_MOVE)]
public sealed class MsgPatrolSkillEntityMove : MsgGameBase<PatrolSkillEntityMoveMsg>
{
    protected override void DoMessage(PatrolSkillEntityMoveMsg msg) =>
        MapObjects.Find<PatrolSkillObject>(msg.EntityId, "MsgPatrolSkillEntityMove obj not found, id: {0}")
            ?.Move(msg.StartTime, msg.StartTrackTime, msg.StartForward, msg.Rush);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_PATROL_SKILL_ENTITY_STOP)]
public sealed class MsgPatrolSkillEntityStop : MsgGameBase<PatrolSkillEntityStopMsg>
{
    protected override void DoMessage(PatrolSkillEntityStopMsg msg) =>
        MapObjects.Find<PatrolSkillObject>(msg.EntityId, "MsgPatrolSkillEntityStop, obj not found, id: {0}")?.Stop();
}

[MessageHandler(MessageSource.Game, MsgType.GAME_PATROL_SKILL_ENTITY_DIE)]
public sealed class MsgPatrolSkillEntityDie : MsgGameBase<PatrolSkillEntityDieMsg>
{
    protected override void DoMessage(PatrolSkillEntityDieMsg msg) =>
        MapObjects.Find<PatrolSkillObject>(msg.EntityId, "MsgPatrolSkillEntityDie, obj not found, id: {0}")?.Die();
}

[MessageHandler(MessageSource.Game, MsgType.GAME_SWEEP_ROBOT_RESTART_MOVE)]
public sealed class MsgSweepRobotRestartMove : MsgGameBase<SweepRobotRestartMoveMsg>
{
    protected override void DoMessage(SweepRobotRestartMoveMsg msg) =>
        MapObjects.Find<SweepRobotObject>(msg.Id, "SweepRobotObject not exist while MsgSweepRobotRestartMove, id: {0}")
            ?.RestartMove(msg.StartTime, msg.StartAnimTime, msg.Speed);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_BALL_ROLL)]
public sealed class MsgBallRoll : MsgGameBase<BallRollMsg>
{
    protected override void DoMessage(BallRollMsg msg) =>
        Objects.Find<BallObject>(msg.Id)!.StartRoll(msg.Dir, msg.StartPos, msg.StartTime, msg.Length);
}

static class MapObjects
{
    /// <param name="missing">The error message if the object doesn't exist, with a placeholder for its id.</param>
    public static T? Find<T>(int id, string missing) where T : MyGameObject
    {
        if (GameObjectManager.Instance!.Find<T>(id) is { } obj) return obj;
        // The id fills the placeholder in the caller's text: for id 7, "MsgPatrolSkillEntityStop,
        // obj not found, id: {0}" is logged with "id: 7" at its end.
        LogUtils.Error(string.Format(missing, id));
        // Callers chain with ?. on this result, so null skips the call on the object without an
        // exception.
        return null;
    }
}
