namespace Common;

/// <summary>
/// Applies the actions of a match to its entities. The server and headless clients use an instance of this class. The game client keeps its
/// own list of running actions and only calls the static methods. All of them compute the same state, so it doesn't have to be sent.
/// </summary>
public class ActionRunner(Game game)
{
    public Game Game => game;

    // ---- single steps, for callers that keep their own list of running actions

    /// <summary>Applies the start of an action to its entity. The action must already be in the entity's list.</summary>
    public static void ApplyBegin(ActingEntity entity, ActionEntity action) => TimeManager.Instance.RunAsOf(action.StartTime, () =>
    {
        action.Hold(entity);
        action.Begin(entity);
    });

    /// <summary>Applies the end of an action to its entity. The action must already be removed from the entity's list.</summary>
    public static void ApplyEnd(ActingEntity entity, ActionEntity action, long time) => TimeManager.Instance.RunAsOf(time, () =>
    {
        action.Release(entity);
        action.End(entity);
    });

    /// <summary>Returns the time in milliseconds at which an action ends automatically, or null if something else has to end it.</summary>
    public static long? GetEndTime(ActingEntity entity, ActionEntity action) =>
        action.GetDuration(entity) is >= 0 and var duration ? action.StartTime + ToMilliseconds(duration) : null;

    /// <summary>Returns when an action changes its type and what the new type is, or null if it never changes.</summary>
    public static (long Time, MyActionType Type)? GetTypeChange(ActingEntity entity, ActionEntity action) =>
        action.GetTypeChange(entity) is { } change ? (action.StartTime + ToMilliseconds(change.After), change.Type) : null;

    public static long ToMilliseconds(float seconds) => (long)MathF.Round(seconds * 1000);

    // ---- complete operations, which also update the entity's list

    /// <summary>Starts an action and ends the running actions that it excludes. The other running actions must permit it.</summary>
    public void Begin(ActingEntity entity, ActionEntity action)
    {
        var runningActions = entity.ActionHandler!.Actions;
        for (var i = runningActions.Count - 1; i >= 0; i--)
        {
            // Ending one action may have ended others, so the list may be shorter by now.
            if (i >= runningActions.Count || runningActions[i] is not { } other) continue;
            var behaviour = StateMutexManager.Instance.GetBehaviour(other.ActionType, action.ActionType);
            if (behaviour != ActionBehaviour.Paral) End(entity, other, action.StartTime);
        }
        runningActions.Add(action);
        ApplyBegin(entity, action);
        if (action is ImmediateActionEntity) End(entity, action, action.StartTime);
    }

    /// <summary>Ends an action and all actions that depend on it. Does nothing if it has already ended.</summary>
    /// <param name="completed">Whether the action lasted its full duration.</param>
    public void End(ActingEntity entity, ActionEntity action, long time, bool completed = false)
    {
        var runningActions = entity.ActionHandler!.Actions;
        if (!runningActions.Remove(action)) return;
        ApplyEnd(entity, action, time);
        OnActionEnded(entity, action, completed);
        if (action.Holder?.Resolve(game) is { } holder) End(holder.Entity, holder.Action, time);
        if (action.ReleasesHeld && action.Held?.Resolve(game) is { } held) End(held.Entity, held.Action, time);
        for (var i = runningActions.Count - 1; i >= 0; i--)
        {
            if (i >= runningActions.Count || runningActions[i] is not { RequiredType: { } requiredType } other) continue;
            if (!entity.IsRunning(requiredType)) End(entity, other, time);
        }
    }

    /// <summary>Types of the actions that continue into a new round: a toy keeps its weapons, and stays offline if its player is.</summary>
    public static MyActionType[] PersistentActionTypes => [MyActionType.ArmWeapon, MyActionType.SpareWeapon, MyActionType.Offline];

    /// <summary>Prepares a toy for a new round: restores its health, clears its recorded hits and ends its other actions.</summary>
    public void Refresh(CharacterEntity toy, long time)
    {
        toy.Hp = CharacterEntity.FullHp;
        game.PlayerKillRecorder.GetGameData(toy)?.HitRecordList.Clear();
        EndAllExcept(toy, PersistentActionTypes, time);
        foreach (var id in new[] { toy.Weapon, toy.SpareWeapon })
            if (game.GetEntity(id) is WeaponEntity weapon)
                EndAllExcept(weapon, [MyActionType.WeaponArmed, MyActionType.WeaponSpared], time);
        Formula.CALC_PROP(toy);
    }

    void EndAllExcept(ActingEntity entity, MyActionType[] keptTypes, long time)
    {
        var endedActions = entity.ActionHandler!.Actions.FindAll(action => !keptTypes.Contains(action!.ActionType));
        endedActions.Reverse();
        foreach (var action in endedActions) End(entity, action!, time);
    }

    /// <summary>Ends all actions of an entity that leaves the match.</summary>
    public void EndAll(GameEntity? entity, long time)
    {
        if (entity is not ActingEntity { ActionHandler: { } handler } acting) return;
        while (handler.Actions.Count > 0) End(acting, handler.Actions[^1]!, time);
    }

    /// <summary>
    /// Applies all ends and type changes that are scheduled up to a time. Clients do this before they handle a message with that time,
    /// because the server did the same before it sent the message.
    /// </summary>
    public void AdvanceTo(long time)
    {
        foreach (var entity in game.EntityDict.Values)
        {
            if (entity is not ActingEntity { ActionHandler.Actions: { Count: > 0 } runningActions } acting) continue;
            for (var i = runningActions.Count - 1; i >= 0; i--)
            {
                if (i >= runningActions.Count || runningActions[i] is not { } action) continue;
                if (GetEndTime(acting, action) is { } end && end <= time) End(acting, action, end, completed: true);
                else if (GetTypeChange(acting, action) is { } change && change.Time <= time) action.ActionType = change.Type;
            }
        }
    }

    /// <summary>Called when an action has ended and its entity has been updated.</summary>
    protected virtual void OnActionEnded(ActingEntity entity, ActionEntity action, bool completed) { }
}
