using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>What comes over the toys of a match, by the numbers of status_list.json.</summary>
/// <remarks>
/// Put numbers into the file; write a class only for what numbers can't say. Whether a status may come stands in the table of exclusions,
/// never in an <c>if</c>. Statuses of one hit begin in the order of its list: a push before the stars.
/// </remarks>
sealed class StatusSystem
{
    /// <summary>The kinds whose records tell more than all statuses do. Most statuses are told by the common record.</summary>
    static readonly Dictionary<MyActionType, Func<StatusInfo, StatusActionEntity>> kinds = new()
    {
        [MyActionType.Shield] = info => new ProtectActionEntity { ProtectValue = info.Protect, ExcludeDamageType = [] },
        [MyActionType.Flat] = info => new FlatActionEntity { EndTrigger = info.EndEffect },
        [MyActionType.Freeze] = _ => new FrozenActionEntity(),
        [MyActionType.Hide] = _ => new HideActionEntity(),
        [MyActionType.InDeepWater] = _ => new InDeepWaterActionEntity(),
        [MyActionType.CoveredByBubble] = _ => new CoveredByBubbleActionEntity(),
    };

    readonly Match match;
    readonly Dictionary<ActionEntity, Running> running = [];

    public StatusSystem(Match match)
    {
        this.match = match;
        match.Actions.Ended += (entity, action, isOver) =>
        {
            if (!running.Remove(action, out var status)) return;
            // What follows, follows only what has lasted. But however somebody comes out of a bubble, no other catches him at once.
            var isOutOfBubble = action is CoveredByBubbleActionEntity && entity.Health > 0 && match.Game.HasEntity(entity.Id);
            if (status.Info.Next > 0 && (isOver || isOutOfBubble)) Start(status.Info.Next, entity, status.Source);
            if (isOver && status.IsStopped && status.Info.WallStatus > 0) Start(status.Info.WallStatus, entity, status.Source);
        };
    }

    /// <param name="IsStopped">A wall has stopped the push.</param>
    sealed record Running(StatusInfo Info, GameEntity? Source, bool IsStopped);

    /// <summary>The running status of a number.</summary>
    public ActionEntity? Find(ActingEntity entity, int id) => entity.ActionHandler!.Actions.Find(action => InfoOf(action!)?.ClassId == id);

    /// <summary>The numbers of a running status; none for an action that is none.</summary>
    public StatusInfo? InfoOf(ActionEntity action) => running.GetValueOrDefault(action)?.Info;

    /// <summary>Whether a status draws somebody towards whoever causes it.</summary>
    public static bool IsPull(int id) => StatusCatalogue.Instance.GetStatusInfo(id) is { Distance: < 0 };

    /// <summary>Starts a status and tells everybody, or does nothing if what is running forbids it.</summary>
    /// <param name="props">The properties of whoever causes it.</param>
    /// <param name="dir">Where a push leads.</param>
    public ActionEntity? Start(int id, ActingEntity entity, GameEntity? source, Dictionary<PropType, int>? props = null,
        Vector3 dir = default)
    {
        if (Begin(id, entity, source, props, dir) is not { } action) return null;
        match.Broadcast(MsgType.GAME_ACTION, new ActionMsg { EntityId = entity.Id, Action = action });
        return action;
    }

    /// <summary>Lets a status run just as long as something is so. Ask as often as that may change.</summary>
    public void SetActive(int id, ActingEntity entity, bool isSo)
    {
        var running = Find(entity, id);
        if (isSo && running == null) Start(id, entity, null);
        else if (!isSo && running != null) match.Actions.Stop(entity, running);
    }

    /// <summary>The same as <see cref="Start"/> for a status that travels in another message.</summary>
    public ActionEntity? Begin(int id, ActingEntity entity, GameEntity? source, Dictionary<PropType, int>? props = null,
        Vector3 dir = default)
    {
        var info = StatusCatalogue.Instance.GetStatusInfo(id) ?? throw new ArgumentException($"There is no status {id}.");
        if (!MatchActions.CanStart(entity, info.ActionType)) return null;
        if (info.Speed > 0) return Push(info, (CharacterEntity)entity, source, dir);
        // Some types run beside themselves, but not the same status.
        var runsBesideItself = StateMutexManager.Instance.GetBehaviour(info.ActionType, info.ActionType) == ActionBehaviour.Paral;
        if (runsBesideItself && Find(entity, id) is { } same) match.Actions.Stop(entity, same);

        var status = kinds.GetValueOrDefault(info.ActionType)?.Invoke(info) ?? new StatusActionEntity();
        status.ActionType = info.ActionType;
        status.Time = TimeOf(info, entity, props);
        (status.PropKeys, status.PropValues) = (info.PropKeys, ValuesOn(entity, info));
        status.EffectID = id + EffectIds.Offset;
        status.SourceInfo = ToSourceInfo(source);
        if (status is not FlatActionEntity) status.EndEffectId = info.EndEffect;
        return Begin(info, entity, status, source, isStopped: false);
    }

    /// <summary>Lets what protects somebody take its part of a blow.</summary>
    /// <param name="points">Health points of the blow.</param>
    /// <returns>What is left for him.</returns>
    public float AbsorbDamage(ActingEntity entity, float points, DamageType kind)
    {
        foreach (var action in entity.ActionHandler!.Actions.ToArray())
        {
            if (action is not ProtectActionEntity { ProtectValue: > 0 } shield || shield.ExcludeDamageType.Contains(kind)) continue;
            var taken = (int)MathF.Ceiling(MathF.Min(points, shield.ProtectValue));
            points = MathF.Max(0, points - taken);
            shield.ProtectValue -= taken;
            if (shield.ProtectValue <= 0) match.Actions.Stop(entity, shield);
        }
        return points;
    }

    ActionEntity? Begin(StatusInfo info, ActingEntity entity, ActionEntity action, GameEntity? source, bool isStopped)
    {
        running.Add(action, new Running(info, source, isStopped));
        if (!match.Actions.TryBegin((entity, action)))
        {
            running.Remove(action);
            return null;
        }
        if (info is { Damage: not 0, Interval: > 0 }) Tick(info, entity, action, source, 1);
        return action;
    }

    /// <summary>What a status does to somebody's properties. Water slows down less who is at home in it.</summary>
    static List<int> ValuesOn(ActingEntity entity, StatusInfo info)
    {
        const int Whole = Formula.FLOAT_SCALE;
        var isWater = info.ActionType is MyActionType.InWater or MyActionType.InDeepWater;
        var swims = isWater && entity is CharacterEntity toy ? toy.GetFloatProp(PropType.SwimSpeedScale) : 0;
        if (swims <= 0) return info.PropValues;
        return [.. info.PropValues.Select(slower => Math.Min((int)((Whole + slower) * swims), Whole) - Whole)];
    }

    /// <summary>A newer status renews an older one of its type, but never shortens it.</summary>
    static float TimeOf(StatusInfo info, ActingEntity entity, Dictionary<PropType, int>? props)
    {
        var time = Formula.GetTime(props, info.ActionType, info.Time);
        foreach (var other in entity.ActionHandler!.Actions)
        {
            if (other is not StatusActionEntity || other.ActionType != info.ActionType || time < 0) continue;
            time = ActionRunner.EndTime(entity, other) is { } end ? MathF.Max(time, TimeManager.Instance.CalTimeRemain(end)) : -1;
        }
        return time;
    }

    /// <summary>The last tick comes a moment before the end, or it would be lost.</summary>
    void Tick(StatusInfo info, ActingEntity entity, ActionEntity action, GameEntity? source, int number) =>
        match.Scheduler.At(action.StartTime + ActionRunner.ToMilliseconds(info.Interval * number) - 1, $"status {info.ClassId}", () =>
        {
            if (!entity.IsRunning(action)) return;
            match.Damage.ApplyDamage(entity, source, info.Damage, info.DamageType);
            Tick(info, entity, action, source, number + 1);
        });

    /// <summary>
    /// Pushes somebody away over the floor, or with a distance below 0 through the air to so many cells before whoever pulls.
    /// </summary>
    ActionEntity? Push(StatusInfo info, CharacterEntity toy, GameEntity? source, Vector3 dir)
    {
        match.Movement.Halt(toy);
        var place = toy.Pos;
        var distance = info.Distance;
        var isPulled = distance < 0;
        if (isPulled)
        {
            dir = (source?.Pos ?? place) - place;
            distance = MathF.Max(0, dir.Length() + distance);
        }
        // What strikes him from above or below leaves him on the floor.
        dir = Space.Normal(dir with { Y = 0 });
        if (dir == Vector3.Zero) dir = Space.Rotate(toy.Rot, -Space.Forward);
        var to = match.Movement.Sweep(toy, place, dir, distance);
        var isStopped = Vector3.Distance(place, to) < distance - 0.1f;
        to = match.Movement.FindFreePos(toy, to);
        var length = Vector3.Distance(place, to);
        // A wall or another toy may have led him a little aside.
        if (length > 0.01f) dir = Space.Normal(to - place);
        ActionEntity push = isPulled
            ? new LinearFlyActionEntity { Pos = place, Rot = Space.LookAlong(dir), Speed = info.Speed, Length = length }
            : new KnockBackActionEntity { Pos = place, Dir = dir, Speed = info.Speed, Length = length };
        if (Begin(info, toy, push, source, isStopped) == null) return null;
        match.Movement.MoveAlong(toy, push, new ForcedPath(place, to, length / info.Speed));
        return push;
    }

    public static SourceInfo? ToSourceInfo(GameEntity? source) => source == null ? null : new SourceInfo(source.Id);
}
