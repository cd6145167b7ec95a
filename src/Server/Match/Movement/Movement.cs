using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Moves the characters of a match with the same calculations as their clients.</summary>
/// <remarks>
/// A player sees their own toy ahead of its position on the server, by the round-trip time of messages. So whatever starts at a toy, such
/// as a hit, a leap or a stop, must start where its player sees it: at <see cref="GetPredictedPos"/>. Other systems must not set the
/// position of a toy themselves. To put it elsewhere, call <see cref="SetPos"/>. To move it along a path, call <see cref="Halt"/>, find the
/// end of the path, start the action that tells clients of it, then call <see cref="MoveAlong"/>.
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
        match.Actions.Ended += (entity, action, completed) =>
        {
            if (walkers.GetValueOrDefault(entity) is not { } walker) return;
            if (walker.Action == action) walker.End();
            if (walker.ForcedMove?.Action == action) EndForcedMove(walker, completed);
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
        // Held weapons are hit at their own position, so move them with their holder.
        foreach (var walker in walkers.Values)
            if (match.Game.GetEntity(walker.Character.Weapon) is { } weapon) weapon.Pos = walker.Character.Pos;
    }

    void Step(Walker walker)
    {
        if (walker.ForcedMove is { } forced) SetPos(walker, forced.Path.PositionAt(match.Scheduler.SecondsSince(forced.Action.StartTime)));
        walker.UpdateMinDeceleration(match.Scheduler.Now);
        if (walker.Action == null) return;
        Advance(walker);
        if (walker.HasSlideEnded) FinishSlide(walker);
        else if (walker.Character.IsAI) RestartMoveIfNeeded(walker);
    }

    /// <summary>
    /// Restarts the move of a robot when its speed has changed or other characters block it. Clients may see the others elsewhere, and
    /// would let the robot run on. A player's own client handles both itself.
    /// </summary>
    void RestartMoveIfNeeded(Walker walker)
    {
        const float MaxDeviation = 0.5f;
        var character = walker.Character;
        if (walker.Action is not MoveActionEntity move) return;
        var isBlocked = Vector3.Distance(character.Pos, walker.UnblockedPos) > MaxDeviation;
        if (isBlocked || move.Speed != character.GetSpeed(rush: false)) Walk(character, move.Dir);
    }

    // ---- positions and forced movement

    /// <summary>Returns the position at which a character's player sees it.</summary>
    /// <param name="extraSeconds">Seconds to look ahead, during which the character keeps running. Ignored for robots.</param>
    public Vector3 GetPredictedPos(CharacterEntity character, float extraSeconds = 0)
    {
        var walker = walkers[character];
        if (walker.Action == null) return character.Pos;
        var player = match.Seats.FindPlayer(character);
        if (player == null || player.IsRobot || player.LeadSeconds <= 0) return character.Pos;
        return ResolveMove(walker, walker.PredictDisplacement(player.LeadSeconds + extraSeconds));
    }

    /// <summary>Returns the velocity at which a character runs, even if something blocks it.</summary>
    public Vector3 GetVelocity(CharacterEntity character) => walkers[character].Velocity;

    /// <summary>Stops a character, moves it to another position and broadcasts the position.</summary>
    public void Teleport(CharacterEntity character, Vector3 pos)
    {
        // Otherwise its own client would run on from the old position.
        match.Actions.StopAll(character, MyActionType.Move);
        match.Actions.StopAll(character, MyActionType.Slide);
        SetPos(character, pos);
        BroadcastPos(character);
    }

    void BroadcastPos(CharacterEntity character) => match.Broadcast(MsgType.GAME_FIX_POS, CreateFixPosMessage(character));

    void SendPos(MatchPlayer player) => match.Send(player, MsgType.GAME_FIX_POS, CreateFixPosMessage(player.Character!));

    static FixPosMsg CreateFixPosMessage(CharacterEntity character) => new() { EntityId = character.Id, Pos = character.Pos };

    /// <summary>
    /// Moves a standing character to another position without notifying clients. Use this only if another message contains the position;
    /// otherwise call <see cref="Teleport"/>.
    /// </summary>
    public void SetPos(CharacterEntity character, Vector3 pos)
    {
        if (walkers[character].ForcedMove is { } forced) match.Actions.Stop(character, forced.Action);
        SetPos(walkers[character], pos);
    }

    void SetPos(Walker walker, Vector3 pos) => walker.SetPos(pos, match.Scheduler.Now);

    /// <summary>Stops a running character at the position where its player sees it.</summary>
    public void Halt(CharacterEntity character)
    {
        if (walkers[character] is not { Action: not null } walker) return;
        SetPos(walker, GetPredictedPos(character));
        // Otherwise a second call would move the character ahead again.
        walker.End();
    }

    /// <summary>Moves a character along a path, as long as the given action runs. The action must have just started.</summary>
    public void MoveAlong(CharacterEntity character, ActionEntity action, ForcedPath path) =>
        walkers[character].ForcedMove = (action, path);

    /// <summary>Returns the position that a character reaches over the floor in a direction before something blocks it.</summary>
    public Vector3 Sweep(CharacterEntity character, Vector3 from, Vector3 dir, float distance)
    {
        const float Piece = 0.1f;
        var radius = walkers[character].Radius;
        var pos = from;
        for (var covered = 0f; covered < distance; covered += Piece)
        {
            var offset = dir * MathF.Min(Piece, distance - covered);
            var next = Ground.Move(pos, offset, radius, match.Game.NavMask);
            if (Vector3.Distance(next, pos + offset) > offset.Length() / 2) break;
            pos = next;
        }
        return pos;
    }

    /// <summary>
    /// Returns the nearest position where a character overlaps neither obstacles nor other characters. Every forced path must end at such a
    /// position, though it may pass through others.
    /// </summary>
    public Vector3 FindFreePos(CharacterEntity character, Vector3 pos)
    {
        Span<Vector3> bodies = stackalloc Vector3[walkers.Count];
        var count = 0;
        foreach (var other in walkers.Values)
        {
            if (other.Character == character || !other.IsInTheWay) continue;
            var otherPos = other.ForcedMove?.Path.To ?? other.Character.Pos;
            bodies[count++] = new(otherPos.X, otherPos.Z, other.Radius);
        }
        return Ground.FindFreePosition(pos, walkers[character].Radius, match.Game.NavMask, bodies[..count]);
    }

    /// <summary>Moves a character aside if it overlaps another one.</summary>
    public void ResolveOverlap(CharacterEntity character)
    {
        var pos = FindFreePos(character, character.Pos);
        if (pos == character.Pos) return;
        SetPos(character, pos);
        BroadcastPos(character);
    }

    /// <summary>Ends a forced path. Clients know the planned end, so the end is broadcast only if it is different.</summary>
    void EndForcedMove(Walker walker, bool completed)
    {
        var (action, path) = walker.ForcedMove!.Value;
        walker.ForcedMove = null;
        // An interrupted leap may end over a wall, and somebody may stand at the planned end by now, so move to the nearest free position.
        var end = completed ? path.To : path.PositionAt(match.Scheduler.SecondsSince(action.StartTime));
        SetPos(walker, FindFreePos(walker.Character, end));
        if (!completed || walker.Character.Pos != end) BroadcastPos(walker.Character);
    }

    // ---- running

    /// <summary>Handles the message that a player's character has started to run or slide.</summary>
    /// <returns>A response with the action, or an error code.</returns>
    public Reply Move(MatchPlayer player, MoveRequest request)
    {
        if (!float.IsFinite(request.StartSpd) || !float.IsFinite(request.NSpd)) return ErrCode.ERR_INVALID_DATA;
        var character = player.Character!;
        var dir = FlattenDirection(request.Dir);
        var walker = walkers[character];
        var actionType = dir == Vector3.Zero ? MyActionType.Slide : MyActionType.Move;
        walker.HasDirection |= actionType == MyActionType.Move;
        if (!MatchActions.CanStart(character, actionType))
        {
            // The client has moved the character already, so correct it, unless a forced path or a carrier will do so anyway.
            var isMovedByOthers = walker.ForcedMove != null || character.IsRunning(MyActionType.Catched);
            if (character.Health > 0 && !isMovedByOthers) SendPos(player);
            return ErrCode.ACTION_DISCARD;
        }
        var isAgreed = reconciler.TryReconcile(walker, request.StartPos, request.Time);
        var velocity = walker.ClampVelocity((dir, request.StartSpd), (FlattenDirection(request.NDir), request.NSpd));
        var deceleration = ClampDeceleration(walker, request.Dec);
        if (dir == Vector3.Zero) return CreateReply(Slide(character, velocity, deceleration, isAgreed, player));
        return CreateReply(Begin(character, CreateMove(character, velocity, dir, deceleration, isAgreed), player));
    }

    /// <summary>Handles the message that a player has stopped running: the character slides to a stop.</summary>
    public void Stop(MatchPlayer player, StopRequest request)
    {
        var character = player.Character!;
        var walker = walkers[character];
        walker.HasDirection = false;
        if (walker.Action is not { ActionType: MyActionType.Move } move) return;
        var isAgreed = reconciler.TryReconcile(walker, request.Pos, request.Time);
        // If the client was corrected, it follows the server's record of the move and must be sent its end as well.
        if (move is MoveActionEntity { UserMove: false }) isAgreed = false;
        var velocity = walker.ClampVelocity((FlattenDirection(request.NVec), request.NVec.Length()));
        var canSlide = request.Dec > 0 && velocity != Vector3.Zero;
        if (canSlide && Slide(character, velocity, ClampDeceleration(walker, request.Dec), isAgreed) != null) return;
        var end = new MoveActionEndInfo { Cookie = move.Cookie, UserStop = isAgreed, Pos = character.Pos, Rot = character.Rot };
        match.Actions.Stop(character, move, end);
        if (!isAgreed) SendPos(player);
    }

    /// <summary>Whether a character stands but could run, and its player holds a direction.</summary>
    public bool WaitsToRun(ActingEntity entity) => walkers.GetValueOrDefault(entity) is { HasDirection: true }
        && !entity.IsRunning(MyActionType.Move) && MatchActions.CanStart(entity, MyActionType.Move);

    /// <summary>Makes a character that the server controls run in a normalised direction.</summary>
    public bool Walk(CharacterEntity character, Vector3 dir)
    {
        match.Actions.StopAll(character, MyActionType.Turn);
        var move = CreateMove(character, walkers[character].Velocity, dir, character.GetProp(PropType.Deceleration));
        return Begin(character, move) != null;
    }

    /// <summary>Stops all characters immediately. Movement that players have sent in the meantime has no effect.</summary>
    public void HaltAll()
    {
        foreach (var walker in walkers.Values)
        {
            if (walker.Action is not { } motion) continue;
            match.Actions.Stop(walker.Character, motion);
            SetPos(walker, walker.Character.Pos);
        }
    }

    /// <summary>Makes a character that the server controls slide to a stop.</summary>
    public void Stop(CharacterEntity character)
    {
        var walker = walkers[character];
        walker.HasDirection = false;
        if (walker.Action is not { ActionType: MyActionType.Move } move) return;
        var slide = Slide(character, walker.Velocity, character.GetProp(PropType.Deceleration), userMove: false);
        if (slide == null) match.Actions.Stop(character, move);
    }

    /// <summary>Turns a character to a normalised direction, until it moves or turns again.</summary>
    /// <returns>The action; null if the character can't turn.</returns>
    public TurnActionEntity? Turn(CharacterEntity character, Vector3 dir, MatchPlayer? requester = null)
    {
        var turn = new TurnActionEntity { Dir = dir, TurnTime = character.GetProp(PropType.TurnTime) };
        if (!match.Actions.Start(character, turn, requester)) return null;
        character.Rot = Space.LookAlong(dir);
        return turn;
    }

    /// <summary>
    /// Rewrites the records of all moves so that they start from the current positions, for a client that is about to receive them.
    /// </summary>
    public void RefreshRecords()
    {
        foreach (var walker in walkers.Values) walker.RefreshRecord();
    }

    /// <summary>Adds a character that will move, or an obstacle.</summary>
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

    /// <summary>Creates a move in a normalised direction that continues the current motion of a character.</summary>
    static MoveActionEntity CreateMove(CharacterEntity character, Vector3 velocity, Vector3 dir, int deceleration, bool userMove = false)
    {
        var start = MoveTrajectory.Redirect(velocity, dir, 0, 0, 0);
        return new MoveActionEntity
        {
            UserMove = userMove, StartPos = character.Pos, Dir = dir,
            Speed = character.GetSpeed(rush: false), TurnTime = character.GetProp(PropType.TurnTime),
            Acc = character.GetProp(PropType.Acceleration), Dec = deceleration,
            StartSpd = start.StartSpeed, NSpd = start.LateralSpeed, NDir = start.LateralDir,
        };
    }

    /// <summary>
    /// Returns the deceleration of a slide: the client's value, but at least the lowest that the ground allows. The client may use a higher
    /// one, because it may not know yet that the ground has become slippery.
    /// </summary>
    int ClampDeceleration(Walker walker, int claimed) =>
        claimed <= 0 ? 0 : Math.Max(claimed, walker.UpdateMinDeceleration(match.Scheduler.Now));

    ActionEntity? Begin(CharacterEntity character, MoveActionEntity move, MatchPlayer? requester = null)
    {
        if (!match.Actions.Start(character, move, requester)) return null;
        walkers[character].Begin(move, MoveTrajectory.FromAction(move));
        if (!character.IsRunning(MyActionType.Turn)) character.Rot = Space.LookAlong(move.Dir);
        return move;
    }

    ActionEntity? Slide(CharacterEntity character, Vector3 velocity, int deceleration, bool userMove, MatchPlayer? requester = null)
    {
        var slide = new SlideActionEntity
        {
            UserMove = userMove, StartPos = character.Pos, Dec = deceleration,
            NSpd = velocity.Length(), NDir = Space.NormalizeOrZero(velocity),
        };
        if (!match.Actions.Start(character, slide, requester)) return null;
        walkers[character].Begin(slide, MoveTrajectory.Slide(velocity, Formula.Int2Float(deceleration)));
        return slide;
    }

    /// <summary>
    /// Ends a slide that has run out. Clients usually do that themselves. But if other characters have blocked a robot, clients may see
    /// them elsewhere, so the position where the slide ended is broadcast.
    /// </summary>
    void FinishSlide(Walker walker)
    {
        const float MaxDeviation = 0.2f;
        var (character, slide) = (walker.Character, walker.Action!);
        var wasBlocked = Vector3.Distance(character.Pos, walker.UnblockedPos) > MaxDeviation;
        if (character.IsAI && wasBlocked) match.Actions.Stop(character, slide);
        else match.Actions.EndWithoutBroadcast(character, slide);
    }

    static Reply CreateReply(ActionEntity? action) => action == null ? ErrCode.ACTION_DISCARD : new ActionResponse { Action = action };

    void Advance(Walker walker)
    {
        var character = walker.Character;
        var offset = walker.Advance(StepTime);
        if (offset != Vector3.Zero) walker.Budget.Earn(StepTime, walker.MaxSpeed, match.Scheduler.Now);
        character.Pos = ResolveMove(walker, offset);
        walker.UnblockedPos = Ground.Move(walker.UnblockedPos, offset, walker.Radius, match.Game.NavMask);
    }

    /// <summary>Returns where a character gets when it moves by an offset, past obstacles and other characters.</summary>
    Vector3 ResolveMove(Walker walker, Vector3 offset)
    {
        const float NeighbourRange = 3;
        Span<Vector3> bodies = stackalloc Vector3[walkers.Count];
        var count = 0;
        var from = walker.Character.Pos;
        foreach (var other in walkers.Values)
        {
            if (other == walker || !other.IsInTheWay) continue;
            var pos = other.Character.Pos;
            if (Vector3.DistanceSquared(pos, from) < NeighbourRange * NeighbourRange) bodies[count++] = new(pos.X, pos.Z, other.Radius);
        }
        return Ground.Move(from, offset, walker.Radius, match.Game.NavMask, bodies[..count]);
    }

    static Vector3 FlattenDirection(Vector3 direction) => Space.NormalizeOrZero(direction with { Y = 0 });
}
