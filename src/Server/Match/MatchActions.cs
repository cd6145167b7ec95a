using Common;

namespace Server;

/// <summary>
/// What the entities of a match do. Every action begins and ends here, by the same table of exclusions that the clients go by: a refused
/// action is never sent, since clients would end for it what is running.
/// </summary>
/// <remarks>Never write into <see cref="ActionHandler.Actions"/> beside it.</remarks>
sealed class MatchActions(Match match) : ActionRunner(match.Game)
{
    int lastCookie;

    /// <summary>Raised when an action is over or something has ended it; tells whether it has lasted its time.</summary>
    public event Action<ActingEntity, ActionEntity, bool>? Ended;

    /// <summary>Whether the running actions allow one of a type.</summary>
    /// <param name="ending">One that will have ended by then.</param>
    public static bool CanStart(ActingEntity entity, MyActionType type, ActionEntity? ending = null)
    {
        foreach (var running in entity.ActionHandler!.Actions)
            if (running != ending && BehaviourBetween(running!, type) == ActionBehaviour.Discard) return false;
        return true;
    }

    /// <summary>For records that name each other before they begin.</summary>
    public int NewCookie() => ++lastCookie;

    /// <summary>Begins actions that travel in another message, all of them or, if what is running forbids one, none.</summary>
    public bool TryBegin(params ReadOnlySpan<(ActingEntity Entity, ActionEntity Action)> deeds)
    {
        foreach (var (entity, action) in deeds)
            if (!CanStart(entity, action.ActionType)) return false;
        foreach (var (entity, action) in deeds) BeginAndSchedule(entity, action);
        return true;
    }

    /// <summary>Starts an action and tells everybody, or does nothing if what is running forbids it.</summary>
    /// <param name="answered">Who learns of it by the answer to his request.</param>
    public bool Start(ActingEntity entity, ActionEntity action, MatchPlayer? answered = null)
    {
        if (!TryBegin((entity, action))) return false;
        match.Broadcast(MsgType.GAME_ACTION, new ActionMsg { EntityId = entity.Id, Action = action }, except: answered);
        return true;
    }

    /// <summary>Starts actions that belong together and tells everybody, or does nothing. What is held comes first.</summary>
    public bool StartAll(params ReadOnlySpan<(ActingEntity Entity, ActionEntity Action)> deeds) => StartAll(null, deeds);

    /// <param name="answered">Who learns of it by the answer to his request.</param>
    public bool StartAll(MatchPlayer? answered, params ReadOnlySpan<(ActingEntity Entity, ActionEntity Action)> deeds)
    {
        if (!TryBegin(deeds)) return false;
        var message = new ActionListMsg();
        foreach (var (entity, action) in deeds)
        {
            message.EntityIdList.Add(entity.Id);
            message.ActionList.Add(action);
        }
        match.Broadcast(MsgType.GAME_ACTION_LIST, message, except: answered);
        return true;
    }

    /// <summary>Ends a running action and tells everybody. Nothing happens when it has ended already.</summary>
    public void Stop(ActingEntity entity, ActionEntity action, ActionEndInfo? how = null, MatchPlayer? except = null)
    {
        if (!entity.IsRunning(action)) return;
        LetGo(entity, action);
        // It may have ended with what was held.
        if (!entity.IsRunning(action)) return;
        how ??= CreateEndInfo(entity, action);
        End(entity, action, match.Scheduler.Now);
        match.Broadcast(MsgType.GAME_ACTION_END, new ActionEndMsg { EntityId = entity.Id, EndInfo = how }, except);
    }

    public void StopAll(ActingEntity entity, MyActionType type, MatchPlayer? except = null)
    {
        foreach (var action in entity.ActionHandler!.Actions.Where(action => action!.ActionType == type).ToList())
            Stop(entity, action!, except: except);
    }

    /// <summary>Ends an action that the clients end by themselves.</summary>
    public void Drop(ActingEntity entity, ActionEntity action) => End(entity, action, match.Scheduler.Now, isOver: true);

    /// <summary>Somebody leaves: what he holds is laid down first.</summary>
    public void Leave(GameEntity entity)
    {
        if (entity is ActingEntity { ActionHandler: { } handler } acting)
            foreach (var action in handler.Actions.ToArray()) LetGo(acting, action!);
        EndAll(entity, match.Scheduler.Now);
    }

    protected override void WhenEnded(ActingEntity entity, ActionEntity action, bool isOver) => Ended?.Invoke(entity, action, isOver);

    void BeginAndSchedule(ActingEntity entity, ActionEntity action)
    {
        if (action.Cookie == 0) action.Cookie = NewCookie();
        action.StartTime = match.Scheduler.Now;
        foreach (var running in entity.ActionHandler!.Actions.ToArray())
        {
            if (BehaviourBetween(running!, action.ActionType) == ActionBehaviour.Paral) continue;
            LetGo(entity, running!);
            // One motion passes into the next; anything else breaks off what it replaces.
            if (IsMotion(action) && IsMotion(running!)) continue;
            if (IsMotion(running!)) match.Movement.Halt((CharacterEntity)entity);
            if (entity.IsRunning(running!)) action.EndInfoList.Add(CreateEndInfo(entity, running!));
        }
        Begin(entity, action);
        if (EndTime(entity, action) is { } end) match.Scheduler.AtActionEnd(end, () => Finish(entity, action, end));
        if (TypeChange(entity, action) is { } change) match.Scheduler.AtActionEnd(change.Time, () => Change(entity, action, change.Type));
    }

    /// <summary>
    /// The last part of a heavy blow gives way to a run. Whoever holds a direction needn't wait until it has died away: his client runs on
    /// as soon as it hears of an end.
    /// </summary>
    void Change(ActingEntity entity, ActionEntity action, MyActionType type)
    {
        action.ActionType = type;
        var isHeavy = type == MyActionType.SkillEnd;
        if (isHeavy && entity.IsRunning(action) && match.Movement.WaitsToRun(entity)) Stop(entity, action);
    }

    void Finish(ActingEntity entity, ActionEntity action, long end)
    {
        if (!entity.IsRunning(action)) return;
        LetGo(entity, action);
        End(entity, action, end, isOver: true);
    }

    /// <summary>
    /// Before somebody's holding ends, what he holds is let go, and with that his own action ends on both sides. Before a weapon leaves a
    /// hand, what it can only do there ends.
    /// </summary>
    void LetGo(ActingEntity entity, ActionEntity ending)
    {
        if (ending.Held?.Resolve(Game) is { } held) Stop(held.Entity, held.Action);
        foreach (var other in entity.ActionHandler!.Actions.FindAll(other => other!.RequiredType == ending.ActionType)) Stop(entity, other!);
    }

    static ActionBehaviour BehaviourBetween(ActionEntity running, MyActionType next) =>
        StateMutexManager.Instance.GetBehaviour(running.ActionType, next);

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
