using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Moves the characters of a match, by the same arithmetic as their clients.</summary>
sealed class Movement
{
    const float StepTime = 1f / PracticeServer.StepsASecond;

    /// <summary>A smaller difference between where a client and the server see somebody isn't worth to be mended.</summary>
    const float AsGoodAsThere = 0.3f;

    const float LongestWayRound = 6;
    static readonly Vector3 OutOfReach = new(float.MaxValue);

    readonly Match match;
    readonly Dictionary<ActingEntity, Walker> walkers = [];

    public Movement(Match match)
    {
        (this.match, Ground) = (match, new WalkGround(match.Game.Info.Map!));
        match.Actions.Ended += (entity, action) =>
        {
            if (walkers.GetValueOrDefault(entity) is { } walker && walker.Action == action) walker.End();
        };
    }

    public WalkGround Ground { get; }

    public void Step()
    {
        foreach (var walker in walkers.Values)
        {
            if (walker.Action == null) continue;
            Go(walker);
            if (walker.IsOver) match.Actions.Drop(walker.Character, walker.Action);
        }
    }

    /// <summary>A player's client has begun to move him, or to let him slide.</summary>
    /// <returns>The action that his client gets as its answer, or the code that refuses it.</returns>
    public Reply Move(MatchPlayer player, MoveRequest request)
    {
        if (!AreNumbers(request.StartSpd, request.NSpd)) return ErrCode.ERR_INVALID_DATA;
        var character = player.Character!;
        var dir = Flat(request.Dir);
        if (!Actions.CanStart(character, dir == Vector3.Zero ? MyActionType.Slide : MyActionType.Move)) return ErrCode.ACTION_DISCARD;

        var agreed = Agree(character, request.StartPos);
        var fastest = Fastest(character);
        var (asideSpeed, asideDir) = (Math.Clamp(request.NSpd, 0, fastest), Flat(request.NDir));
        if (dir == Vector3.Zero) return Answer(player, Slide(character, asideDir * asideSpeed, Math.Max(0, request.Dec), agreed, player));

        var move = new MoveActionEntity
        {
            UserMove = agreed, StartPos = character.Pos, Dir = dir, Speed = character.GetSpeed(rush: false), TurnTime = character.GetProp(PropType.TurnTime),
            Acc = Math.Max(0, request.Acc), StartSpd = Math.Clamp(request.StartSpd, -fastest, fastest), Dec = Math.Max(0, request.Dec), NSpd = asideSpeed, NDir = asideDir,
        };
        return Answer(player, Begin(character, move, player));
    }

    /// <summary>A player has let go: he slides to a stop.</summary>
    public void Stop(MatchPlayer player, StopRequest request)
    {
        var character = player.Character!;
        if (walkers[character].Action is not { ActionType: MyActionType.Move } move) return;
        var agreed = Agree(character, request.Pos);
        var velocity = Flat(request.NVec) * MathF.Min(request.NVec.Length(), Fastest(character));
        if (request.Dec > 0 && velocity != Vector3.Zero && Slide(character, velocity, request.Dec, agreed) != null) return;
        match.Actions.End(character, move, new MoveActionEndInfo { Cookie = move.Cookie, UserStop = agreed, Pos = character.Pos, Rot = character.Rot });
        if (!agreed) match.Tell(player, MsgType.GAME_FIX_POS, new FixPosMsg { EntityId = character.Id, Pos = character.Pos });
    }

    /// <summary>Lets a character that the server steers walk in a direction of length 1.</summary>
    public bool Walk(CharacterEntity character, Vector3 dir)
    {
        match.Actions.EndAll(character, MyActionType.Turn);
        var (acceleration, deceleration) = (character.GetProp(PropType.Acceleration), character.GetProp(PropType.Deceleration));
        var velocity = walkers[character].Velocity;
        var along = Vector3.Dot(velocity, dir);
        var aside = velocity - dir * along;
        return Begin(character, new MoveActionEntity
        {
            StartPos = character.Pos, Dir = dir, Speed = character.GetSpeed(rush: false), TurnTime = character.GetProp(PropType.TurnTime),
            Acc = acceleration, StartSpd = along, Dec = deceleration, NSpd = aside.Length(), NDir = Space.Normal(aside),
        }) != null;
    }

    /// <summary>Lets a character that the server steers slide to a stop.</summary>
    public void Stop(CharacterEntity character)
    {
        var walker = walkers[character];
        if (walker.Action is not { ActionType: MyActionType.Move } move) return;
        if (Slide(character, walker.Velocity, character.GetProp(PropType.Deceleration), userMove: false) == null) match.Actions.End(character, move);
    }

    /// <summary>Turns a character towards a direction of length 1, until it moves or turns again.</summary>
    /// <returns>The action; none when it can't turn.</returns>
    public TurnActionEntity? Turn(CharacterEntity character, Vector3 dir, MatchPlayer? answered = null)
    {
        var turn = new TurnActionEntity { Dir = dir, TurnTime = character.GetProp(PropType.TurnTime) };
        if (!match.Actions.Start(character, turn, answered)) return null;
        character.Rot = Space.Look(dir);
        return turn;
    }

    /// <summary>Makes the records of all that moves begin here and now, for somebody who comes to see them.</summary>
    public void RefreshRecords()
    {
        foreach (var walker in walkers.Values) walker.RefreshRecord();
    }

    /// <summary>Somebody who will walk has come, or something that stands in the way.</summary>
    public void Take(GameEntity entity)
    {
        if (entity is CharacterEntity character) walkers.Add(character, new Walker(character));
        else Ground.Add(entity);
    }

    public void Forget(GameEntity entity)
    {
        if (entity is CharacterEntity character) walkers.Remove(character);
        else Ground.Remove(entity);
    }

    /// <summary>Takes over where a player's client sees him, if he can be there.</summary>
    bool Agree(CharacterEntity character, Vector3 claimed)
    {
        var (walker, seen) = (walkers[character], character.Pos);
        claimed.Y = seen.Y;
        var place = Reach(character, walker.Unhindered, claimed) ?? Reach(character, seen, claimed) ?? ReachRoundACorner(character, seen, claimed);
        // Behind a wall he is as much out of reach as far away.
        var agreed = walker.Leash.Allows(seen, place ?? OutOfReach, Fastest(character));
        character.Pos = walker.Unhindered = agreed ? place!.Value : seen;
        return agreed;
    }

    /// <summary>Where somebody comes to who walks a short way in a straight line; none if that isn't nearly where he wants to be.</summary>
    Vector3? Reach(CharacterEntity character, Vector3 from, Vector3 to)
    {
        // Round a corner the straight way touches it: the next try goes on from where the last one was pushed to.
        for (var tries = 0; tries < 3 && from != to; tries++) from = Ground.Move(from, to - from, Radius(character), match.Game.NavMask);
        return Vector3.Distance(from, to) < AsGoodAsThere ? from : null;
    }

    /// <summary>The same for a way that isn't straight: he may have passed a wall on its other side.</summary>
    Vector3? ReachRoundACorner(CharacterEntity character, Vector3 from, Vector3 to)
    {
        var way = match.Paths.Find(from, to);
        var length = way.Zip(way.Prepend(from), Vector3.Distance).Sum();
        return way.Count > 0 && length < LongestWayRound ? Reach(character, way[^1], to) : null;
    }

    ActionEntity? Begin(CharacterEntity character, MoveActionEntity move, MatchPlayer? answered = null)
    {
        if (!match.Actions.Start(character, move, answered)) return null;
        walkers[character].Begin(move, new MoveCourse(move.Dir, Formula.Int2Float(move.Speed), move.StartSpd, Formula.Int2Float(move.Acc),
            move.NDir, move.NSpd, Formula.Int2Float(move.Dec)));
        if (!character.ActionHandler!.IsCurrentActionType(MyActionType.Turn)) character.Rot = Space.Look(move.Dir);
        return move;
    }

    ActionEntity? Slide(CharacterEntity character, Vector3 velocity, int deceleration, bool userMove, MatchPlayer? answered = null)
    {
        var slide = new SlideActionEntity
        {
            UserMove = userMove, StartPos = character.Pos, Dec = deceleration, NSpd = velocity.Length(), NDir = Space.Normal(velocity),
        };
        if (!match.Actions.Start(character, slide, answered)) return null;
        walkers[character].Begin(slide, MoveCourse.Slide(velocity, Formula.Int2Float(deceleration)));
        return slide;
    }

    static Reply Answer(MatchPlayer player, ActionEntity? action) => action == null ? ErrCode.ACTION_DISCARD : new ActionResponse { Action = action };

    void Go(Walker walker)
    {
        var character = walker.Character;
        var way = walker.Advance(StepTime);
        walker.Leash.Earn(way.Length());
        Span<Vector3> bodies = stackalloc Vector3[walkers.Count];
        var count = 0;
        foreach (var other in walkers.Values)
            if (other != walker && Vector3.DistanceSquared(other.Character.Pos, character.Pos) < 4)
                bodies[count++] = new Vector3(other.Character.Pos.X, other.Character.Pos.Z, Radius(other.Character));
        character.Pos = Ground.Move(character.Pos, way, Radius(character), match.Game.NavMask, bodies[..count]);
        walker.Unhindered = Ground.Move(walker.Unhindered, way, Radius(character), match.Game.NavMask);
    }

    static float Radius(CharacterEntity character) => character.CharacterInfo.BodyRange;

    /// <summary>Somebody may still be as fast as he was before something slowed him down.</summary>
    float Fastest(CharacterEntity character) => MathF.Max(Formula.Int2Float(character.GetSpeed(rush: false)), walkers[character].Velocity.Length());

    static Vector3 Flat(Vector3 direction) => Space.Normal(direction with { Y = 0 });

    static bool AreNumbers(float a, float b) => float.IsFinite(a) && float.IsFinite(b);
}
