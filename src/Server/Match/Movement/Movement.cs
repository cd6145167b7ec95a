using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Moves the characters of a match, by the same arithmetic as their clients.</summary>
/// <remarks>
/// A player sees his own toy ahead of where it is here, by the way of messages there and back. So whatever begins at a toy begins
/// where its player sees it, <see cref="PredictedPos"/>: its hits, its leaps and its stops. Nobody else sets a toy's place: whoever wants
/// it elsewhere calls <see cref="SetPos"/>, or <see cref="MoveAlong"/> for a way: first <see cref="Halt"/>, then find the end, then begin
/// the action that tells of it.
/// </remarks>
sealed class Movement
{
    const float StepTime = 1f / PracticeServer.StepsPerSecond;

    readonly Match match;
    readonly PositionReconciler reconciler;
    readonly Dictionary<ActingEntity, Walker> walkers = [];

    public Movement(Match match)
    {
        (this.match, Ground) = (match, new CollisionMap(match.Game.Info.Map!));
        reconciler = new PositionReconciler(match, Ground);
        match.Actions.Ended += (entity, action, isOver) =>
        {
            if (walkers.GetValueOrDefault(entity) is not { } walker) return;
            if (walker.Action == action) walker.End();
            if (walker.ForcedMove?.Action == action) EndForcedMove(walker, isOver);
        };
    }

    public CollisionMap Ground { get; }

    public void Step()
    {
        foreach (var walker in walkers.Values.ToArray()) Step(walker);
        foreach (var walker in walkers.Values)
        {
            var carrier = walker.Character.ActionHandler!.Find<CatchedActionEntity>()?.Holder?.Resolve(match.Game);
            if (carrier is { Entity: var holder }) SetPos(walker, holder.Pos);
        }
        // What somebody holds is hit where he is.
        foreach (var walker in walkers.Values)
            if (match.Game.GetEntity(walker.Character.Weapon) is { } weapon) weapon.Pos = walker.Character.Pos;
    }

    void Step(Walker walker)
    {
        if (walker.ForcedMove is { } carried) SetPos(walker, carried.Way.At(match.Scheduler.SecondsSince(carried.Action.StartTime)));
        walker.MinDeceleration(match.Scheduler.Now);
        if (walker.Action == null) return;
        Go(walker);
        if (walker.IsOver) Rest(walker);
        else if (walker.Character.IsAI) KeepPace(walker);
    }

    /// <summary>
    /// Lets a robot walk as fast as it can now, and from where others hold it up: clients may see those elsewhere, and it would run on
    /// there. A player's client does both by itself.
    /// </summary>
    void KeepPace(Walker walker)
    {
        const float HeldUp = 0.5f;
        var character = walker.Character;
        if (walker.Action is not MoveActionEntity move) return;
        var isHeldUp = Vector3.Distance(character.Pos, walker.Unhindered) > HeldUp;
        if (isHeldUp || move.Speed != character.GetSpeed(rush: false)) Walk(character, move.Dir);
    }

    // ---- by force

    /// <summary>Where a character's player sees it.</summary>
    /// <param name="later">Or will see it in so many seconds, if it runs on.</param>
    public Vector3 PredictedPos(CharacterEntity character, float later = 0)
    {
        var walker = walkers[character];
        if (walker.Action == null) return character.Pos;
        if (match.Seats.FindPlayer(character) is not { Brain: null, LeadSeconds: > 0 and var lead }) return character.Pos;
        return ResolveMove(walker, walker.PredictDisplacement(lead + later));
    }

    /// <summary>How fast its feet go, also where something holds it up.</summary>
    public float SpeedOf(CharacterEntity character) => walkers[character].Velocity.Length();

    /// <summary>Takes a character elsewhere, whatever it does: it stops, stands there, and everybody sees it there.</summary>
    public void Teleport(CharacterEntity character, Vector3 place)
    {
        // Its own client would run on from where it was.
        match.Actions.StopAll(character, MyActionType.Move);
        match.Actions.StopAll(character, MyActionType.Slide);
        SetPos(character, place);
        BroadcastPos(character);
    }

    void BroadcastPos(CharacterEntity character) => match.Broadcast(MsgType.GAME_FIX_POS, PlaceOf(character));

    void SendPos(MatchPlayer player) => match.Send(player, MsgType.GAME_FIX_POS, PlaceOf(player.Character!));

    static FixPosMsg PlaceOf(CharacterEntity character) => new() { EntityId = character.Id, Pos = character.Pos };

    /// <summary>
    /// Puts a character somewhere that stands still, and tells nobody: for places that travel in another message.
    /// Else <see cref="Teleport"/> it.
    /// </summary>
    public void SetPos(CharacterEntity character, Vector3 place)
    {
        if (walkers[character].ForcedMove is { } carried) match.Actions.Stop(character, carried.Action);
        SetPos(walkers[character], place);
    }

    void SetPos(Walker walker, Vector3 place) => walker.SetPos(place, match.Scheduler.Now);

    /// <summary>Something ends a character's run: it stands still where its player sees it.</summary>
    public void Halt(CharacterEntity character)
    {
        if (walkers[character] is not { Action: not null } walker) return;
        SetPos(walker, PredictedPos(character));
        // Or a second call would lead him on again.
        walker.End();
    }

    /// <summary>Leads a character along a way as long as an action runs that has just begun.</summary>
    public void MoveAlong(CharacterEntity character, ActionEntity action, ForcedPath way) => walkers[character].ForcedMove = (action, way);

    /// <summary>How far somebody gets in a direction who keeps to the floor. He stops at the first thing that holds him up.</summary>
    public Vector3 Sweep(CharacterEntity character, Vector3 from, Vector3 dir, float distance)
    {
        const float Piece = 0.1f;
        var radius = walkers[character].Radius;
        var at = from;
        for (var gone = 0f; gone < distance; gone += Piece)
        {
            var way = dir * MathF.Min(Piece, distance - gone);
            var next = Ground.Move(at, way, radius, match.Game.NavMask);
            if (Vector3.Distance(next, at + way) > way.Length() / 2) break;
            at = next;
        }
        return at;
    }

    /// <summary>
    /// The nearest place where somebody who is brought to one stands in nobody and in nothing. Every forced way ends at such a place,
    /// though it may well lead through others.
    /// </summary>
    public Vector3 FindFreePos(CharacterEntity character, Vector3 place)
    {
        Span<Vector3> bodies = stackalloc Vector3[walkers.Count];
        var count = 0;
        foreach (var other in walkers.Values)
        {
            if (other.Character == character || !other.IsInTheWay) continue;
            var at = other.ForcedMove?.Way.To ?? other.Character.Pos;
            bodies[count++] = new(at.X, at.Z, other.Radius);
        }
        return Ground.Free(place, walkers[character].Radius, match.Game.NavMask, bodies[..count]);
    }

    /// <summary>Sets somebody aside who has been left standing in another one.</summary>
    public void ResolveOverlap(CharacterEntity character)
    {
        var place = FindFreePos(character, character.Pos);
        if (place == character.Pos) return;
        SetPos(character, place);
        BroadcastPos(character);
    }

    /// <summary>The end of a forced way. Others see him where it has ended only if they are told of one that was broken off.</summary>
    void EndForcedMove(Walker walker, bool isOver)
    {
        var (action, way) = walker.ForcedMove!.Value;
        walker.ForcedMove = null;
        // A leap that something breaks off may be above a wall, and somebody may have come to where one ends.
        var end = isOver ? way.To : way.At(match.Scheduler.SecondsSince(action.StartTime));
        SetPos(walker, FindFreePos(walker.Character, end));
        if (!isOver || walker.Character.Pos != end) BroadcastPos(walker.Character);
    }

    // ---- by the own feet

    /// <summary>A player's client has begun to move him, or to let him slide.</summary>
    /// <returns>The action that his client gets as its answer, or the code that refuses it.</returns>
    public Reply Move(MatchPlayer player, MoveRequest request)
    {
        if (!float.IsFinite(request.StartSpd) || !float.IsFinite(request.NSpd)) return ErrCode.ERR_INVALID_DATA;
        var character = player.Character!;
        var dir = Flat(request.Dir);
        var walker = walkers[character];
        var kind = dir == Vector3.Zero ? MyActionType.Slide : MyActionType.Move;
        walker.HasDirection |= kind == MyActionType.Move;
        if (!MatchActions.CanStart(character, kind))
        {
            // His client has moved him already. Whoever is led or carried is put right by that.
            var isLed = walker.ForcedMove != null || character.IsRunning(MyActionType.Catched);
            if (character.Health > 0 && !isLed) SendPos(player);
            return ErrCode.ACTION_DISCARD;
        }
        var agreed = reconciler.TryReconcile(walker, request.StartPos, request.Time);
        var velocity = walker.ClampVelocity((dir, request.StartSpd), (Flat(request.NDir), request.NSpd));
        var deceleration = Deceleration(walker, request.Dec);
        if (dir == Vector3.Zero) return Answer(Slide(character, velocity, deceleration, agreed, player));
        return Answer(Begin(character, NewMove(character, velocity, dir, deceleration, agreed), player));
    }

    /// <summary>A player has let go: he slides to a stop.</summary>
    public void Stop(MatchPlayer player, StopRequest request)
    {
        var character = player.Character!;
        var walker = walkers[character];
        walker.HasDirection = false;
        if (walker.Action is not { ActionType: MyActionType.Move } move) return;
        var agreed = reconciler.TryReconcile(walker, request.Pos, request.Time);
        // When he was corrected, his client has run by the server's record since, and stops by it.
        if (move is MoveActionEntity { UserMove: false }) agreed = false;
        var velocity = walker.ClampVelocity((Flat(request.NVec), request.NVec.Length()));
        var canSlide = request.Dec > 0 && velocity != Vector3.Zero;
        if (canSlide && Slide(character, velocity, Deceleration(walker, request.Dec), agreed) != null) return;
        var end = new MoveActionEndInfo { Cookie = move.Cookie, UserStop = agreed, Pos = character.Pos, Rot = character.Rot };
        match.Actions.Stop(character, move, end);
        if (!agreed) SendPos(player);
    }

    /// <summary>Whether somebody stands who could run now, and whose player holds a direction.</summary>
    public bool WaitsToRun(ActingEntity entity) => walkers.GetValueOrDefault(entity) is { HasDirection: true }
        && !entity.IsRunning(MyActionType.Move) && MatchActions.CanStart(entity, MyActionType.Move);

    /// <summary>Lets a character that the server steers walk in a direction of length 1.</summary>
    public bool Walk(CharacterEntity character, Vector3 dir)
    {
        match.Actions.StopAll(character, MyActionType.Turn);
        var move = NewMove(character, walkers[character].Velocity, dir, character.GetProp(PropType.Deceleration));
        return Begin(character, move) != null;
    }

    /// <summary>Lets everybody stand still at once. What players have done before they hear of it leads them nowhere.</summary>
    public void HaltAll()
    {
        foreach (var walker in walkers.Values)
        {
            if (walker.Action is not { } motion) continue;
            match.Actions.Stop(walker.Character, motion);
            SetPos(walker, walker.Character.Pos);
        }
    }

    /// <summary>Lets a character that the server steers slide to a stop.</summary>
    public void Stop(CharacterEntity character)
    {
        var walker = walkers[character];
        walker.HasDirection = false;
        if (walker.Action is not { ActionType: MyActionType.Move } move) return;
        var slide = Slide(character, walker.Velocity, character.GetProp(PropType.Deceleration), userMove: false);
        if (slide == null) match.Actions.Stop(character, move);
    }

    /// <summary>Turns a character towards a direction of length 1, until it moves or turns again.</summary>
    /// <returns>The action; none when it can't turn.</returns>
    public TurnActionEntity? Turn(CharacterEntity character, Vector3 dir, MatchPlayer? answered = null)
    {
        var turn = new TurnActionEntity { Dir = dir, TurnTime = character.GetProp(PropType.TurnTime) };
        if (!match.Actions.Start(character, turn, answered)) return null;
        character.Rot = Space.LookAlong(dir);
        return turn;
    }

    /// <summary>Makes the records of all that moves begin here and now, for somebody who comes to see them.</summary>
    public void RefreshRecords()
    {
        foreach (var walker in walkers.Values) walker.RefreshRecord();
    }

    /// <summary>Somebody who will walk has come, or something that stands in the way.</summary>
    public void Add(GameEntity entity)
    {
        if (entity is CharacterEntity character) walkers.Add(character, new Walker(character));
        else Ground.Add(entity);
    }

    public void Remove(GameEntity entity)
    {
        if (entity is CharacterEntity character) walkers.Remove(character);
        else Ground.Remove(entity);
    }

    /// <summary>A move in a direction of length 1 out of the motion that a character is in.</summary>
    static MoveActionEntity NewMove(CharacterEntity character, Vector3 velocity, Vector3 dir, int deceleration, bool userMove = false)
    {
        var now = MoveTrajectory.Redirect(velocity, dir, 0, 0, 0);
        return new MoveActionEntity
        {
            UserMove = userMove, StartPos = character.Pos, Dir = dir,
            Speed = character.GetSpeed(rush: false), TurnTime = character.GetProp(PropType.TurnTime),
            Acc = character.GetProp(PropType.Acceleration), Dec = deceleration,
            StartSpd = now.StartSpeed, NSpd = now.AsideSpeed, NDir = now.AsideDir,
        };
    }

    /// <summary>Nobody slides farther than his feet let him. His client may not know yet that they have become slippery.</summary>
    int Deceleration(Walker walker, int claimed) => claimed <= 0 ? 0 : Math.Max(claimed, walker.MinDeceleration(match.Scheduler.Now));

    ActionEntity? Begin(CharacterEntity character, MoveActionEntity move, MatchPlayer? answered = null)
    {
        if (!match.Actions.Start(character, move, answered)) return null;
        walkers[character].Begin(move, MoveTrajectory.FromAction(move));
        if (!character.IsRunning(MyActionType.Turn)) character.Rot = Space.LookAlong(move.Dir);
        return move;
    }

    ActionEntity? Slide(CharacterEntity character, Vector3 velocity, int deceleration, bool userMove, MatchPlayer? answered = null)
    {
        var slide = new SlideActionEntity
        {
            UserMove = userMove, StartPos = character.Pos, Dec = deceleration, NSpd = velocity.Length(), NDir = Space.Normal(velocity),
        };
        if (!match.Actions.Start(character, slide, answered)) return null;
        walkers[character].Begin(slide, MoveTrajectory.Slide(velocity, Formula.Int2Float(deceleration)));
        return slide;
    }

    /// <summary>
    /// A slide is over, which clients know by themselves. But where somebody stands in a robot's way here, he may stand elsewhere there:
    /// then they are told where it has ended.
    /// </summary>
    void Rest(Walker walker)
    {
        const float SamePlace = 0.2f;
        var (character, slide) = (walker.Character, walker.Action!);
        var wasHindered = Vector3.Distance(character.Pos, walker.Unhindered) > SamePlace;
        if (character.IsAI && wasHindered) match.Actions.Stop(character, slide);
        else match.Actions.Drop(character, slide);
    }

    static Reply Answer(ActionEntity? action) => action == null ? ErrCode.ACTION_DISCARD : new ActionResponse { Action = action };

    void Go(Walker walker)
    {
        var character = walker.Character;
        var way = walker.Advance(StepTime);
        if (way != Vector3.Zero) walker.Budget.Earn(StepTime);
        character.Pos = ResolveMove(walker, way);
        walker.Unhindered = Ground.Move(walker.Unhindered, way, walker.Radius, match.Game.NavMask);
    }

    /// <summary>Where somebody comes to who goes a way among others.</summary>
    Vector3 ResolveMove(Walker walker, Vector3 way)
    {
        const float Near = 3;
        Span<Vector3> bodies = stackalloc Vector3[walkers.Count];
        var count = 0;
        var from = walker.Character.Pos;
        foreach (var other in walkers.Values)
        {
            if (other == walker || !other.IsInTheWay) continue;
            var at = other.Character.Pos;
            if (Vector3.DistanceSquared(at, from) < Near * Near) bodies[count++] = new(at.X, at.Z, other.Radius);
        }
        return Ground.Move(from, way, walker.Radius, match.Game.NavMask, bodies[..count]);
    }

    static Vector3 Flat(Vector3 direction) => Space.Normal(direction with { Y = 0 });
}
