using System.Numerics;
using System.Reflection;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>
/// A match in which one person presses buttons at random and a robot controls another, so that every message is sent to somebody.
/// </summary>
sealed class TracedMatch
{
    const int MaxSteps = 300 * PracticeServer.StepsPerSecond;

    const int StepsPerDirection = 12, StepsPerSnapshot = 10;

    /// <summary>Requests that aren't sent at random, because they would move the player or end the match.</summary>
    static readonly int[] excludedRequests =
    [
        ReqType.GAME_MOVE, ReqType.GAME_STOP, ReqType.GAME_TURN, ReqType.GAME_STOP_TURN, ReqType.GAME_GUIDE_END_GAME,
    ];

    readonly TraceEnvironment trace;
    readonly Match match;
    readonly MatchPlayer me;
    readonly RequestTable<MatchPlayer> table = new();
    readonly (int Number, Type Record)[] requestKinds;
    int sentCount, doneCount;

    public TracedMatch(TraceEnvironment trace, int mode, int seed)
    {
        this.trace = trace;
        foreach (var account in trace.Store.Accounts.All) account.Player.Rank = 2 + seed * 2 % 12;
        match = new Match(GameManager.Instance.CreateGame(mode)!, trace.Store, trace.Outbox);
        me = Seat(0)!;
        if (Seat(1) is { } other) match.Seats.HandOverToRobot(other);

        _ = new PlayRequests(table);
        _ = new ButtonRequests(table);
        _ = new SignalRequests(table);
        _ = new GuideRequests(table);
        _ = new HoldingRequests(table);
        _ = new BagRequests(table);
        requestKinds = [.. table.RequestTypes.Where(kind => !excludedRequests.Contains(kind.Number))];
    }

    MatchPlayer? Seat(int number)
    {
        var person = trace.Add(number, rank: 12);
        if (match.Seats.FreeCount == 0) return null;
        var seat = match.Seats.Reserve(new Session(person.Id, 1, 1001 + number, trace.Store, trace.Outbox));
        match.Seats.Enter(seat, trace.NewLink());
        return seat;
    }

    /// <returns>A line that summarises what happened.</returns>
    public string Play()
    {
        var step = 0;
        for (; step < MaxSteps && !match.Game.End && !match.IsClosed; step++)
        {
            trace.Clock.Advance(1.0 / PracticeServer.StepsPerSecond);
            match.Step();
            trace.Outbox.Send();
            if (!match.Game.Started || me.Character is not { } toy) continue;
            if (step % StepsPerDirection == 0) match.Execute(() => Wander(toy));
            if (trace.Random.Next(5) == 0) SendRequest(toy);
            if (step % StepsPerSnapshot == 0) RecordEntities();
        }
        var summary = $"{trace.Traffic.Sum} in {step} steps, {trace.Traffic.Bytes} bytes";
        return $"{summary}, {doneCount} of {sentCount} requests done, won by {match.Winner}, {trace.SummariseProblems(3)}";
    }

    /// <summary>Records the state of all entities, because clients aren't told everything.</summary>
    void RecordEntities()
    {
        foreach (var entity in match.Game.EntityDict.Values)
            trace.Traffic.Add($"{entity.Id} {entity.Info.ClassId} {entity.Pos} {entity.Rot} {entity.Health}");
    }

    void Wander(CharacterEntity toy)
    {
        if (toy.Health <= 0 || trace.Random.Next(4) == 0)
        {
            match.Movement.Stop(toy);
            return;
        }
        var goals = match.Game.EntityDict.Values.Where(entity => entity != toy && IsGoal(entity)).ToArray();
        if (goals.Length == 0) return;
        var goal = trace.Random.Next(3) == 0 ? trace.AnyOf(goals) : goals.MinBy(Cost)!;
        var path = match.PathFinder.FindPath(toy.Pos, goal.Pos);
        var next = path.Count > 0 ? path[0] : goal.Pos;
        var dir = Space.NormalizeOrZero((next - toy.Pos) with { Y = 0 });
        if (dir != Vector3.Zero) match.Movement.Walk(toy, dir);

        // Prefers nearby goals, but not always the nearest one.
        float Cost(GameEntity entity) => entity.DistanceTo(toy) * (0.5f + trace.Random.NextSingle());
    }

    static bool IsGoal(GameEntity entity) =>
        entity is WeaponEntity or CharacterEntity or ItemEntity or StoreEntity or AccessoryEntity;

    void SendRequest(CharacterEntity toy)
    {
        var kind = trace.AnyOf(requestKinds);
        var request = Fill(kind.Record, toy);
        sentCount++;
        match.Execute(() =>
        {
            trace.Outbox.BeginRequest();
            var reply = table.Handle(me, kind.Number, request);
            if (reply.Code == 0) doneCount++;
            trace.Outbox.Answer(new Call(me.Link!, kind.Number), reply);
        });
        trace.Outbox.Send();
    }

    /// <summary>Creates a request that may make sense: it refers to something near and points towards the nearest enemy.</summary>
    RequestData Fill(Type record, CharacterEntity toy)
    {
        var others = match.Game.EntityDict.Values.Where(entity => entity != toy);
        var near = others.OrderBy(entity => entity.DistanceTo(toy)).Take(8).ToArray();
        var enemy = match.Game.GetEntities<CharacterEntity>().Where(other => other.Faction != toy.Faction).NearestTo(toy);
        var direction = ((enemy?.Pos ?? Vector3.Zero) - toy.Pos) with { Y = 0 };
        var rotation = direction.Length() > 0.1f ? Space.LookAlong(direction) : toy.Rot;

        var request = (RequestData)Activator.CreateInstance(record)!;
        foreach (var field in record.GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (field.Name != "Time" && !field.IsInitOnly) field.SetValue(request, Value(field));
        return request;

        object? Value(FieldInfo field) => field.FieldType switch
        {
            var type when type == typeof(Vector3) => enemy?.Pos ?? toy.Pos,
            var type when type == typeof(Quaternion) => rotation,
            var type when type == typeof(bool) => trace.Random.Next(4) == 0,
            var type when type == typeof(float) => trace.Random.NextSingle(),
            var type when type == typeof(int) => Number(field.Name),
            { IsEnum: true } type => trace.AnyOf(type),
            _ => field.GetValue(request),
        };

        int Number(string name)
        {
            if (name == "GoodsId") return Goods(near.OfType<ManualStoreEntity>().FirstOrDefault());
            if (!name.EndsWith("Id", StringComparison.OrdinalIgnoreCase)) return trace.Random.Next(4);
            return near.Length > 0 ? trace.AnyOf(near).Id : 1;
        }

        int Goods(ManualStoreEntity? store) => store == null ? 301 : trace.AnyOf(store.StoreInfo.EntityIdList);
    }
}
