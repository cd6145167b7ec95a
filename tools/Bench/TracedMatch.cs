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
    const int Longest = 300 * PracticeServer.StepsPerSecond;

    /// <summary>In steps: the time between two changes of direction, and between two snapshots of all entities.</summary>
    const int DirectionSteps = 12, SnapshotSteps = 10;

    /// <summary>Requests that aren't sent at random, because they would move the player or end the match.</summary>
    static readonly int[] excludedRequests =
    [
        ReqType.GAME_MOVE, ReqType.GAME_STOP, ReqType.GAME_TURN, ReqType.GAME_STOP_TURN, ReqType.GAME_GUIDE_END_GAME,
    ];

    readonly TraceEnvironment ground;
    readonly Match match;
    readonly MatchPlayer me;
    readonly RequestTable<MatchPlayer> table = new();
    readonly (int Number, Type Record)[] kinds;
    int asked, done;

    public TracedMatch(TraceEnvironment ground, int mode, int seed)
    {
        this.ground = ground;
        foreach (var account in ground.Store.Accounts.All) account.Player.Rank = 2 + seed * 2 % 12;
        match = new Match(GameManager.Instance.CreateGame(mode)!, ground.Store, ground.Outbox);
        me = Seat(0)!;
        if (Seat(1) is { } other) match.Seats.HandOverToRobot(other);

        _ = new PlayRequests(table);
        _ = new ButtonRequests(table);
        _ = new SignalRequests(table);
        _ = new GuideRequests(table);
        _ = new HoldingRequests(table);
        _ = new BagRequests(table);
        kinds = [.. table.RequestTypes.Where(kind => !excludedRequests.Contains(kind.Number))];
    }

    MatchPlayer? Seat(int number)
    {
        var person = ground.Add(number, rank: 12);
        if (match.Seats.FreeCount == 0) return null;
        var seat = match.Seats.Reserve(new Session(person.Id, 1, 1001 + number, ground.Store, ground.Outbox));
        match.Seats.Enter(seat, ground.NewLink());
        return seat;
    }

    /// <returns>A line that summarises what happened.</returns>
    public string Play()
    {
        var step = 0;
        for (; step < Longest && !match.Game.End && !match.IsClosed; step++)
        {
            ground.Clock.Advance(1.0 / PracticeServer.StepsPerSecond);
            match.Step();
            ground.Outbox.Send();
            if (!match.Game.Started || me.Character is not { } toy) continue;
            if (step % DirectionSteps == 0) match.Execute(() => Wander(toy));
            if (ground.Random.Next(5) == 0) Ask(toy);
            if (step % SnapshotSteps == 0) RecordEntities();
        }
        var summary = $"{ground.Traffic.Sum} in {step} steps, {ground.Traffic.Bytes} bytes";
        return $"{summary}, {done} of {asked} requests done, won by {match.Winner}, {ground.SummariseProblems(3)}";
    }

    /// <summary>Records the state of all entities, because clients aren't told everything.</summary>
    void RecordEntities()
    {
        foreach (var entity in match.Game.EntityDict.Values)
            ground.Traffic.Add($"{entity.Id} {entity.Info.ClassId} {entity.Pos} {entity.Rot} {entity.Health}");
    }

    void Wander(CharacterEntity toy)
    {
        if (toy.Health <= 0 || ground.Random.Next(4) == 0)
        {
            match.Movement.Stop(toy);
            return;
        }
        var goals = match.Game.EntityDict.Values.Where(entity => entity != toy && IsGoal(entity)).ToArray();
        if (goals.Length == 0) return;
        var goal = ground.Random.Next(3) == 0 ? ground.AnyOf(goals) : goals.MinBy(Cost)!;
        var path = match.PathFinder.FindPath(toy.Pos, goal.Pos);
        var next = path.Count > 0 ? path[0] : goal.Pos;
        var dir = Space.NormalizeOrZero((next - toy.Pos) with { Y = 0 });
        if (dir != Vector3.Zero) match.Movement.Walk(toy, dir);

        // Prefers nearby goals, but not always the nearest one.
        float Cost(GameEntity entity) => entity.DistanceTo(toy) * (0.5f + ground.Random.NextSingle());
    }

    static bool IsGoal(GameEntity entity) =>
        entity is WeaponEntity or CharacterEntity or ItemEntity or StoreEntity or AccessoryEntity;

    void Ask(CharacterEntity toy)
    {
        var kind = ground.AnyOf(kinds);
        var request = Fill(kind.Record, toy);
        asked++;
        match.Execute(() =>
        {
            ground.Outbox.BeginRequest();
            var reply = table.Handle(me, kind.Number, request);
            if (reply.Code == 0) done++;
            ground.Outbox.Answer(new Call(me.Link!, kind.Number), reply);
        });
        ground.Outbox.Send();
    }

    /// <summary>Creates a request that may make sense: it refers to something near and points towards the nearest foe.</summary>
    RequestData Fill(Type record, CharacterEntity toy)
    {
        var others = match.Game.EntityDict.Values.Where(entity => entity != toy);
        var near = others.OrderBy(entity => entity.DistanceTo(toy)).Take(8).ToArray();
        var foe = match.Game.GetEntities<CharacterEntity>().Where(other => other.Faction != toy.Faction).NearestTo(toy);
        var direction = ((foe?.Pos ?? Vector3.Zero) - toy.Pos) with { Y = 0 };
        var rotation = direction.Length() > 0.1f ? Space.LookAlong(direction) : toy.Rot;

        var request = (RequestData)Activator.CreateInstance(record)!;
        foreach (var field in record.GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (field.Name != "Time" && !field.IsInitOnly) field.SetValue(request, Value(field));
        return request;

        object? Value(FieldInfo field) => field.FieldType switch
        {
            var type when type == typeof(Vector3) => foe?.Pos ?? toy.Pos,
            var type when type == typeof(Quaternion) => rotation,
            var type when type == typeof(bool) => ground.Random.Next(4) == 0,
            var type when type == typeof(float) => ground.Random.NextSingle(),
            var type when type == typeof(int) => Number(field.Name),
            { IsEnum: true } type => ground.AnyOf(type),
            _ => field.GetValue(request),
        };

        int Number(string name)
        {
            if (name == "GoodsId") return Goods(near.OfType<ManualStoreEntity>().FirstOrDefault());
            if (!name.EndsWith("Id", StringComparison.OrdinalIgnoreCase)) return ground.Random.Next(4);
            return near.Length > 0 ? ground.AnyOf(near).Id : 1;
        }

        int Goods(ManualStoreEntity? store) => store == null ? 301 : ground.AnyOf(store.StoreInfo.EntityIdList);
    }
}
