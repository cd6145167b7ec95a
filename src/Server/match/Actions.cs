using Common;

namespace Server;

/// <summary>
/// What the entities of a match do. Every action begins and ends here, by the same table of exclusions that the clients go by: a refused
/// action is never sent, since clients would end for it what is running.
/// </summary>
sealed class Actions(Match match)
{
    readonly List<(ActingEntity Entity, ActionEntity Action, long End)> timed = [];
    int lastCookie;

    /// <summary>Raised when an action is over, or another has taken its place.</summary>
    public event Action<ActingEntity, ActionEntity>? Ended;

    public static bool CanStart(ActingEntity entity, MyActionType type) =>
        entity.ActionHandler!.Actions.All(running => Verdict(running!, type) != ActionBehaviour.Discard);

    /// <summary>Starts an action and tells everybody, or does nothing if what is running forbids it.</summary>
    /// <param name="answered">Who learns of it by the answer to his request.</param>
    /// <returns>Whether it has started.</returns>
    public bool Start(ActingEntity entity, ActionEntity action, MatchPlayer? answered = null)
    {
        if (!CanStart(entity, action.ActionType)) return false;
        foreach (var replaced in entity.ActionHandler!.Actions.Where(running => Verdict(running!, action.ActionType) != ActionBehaviour.Paral).ToList())
        {
            // One motion passes into the next; anything else breaks off what it replaces.
            if (!IsMotion(action) || !IsMotion(replaced!)) action.EndInfoList.Add(HowItEnds(entity, replaced!));
            Drop(entity, replaced!);
        }
        Give(entity, action);
        match.Tell(MsgType.GAME_ACTION, new ActionMsg { EntityId = entity.Id, Action = action }, except: answered);
        return true;
    }

    /// <summary>Starts an action of an entity that nobody has seen yet.</summary>
    public void Give(ActingEntity entity, ActionEntity action)
    {
        (action.Cookie, action.StartTime) = (++lastCookie, TimeManager.Instance.GetTime());
        entity.ActionHandler!.Actions.Add(action);
        if (TimeOf(action) is >= 0 and var time) timed.Add((entity, action, action.StartTime + (long)(time * 1000)));
    }

    /// <summary>Ends a running action and tells everybody.</summary>
    public void End(ActingEntity entity, ActionEntity action, ActionEndInfo? how = null, MatchPlayer? except = null)
    {
        if (!entity.ActionHandler!.Actions.Contains(action)) return;
        Drop(entity, action);
        match.Tell(MsgType.GAME_ACTION_END, new ActionEndMsg { EntityId = entity.Id, EndInfo = how ?? HowItEnds(entity, action) }, except);
    }

    public void EndAll(ActingEntity entity, MyActionType type, MatchPlayer? except = null)
    {
        foreach (var action in entity.ActionHandler!.Actions.Where(action => action!.ActionType == type).ToList()) End(entity, action!, except: except);
    }

    /// <summary>Forgets an action that the clients end by themselves.</summary>
    public void Drop(ActingEntity entity, ActionEntity action)
    {
        if (entity.ActionHandler!.Actions.Remove(action)) Ended?.Invoke(entity, action);
    }

    /// <summary>Forgets what has lasted its time.</summary>
    public void Step()
    {
        var now = TimeManager.Instance.GetTime();
        for (var i = timed.Count - 1; i >= 0; i--)
        {
            var (entity, action, end) = timed[i];
            if (now < end) continue;
            timed.RemoveAt(i);
            Drop(entity, action);
        }
    }

    static ActionBehaviour Verdict(ActionEntity running, MyActionType next) => StateMutexManager.Instance.GetBehaviour(running.ActionType, next);

    static bool IsMotion(ActionEntity action) => action.ActionType is MyActionType.Move or MyActionType.Slide;

    static float TimeOf(ActionEntity action) => action switch
    {
        TimedActionEntity timed => timed.Time,
        CharacterTimedActionEntity timed => timed.Time,
        _ => -1,
    };

    static ActionEndInfo HowItEnds(ActingEntity entity, ActionEntity action) => action is MoveActionEntity or NavMoveActionEntity
        ? new MoveActionEndInfo { Cookie = action.Cookie, Pos = entity.Pos, Rot = entity.Rot }
        : new ActionEndInfo { Cookie = action.Cookie };
}
