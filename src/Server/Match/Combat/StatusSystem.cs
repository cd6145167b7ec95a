using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Starts and ends the statuses of toys, such as stunned, wet or pushed. They are configured in status_list.json.</summary>
/// <remarks>
/// Define new statuses in that file, and write code only for what numbers can't express. The exclusion table decides whether a status can
/// start, never an <c>if</c>. The statuses of a hit start in the order of their list, so list a push before a stun.
/// </remarks>
sealed class StatusSystem
{
    /// <summary>Statuses whose records have fields of their own. All others use <see cref="StatusActionEntity"/>.</summary>
    static readonly Dictionary<MyActionType, Func<StatusInfo, StatusActionEntity>> actionFactories = new()
    {
        [MyActionType.Shield] = info => new ProtectActionEntity { ProtectValue = info.Protect, ExcludeDamageType = [] },
        [MyActionType.Flat] = info => new FlatActionEntity { EndTrigger = info.EndEffect },
        [MyActionType.Freeze] = _ => new FrozenActionEntity(),
        [MyActionType.Hide] = _ => new HideActionEntity(),
        [MyActionType.InDeepWater] = _ => new InDeepWaterActionEntity(),
        [MyActionType.CoveredByBubble] = _ => new CoveredByBubbleActionEntity(),
    };

    readonly Match match;
    readonly Dictionary<ActionEntity, RunningStatus> runningStatuses = [];

    public StatusSystem(Match match)
    {
        this.match = match;
        match.Actions.Ended += (entity, action, completed) =>
        {
            if (!runningStatuses.Remove(action, out var status)) return;
            // A follow-up status starts only if this one has run its full time. After a bubble, it also starts when the toy gets out early,
            // so that another bubble can't catch the toy immediately.
            var isOutOfBubble = action is CoveredByBubbleActionEntity && entity.Health > 0 && match.Game.HasEntity(entity.Id);
            if (status.Info.Next > 0 && (completed || isOutOfBubble)) Start(status.Info.Next, entity, status.Source);
            if (completed && status.IsStopped && status.Info.WallStatus > 0) Start(status.Info.WallStatus, entity, status.Source);
        };
    }

    /// <param name="IsStopped">Whether a wall has stopped the push.</param>
    sealed record RunningStatus(StatusInfo Info, GameEntity? Source, bool IsStopped);

    /// <summary>Returns the running action of a status, or null.</summary>
    public ActionEntity? Find(ActingEntity entity, int id) => entity.ActionHandler!.Actions.Find(action => GetInfo(action!)?.ClassId == id);

    /// <summary>Returns the configuration of a running status; null for other actions.</summary>
    public StatusInfo? GetInfo(ActionEntity action) => runningStatuses.GetValueOrDefault(action)?.Info;

    /// <summary>Whether a status pulls its target towards the source.</summary>
    public static bool IsPull(int id) => StatusCatalogue.Instance.GetStatusInfo(id) is { Distance: < 0 };

    /// <summary>Starts a status and broadcasts it, or does nothing if a running action forbids it.</summary>
    /// <param name="props">Properties of the source.</param>
    /// <param name="dir">Direction of a push.</param>
    public ActionEntity? Start(int id, ActingEntity entity, GameEntity? source, Dictionary<PropType, int>? props = null,
        Vector3 dir = default)
    {
        if (Begin(id, entity, source, props, dir) is not { } action) return null;
        match.Broadcast(MsgType.GAME_ACTION, new ActionMsg { EntityId = entity.Id, Action = action });
        return action;
    }

    /// <summary>
    /// Starts or ends a status so that it runs exactly while a condition is true. Call this whenever the condition may have changed.
    /// </summary>
    public void SetActive(int id, ActingEntity entity, bool isActive)
    {
        var current = Find(entity, id);
        if (isActive && current == null) Start(id, entity, null);
        else if (!isActive && current != null) match.Actions.Stop(entity, current);
    }

    /// <summary>Starts a status that the caller sends in another message, or does nothing if a running action forbids it.</summary>
    public ActionEntity? Begin(int id, ActingEntity entity, GameEntity? source, Dictionary<PropType, int>? props = null,
        Vector3 dir = default)
    {
        var info = StatusCatalogue.Instance.GetStatusInfo(id) ?? throw new ArgumentException($"There is no status {id}.");
        if (!MatchActions.CanStart(entity, info.ActionType)) return null;
        if (info.Speed > 0) return Push(info, (CharacterEntity)entity, source, dir);
        // Some action types can run several times in parallel, but each status only once, so end the running one.
        var allowsParallel = StateMutexManager.Instance.GetBehaviour(info.ActionType, info.ActionType) == ActionBehaviour.Paral;
        if (allowsParallel && Find(entity, id) is { } same) match.Actions.Stop(entity, same);

        var status = actionFactories.GetValueOrDefault(info.ActionType)?.Invoke(info) ?? new StatusActionEntity();
        status.ActionType = info.ActionType;
        status.Time = GetDuration(info, entity, props);
        (status.PropKeys, status.PropValues) = (info.PropKeys, GetPropValues(entity, info));
        status.EffectID = EffectIds.Of(id);
        status.SourceInfo = ToSourceInfo(source);
        if (status is not FlatActionEntity) status.EndEffectId = info.EndEffect;
        return Begin(info, entity, status, source, isStopped: false);
    }

    /// <summary>Lets protective statuses absorb damage.</summary>
    /// <param name="points">Damage in health points.</param>
    /// <returns>The remaining damage.</returns>
    public float AbsorbDamage(ActingEntity entity, float points, DamageType damageType)
    {
        foreach (var action in entity.ActionHandler!.Actions.ToArray())
        {
            if (action is not ProtectActionEntity { ProtectValue: > 0 } shield || shield.ExcludeDamageType.Contains(damageType)) continue;
            var absorbed = (int)MathF.Ceiling(MathF.Min(points, shield.ProtectValue));
            points = MathF.Max(0, points - absorbed);
            shield.ProtectValue -= absorbed;
            if (shield.ProtectValue <= 0) match.Actions.Stop(entity, shield);
        }
        return points;
    }

    ActionEntity? Begin(StatusInfo info, ActingEntity entity, ActionEntity action, GameEntity? source, bool isStopped)
    {
        runningStatuses.Add(action, new RunningStatus(info, source, isStopped));
        if (!match.Actions.TryBegin((entity, action)))
        {
            runningStatuses.Remove(action);
            return null;
        }
        if (info is { Damage: not 0, Interval: > 0 }) Tick(info, entity, action, source, 1);
        return action;
    }

    /// <summary>Returns how a status changes the properties of an entity. Water slows down good swimmers less.</summary>
    static List<int> GetPropValues(ActingEntity entity, StatusInfo info)
    {
        const int One = Formula.FLOAT_SCALE;
        var isWater = info.ActionType is MyActionType.InWater or MyActionType.InDeepWater;
        var swimScale = isWater && entity is CharacterEntity toy ? toy.GetFloatProp(PropType.SwimSpeedScale) : 0;
        if (swimScale <= 0) return info.PropValues;
        return [.. info.PropValues.Select(value => Math.Min((int)((One + value) * swimScale), One) - One)];
    }

    /// <summary>Returns the duration of a new status. It replaces a running one of its type, but never shortens it.</summary>
    static float GetDuration(StatusInfo info, ActingEntity entity, Dictionary<PropType, int>? props)
    {
        var time = Formula.GetTime(props, info.ActionType, info.Time);
        foreach (var other in entity.ActionHandler!.Actions)
        {
            if (other is not StatusActionEntity || other.ActionType != info.ActionType || time < 0) continue;
            time = ActionRunner.GetEndTime(entity, other) is { } end ? MathF.Max(time, TimeManager.Instance.CalTimeRemain(end)) : -1;
        }
        return time;
    }

    /// <summary>
    /// Schedules damage at intervals. Each tick comes 1 ms early, because the last one would otherwise be lost at the end of the status.
    /// </summary>
    void Tick(StatusInfo info, ActingEntity entity, ActionEntity action, GameEntity? source, int number) =>
        match.Scheduler.At(action.StartTime + ActionRunner.ToMilliseconds(info.Interval * number) - 1, $"status {info.ClassId}", () =>
        {
            if (!entity.IsRunning(action)) return;
            match.Damage.ApplyDamage(entity, source, info.Damage, info.DamageType);
            Tick(info, entity, action, source, number + 1);
        });

    /// <summary>
    /// Pushes a toy away over the floor. If the distance is negative, pulls it through the air instead, until it is that many cells from
    /// the source.
    /// </summary>
    ActionEntity? Push(StatusInfo info, CharacterEntity toy, GameEntity? source, Vector3 dir)
    {
        match.Movement.Halt(toy);
        var from = toy.Pos;
        var distance = info.Distance;
        var isPulled = distance < 0;
        if (isPulled)
        {
            dir = (source?.Pos ?? from) - from;
            distance = MathF.Max(0, dir.Length() + distance);
        }
        // Hits from above or below push along the floor as well.
        dir = Space.NormalizeOrZero(dir with { Y = 0 });
        if (dir == Vector3.Zero) dir = Space.Rotate(toy.Rot, -Space.Forward);
        var to = match.Movement.Sweep(toy, from, dir, distance);
        var isStopped = Vector3.Distance(from, to) < distance - 0.1f;
        to = match.Movement.FindFreePos(toy, to);
        var length = Vector3.Distance(from, to);
        // A wall or another toy may have moved the end a little aside, so push the toy towards the actual end.
        if (length > 0.01f) dir = Space.NormalizeOrZero(to - from);
        ActionEntity push = isPulled
            ? new LinearFlyActionEntity { Pos = from, Rot = Space.LookAlong(dir), Speed = info.Speed, Length = length }
            : new KnockBackActionEntity { Pos = from, Dir = dir, Speed = info.Speed, Length = length };
        if (Begin(info, toy, push, source, isStopped) == null) return null;
        match.Movement.MoveAlong(toy, push, new ForcedPath(from, to, length / info.Speed));
        return push;
    }

    public static SourceInfo? ToSourceInfo(GameEntity? source) => source == null ? null : new SourceInfo(source.Id);
}
