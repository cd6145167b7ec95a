using Common;

namespace Server;

/// <summary>
/// Starts and ends the actions of all entities in a match. The same exclusion table as on the clients decides which actions can run
/// together. A rejected action must never be sent, because clients would end running actions in favour of it.
/// </summary>
/// <remarks>Never modify <see cref="ActionHandler.Actions"/> directly.</remarks>
sealed class MatchActions(Match match) : ActionRunner(match.Game)
{
    int lastCookie;

    /// <summary>
    /// Raised when an action ends. The last argument is true if the action ran for its full duration, and false if it was interrupted.
    /// </summary>
    public event Action<ActingEntity, ActionEntity, bool>? Ended;

    /// <summary>Whether the running actions of an entity allow an action of a given type.</summary>
    /// <param name="ending">A running action to ignore, because it will have ended by then.</param>
    public static bool CanStart(ActingEntity entity, MyActionType type, ActionEntity? ending = null)
    {
        foreach (var running in entity.ActionHandler!.Actions)
            if (running != ending && GetBehaviour(running!, type) == ActionBehaviour.Discard) return false;
        return true;
    }

    /// <summary>Returns an id for a new action. Only needed for actions that refer to each other before they start.</summary>
    public int NewCookie() => ++lastCookie;

    /// <summary>
    /// Starts actions that the caller sends in another message. If a running action forbids any of them, none is started.
    /// </summary>
    public bool TryBegin(params ReadOnlySpan<(ActingEntity Entity, ActionEntity Action)> actions)
    {
        foreach (var (entity, action) in actions)
            if (!CanStart(entity, action.ActionType)) return false;
        foreach (var (entity, action) in actions) BeginAndSchedule(entity, action);
        return true;
    }

    /// <summary>Starts an action and broadcasts it, or does nothing if a running action forbids it.</summary>
    /// <param name="requester">The player who gets the action in the reply to their request instead of the broadcast.</param>
    public bool Start(ActingEntity entity, ActionEntity action, MatchPlayer? requester = null)
    {
        if (!TryBegin((entity, action))) return false;
        match.Broadcast(MsgType.GAME_ACTION, new ActionMsg { EntityId = entity.Id, Action = action }, except: requester);
        return true;
    }

    /// <summary>
    /// Starts actions that belong together and broadcasts them, or does nothing if one is forbidden. List actions of held entities first.
    /// </summary>
    public bool StartAll(params ReadOnlySpan<(ActingEntity Entity, ActionEntity Action)> actions) => StartAll(null, actions);

    /// <param name="requester">The player who gets the actions in the reply to their request instead of the broadcast.</param>
    public bool StartAll(MatchPlayer? requester, params ReadOnlySpan<(ActingEntity Entity, ActionEntity Action)> actions)
    {
        if (!TryBegin(actions)) return false;
        var message = new ActionListMsg();
        foreach (var (entity, action) in actions)
        {
            message.EntityIdList.Add(entity.Id);
            message.ActionList.Add(action);
        }
        match.Broadcast(MsgType.GAME_ACTION_LIST, message, except: requester);
        return true;
    }

    /// <summary>Ends a running action and broadcasts its end. Does nothing if it has already ended.</summary>
    public void Stop(ActingEntity entity, ActionEntity action, ActionEndInfo? endInfo = null, MatchPlayer? except = null)
    {
        if (!entity.IsRunning(action)) return;
        ReleaseDependents(entity, action);
        // This may already have ended the action.
        if (!entity.IsRunning(action)) return;
        endInfo ??= CreateEndInfo(entity, action);
        End(entity, action, match.Scheduler.Now);
        match.Broadcast(MsgType.GAME_ACTION_END, new ActionEndMsg { EntityId = entity.Id, EndInfo = endInfo }, except);
    }

    public void StopAll(ActingEntity entity, MyActionType type, MatchPlayer? except = null)
    {
        foreach (var action in entity.ActionHandler!.Actions.Where(action => action!.ActionType == type).ToList())
            Stop(entity, action!, except: except);
    }

    /// <summary>Ends an action that clients end on their own, so nothing is broadcast.</summary>
    public void EndWithoutBroadcast(ActingEntity entity, ActionEntity action) => End(entity, action, match.Scheduler.Now, completed: true);

    /// <summary>Ends all actions of an entity that leaves the match. What it holds is dropped first.</summary>
    public void EndAllOnLeave(GameEntity entity)
    {
        if (entity is ActingEntity { ActionHandler: { } handler } acting)
            foreach (var action in handler.Actions.ToArray()) ReleaseDependents(acting, action!);
        EndAll(entity, match.Scheduler.Now);
    }

    protected override void OnActionEnded(ActingEntity entity, ActionEntity action, bool completed) =>
        Ended?.Invoke(entity, action, completed);

    void BeginAndSchedule(ActingEntity entity, ActionEntity action)
    {
        if (action.Cookie == 0) action.Cookie = NewCookie();
        action.StartTime = match.Scheduler.Now;
        foreach (var running in entity.ActionHandler!.Actions.ToArray())
        {
            if (GetBehaviour(running!, action.ActionType) == ActionBehaviour.Paral) continue;
            ReleaseDependents(entity, running!);
            // A motion continues smoothly in the next one. All other replaced actions must be ended explicitly.
            if (IsMotion(action) && IsMotion(running!)) continue;
            if (IsMotion(running!)) match.Movement.Halt((CharacterEntity)entity);
            if (entity.IsRunning(running!)) action.EndInfoList.Add(CreateEndInfo(entity, running!));
        }
        Begin(entity, action);
        if (GetEndTime(entity, action) is { } end) match.Scheduler.AtActionEnd(end, () => Finish(entity, action, end));
        if (GetTypeChange(entity, action) is { } change)
            match.Scheduler.AtActionEnd(change.Time, () => ChangeType(entity, action, change.Type));
    }

    /// <summary>
    /// Changes the type of a running action. The last phase of a heavy attack can be interrupted by running. If the player is already
    /// holding a direction, the attack ends here, and the client starts to run as soon as it receives the end.
    /// </summary>
    void ChangeType(ActingEntity entity, ActionEntity action, MyActionType type)
    {
        action.ActionType = type;
        var isHeavy = type == MyActionType.SkillEnd;
        if (isHeavy && entity.IsRunning(action) && match.Movement.WaitsToRun(entity)) Stop(entity, action);
    }

    void Finish(ActingEntity entity, ActionEntity action, long end)
    {
        if (!entity.IsRunning(action)) return;
        ReleaseDependents(entity, action);
        End(entity, action, end, completed: true);
    }

    /// <summary>
    /// Must be called before an action ends. If the action holds an entity, ends the entity's own action, which in turn ends this one on
    /// the server and on the clients. Also ends the actions that require this one: some actions of a weapon are only possible while it is
    /// held.
    /// </summary>
    void ReleaseDependents(ActingEntity entity, ActionEntity ending)
    {
        if (ending.Held?.Resolve(Game) is { } held) Stop(held.Entity, held.Action);
        foreach (var other in entity.ActionHandler!.Actions.FindAll(other => other!.RequiredType == ending.ActionType))
            Stop(entity, other!);
    }

    static ActionBehaviour GetBehaviour(ActionEntity running, MyActionType newType) =>
        StateMutexManager.Instance.GetBehaviour(running.ActionType, newType);

    static bool IsMotion(ActionEntity action) => action.ActionType is MyActionType.Move or MyActionType.Slide;

    ActionEndInfo CreateEndInfo(ActingEntity entity, ActionEntity action) => action switch
    {
        _ when IsMotion(action) => new MoveActionEndInfo { Cookie = action.Cookie, Pos = entity.Pos, Rot = entity.Rot },
        WeaponArmedActionEntity or WeaponSparedActionEntity => match.Holding.PlaceOnGround((WeaponEntity)entity, action),
        AccessoryWearedActionEntity or InBagActionEntity => match.Items.PlaceOnGround(entity, action),
        CatchedActionEntity => new PosActionEndInfo { Cookie = action.Cookie, Pos = entity.Pos, Rot = entity.Rot },
        _ => new ActionEndInfo { Cookie = action.Cookie },
    };
}
