/*
 * Walks a character along its entity's path, one straight segment at a time. StartImpl chooses
 * where to begin, MoveByPath hands the segment that starts at myIndex to the MoveAgent, and
 * UpdateImpl waits for the agent to clear myMoving before it starts the next one. The agent does
 * the actual moving, so this class only tracks progress.
 */
using System.Numerics;
using Common;

namespace Client;

/// <summary>A walk along a path. If the action arrives late, the character continues from where it should be by now.</summary>
public class NavMoveAction : CharacterAction
{
    const float LateThresholdSeconds = 0.5f;

    /// <summary>Index of the path point where the current segment starts.</summary>
    int myIndex;

    NavMoveActionEntity myNavEntity => (NavMoveActionEntity)myEntity;
    MoveAgent Agent => myCharacter!.myMoveAgent;
    float Speed => Formula.Int2Float(myNavEntity.Speed);

    protected override void StartImpl()
    {
        var startTime = myNavEntity.StartTime;
        var hasPathLeft = myNavEntity.Path.Count > 1;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(startTime);
        if (elapsed > LateThresholdSeconds)
        {
            hasPathLeft = CatchUp(elapsed);
            startTime = TimeManager.Instance.GetTime();
        }
        if (hasPathLeft) MoveByPath(startTime);
        else myShouldEnd = true;
    }

    /// <summary>Moves the character to where the walk has taken it so far.</summary>
    /// <returns>Whether any of the path is left.</returns>
    bool CatchUp(float elapsed)
    {
        DebugUtils.AssertPositive(Speed, nameof(Speed));
        var path = myNavEntity.Path;
        var remaining = elapsed * Speed;
        // Uses up the distance walked so far segment by segment. With points at 0, 4 and 10 on a
        // line, speed 5 and 1.2 seconds elapsed, 6 units are due: 4 cover the first segment, and
        // the other 2 lead to position 6.
        for (myIndex = 0; myIndex < path.Count - 1; myIndex++)
        {
            var length = Vector3.Distance(path[myIndex], path[myIndex + 1]);
            if (remaining < length)
            {
                // Overwrites the point in the entity's own path, because MoveByPath reads its
                // start from there.
                path[myIndex] = Vector3.Lerp(path[myIndex], path[myIndex + 1], remaining / length);
                myCharacter!.Obj.Position = path[myIndex];
                return true;
            }
            remaining -= length;
        }
        if (path.Count > 0) myCharacter!.Obj.Position = path[^1];
        return false;
    }

    void MoveByPath(long startTime)
    {
        var from = myNavEntity.Path[myIndex];
        var segment = myNavEntity.Path[myIndex + 1] - from;
        var length = segment.Length();
        // Dividing by a length of zero would give an invalid direction, so skip to the next point.
        if (length < Const.Epsilon) UpdateImpl();
        else
            Agent.Move(rush: false, from, segment / length, length, Speed, acc: 0, dec: 0, startSpd: 0, nSpd: 0, nDir: Vector3.Zero,
                startTime, Formula.Int2Float(myNavEntity.TurnTime));
    }

    protected override void UpdateImpl()
    {
        if (Agent.myMoving) return;
        myIndex++;
        if (myIndex < myNavEntity.Path.Count - 1) MoveByPath(TimeManager.Instance.GetTime());
        else myShouldEnd = true;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // A following move takes over the running motion, so the agent is stopped only for other
        // successors.
        if (nextAction?.myType != MyActionType.Move && Agent.myMoving)
            Agent.Stop(myCharacter!.Obj.Position, allowSlide: myCharacter == MeManager.MainCharacter);
    }
}
