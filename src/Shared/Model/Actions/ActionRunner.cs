namespace Common;

/// <summary>
/// Runs the actions of a match on its records. The server goes by it, clients without a world, and, call by call, the client's agents: so
/// all records agree without being sent.
/// </summary>
public class ActionRunner(Game game)
{
    public Game Game => game;

    // ---- call by call, for whoever keeps the list of the running actions himself

    /// <summary>What a new action does to the records. It is in its entity's list already.</summary>
    public static void Open(ActingEntity entity, ActionEntity action) => TimeManager.Instance.RunAsOf(action.StartTime, () =>
    {
        action.Hold(entity);
        action.Begin(entity);
    });

    /// <summary>What the end of an action does to the records. It has left its entity's list already.</summary>
    public static void Close(ActingEntity entity, ActionEntity action, long time) => TimeManager.Instance.RunAsOf(time, () =>
    {
        action.Release(entity);
        action.End(entity);
    });

    /// <summary>When an action is over by itself, in whole milliseconds; none for one that something else has to end.</summary>
    public static long? EndTime(ActingEntity entity, ActionEntity action) =>
        action.GetDuration(entity) is >= 0 and var length ? action.StartTime + ToMilliseconds(length) : null;

    /// <summary>When an action becomes another type, and which.</summary>
    public static (long Time, MyActionType Type)? TypeChange(ActingEntity entity, ActionEntity action) =>
        action.GetTypeChange(entity) is { } change ? (action.StartTime + ToMilliseconds(change.After), change.Type) : null;

    public static long ToMilliseconds(float seconds) => (long)MathF.Round(seconds * 1000);

    // ---- whole

    /// <summary>Begins an action that the running ones allow. It ends those that can't run beside it.</summary>
    public void Begin(ActingEntity entity, ActionEntity action)
    {
        var running = entity.ActionHandler!.Actions;
        for (var i = running.Count - 1; i >= 0; i--)
        {
            // The end of one may have ended others, here and below.
            if (i >= running.Count || running[i] is not { } other) continue;
            var together = StateMutexManager.Instance.GetBehaviour(other.ActionType, action.ActionType);
            if (together != ActionBehaviour.Paral) End(entity, other, action.StartTime);
        }
        running.Add(action);
        Open(entity, action);
        if (action is ImmediateActionEntity) End(entity, action, action.StartTime);
    }

    /// <summary>Ends an action, and with it what can't go on without it. Nothing happens when it has ended already.</summary>
    /// <param name="isOver">It has lasted its time.</param>
    public void End(ActingEntity entity, ActionEntity action, long time, bool isOver = false)
    {
        var running = entity.ActionHandler!.Actions;
        if (!running.Remove(action)) return;
        Close(entity, action, time);
        WhenEnded(entity, action, isOver);
        if (action.Holder?.Resolve(game) is { } holder) End(holder.Entity, holder.Action, time);
        if (action.ReleasesHeld && action.Held?.Resolve(game) is { } held) End(held.Entity, held.Action, time);
        for (var i = running.Count - 1; i >= 0; i--)
        {
            if (i >= running.Count || running[i] is not { RequiredType: { } needed } other) continue;
            if (!entity.IsRunning(needed)) End(entity, other, time);
        }
    }

    /// <summary>What goes on when a new round begins: a toy keeps what is in its hands.</summary>
    public static MyActionType[] KeptInRounds => [MyActionType.ArmWeapon, MyActionType.SpareWeapon, MyActionType.Offline];

    /// <summary>A new round begins: a toy is well again and rests.</summary>
    public void Refresh(CharacterEntity toy, long time)
    {
        toy.Hp = CharacterEntity.FullHp;
        game.PlayerKillRecorder.GetGameData(toy)?.HitRecordList.Clear();
        EndAllExcept(toy, KeptInRounds, time);
        foreach (var id in new[] { toy.Weapon, toy.SpareWeapon })
            if (game.GetEntity(id) is WeaponEntity weapon) EndAllExcept(weapon, [MyActionType.WeaponArmed, MyActionType.WeaponSpared], time);
        Formula.CALC_PROP(toy);
    }

    void EndAllExcept(ActingEntity entity, MyActionType[] kept, long time)
    {
        var ending = entity.ActionHandler!.Actions.FindAll(action => !kept.Contains(action!.ActionType));
        ending.Reverse();
        foreach (var action in ending) End(entity, action!, time);
    }

    /// <summary>Ends all that an entity does, because it leaves.</summary>
    public void EndAll(GameEntity? entity, long time)
    {
        if (entity is not ActingEntity { ActionHandler: { } handler } acting) return;
        while (handler.Actions.Count > 0) End(acting, handler.Actions[^1]!, time);
    }

    /// <summary>Ends and changes what is due by a time, as the server did before it said something at that time.</summary>
    public void AdvanceTo(long time)
    {
        foreach (var entity in game.EntityDict.Values)
        {
            if (entity is not ActingEntity { ActionHandler.Actions: { Count: > 0 } running } acting) continue;
            for (var i = running.Count - 1; i >= 0; i--)
            {
                if (i >= running.Count || running[i] is not { } action) continue;
                if (EndTime(acting, action) is { } end && end <= time) End(acting, action, end, isOver: true);
                else if (TypeChange(acting, action) is { } change && change.Time <= time) action.ActionType = change.Type;
            }
        }
    }

    /// <summary>Called after the records have changed.</summary>
    protected virtual void WhenEnded(ActingEntity entity, ActionEntity action, bool isOver) { }
}
