using System.Numerics;
using Common;
using Server;

namespace TestHelpers;

/// <summary>Disturbs a match, and compares its state on server and client once nothing is running any more.</summary>
static class MatchComparison
{
    /// <summary>How far apart a toy may stand on server and client, in cells.</summary>
    const float MaxDistance = 0.35f;

    /// <summary>Whether no timed action is running any more. Statuses without an end and held weapons don't count.</summary>
    public static bool IsSettled(Server.Match match) => !FindUnsettled(match).Any();

    /// <summary>Describes what is still running. Fallen toys that the mode doesn't bring back are ignored.</summary>
    public static IEnumerable<string> FindUnsettled(Server.Match match)
    {
        foreach (var entity in match.Game.EntityDict.Values)
        {
            if (entity is CharacterEntity { Hp: 0 } fallen && match.Rules.GetRespawnSeconds(fallen) == null) continue;
            var name = $"{entity.GetType().Name} {entity.Id} ({entity.Info.ClassId})";
            if (entity is SkillEntity or CharacterEntity { Hp: 0 }) yield return $"{name} still exists";
            else if (entity is ActingEntity { ActionHandler: { } handler } acting)
                foreach (var action in handler.Actions.Where(action => ActionRunner.GetEndTime(acting, action!) != null))
                    yield return $"{name} runs {action!.ActionType}";
        }
    }

    /// <summary>
    /// Describes actions that hold an entity which isn't held, or the other way round, such as a toy caught in a bubble that is gone.
    /// </summary>
    public static IEnumerable<string> FindUnpairedActions(Game game) =>
        from entity in game.GetEntities<ActingEntity>()
        from action in entity.ActionHandler?.Actions ?? []
        where action.Holder is { } holder && holder.Resolve(game)?.Action.Held?.Id != entity.Id
            || action.Held is { } held && held.Resolve(game)?.Action.Holder?.Id != entity.Id
        select $"{entity.GetType().Name} {entity.Id} ({entity.Info.ClassId}) runs {action.ActionType} without its counterpart";

    public static List<string> Differences(Game server, MatchClient client) =>
        Differences(server, client.Game, toy => client.Puppets[toy.Id].Pos);

    /// <param name="getPos">Returns where the client shows a toy.</param>
    public static List<string> Differences(Game server, Game client, Func<CharacterEntity, Vector3> getPos)
    {
        var differences = new List<string>();
        Compare("entities", Ids(server), Ids(client));
        Compare("scores", Scores(server), Scores(client));
        Compare("cells", Cells(server), Cells(client));
        Compare("the match itself", ToHex(server), ToHex(client));
        foreach (var serverEntity in server.EntityDict.Values)
        {
            if (client.GetEntity(serverEntity.Id) is not { } clientEntity) continue;
            var name = $"{serverEntity.GetType().Name} {serverEntity.Id} ({serverEntity.Info.ClassId})";
            Compare($"{name}, health", serverEntity.Health, clientEntity.Health);
            if (serverEntity is ActingEntity acting) Compare($"{name}, actions", Actions(acting), Actions((ActingEntity)clientEntity));
            if (serverEntity is WeaponEntity weapon)
                Compare($"{name}, durability and size", WeaponState(weapon), WeaponState((WeaponEntity)clientEntity));
            if (serverEntity is not CharacterEntity toy) continue;
            var clientToy = (CharacterEntity)clientEntity;
            Compare($"{name}, anger", toy.Anger, clientToy.Anger);
            Compare($"{name}, growth", Growth(toy), Growth(clientToy));
            Compare($"{name}, score", ScoreOf(server, toy), ScoreOf(client, toy));
            Compare($"{name}, weapons", (toy.Weapon, toy.SpareWeapon), (clientToy.Weapon, clientToy.SpareWeapon));
            Compare($"{name}, belongings", Belongings(toy), Belongings(clientToy));
            Compare($"{name}, properties", Props(toy), Props(clientToy));
            if (MathF.Abs(toy.GetEnegy() - clientToy.GetEnegy()) > 300)
                differences.Add($"{name}, energy: {toy.GetEnegy()}, {clientToy.GetEnegy()}");
            // Players may still press a key after their toy has fallen, and its position doesn't matter any more.
            if (toy.Health <= 0) continue;
            var distance = Vector3.Distance(toy.Pos, getPos(clientToy));
            if (distance > MaxDistance) differences.Add($"{name} is {distance} apart: {toy.Pos}, {getPos(clientToy)}");
        }
        return differences;

        void Compare<T>(string property, T serverValue, T clientValue)
        {
            if (!Equals(serverValue, clientValue)) differences.Add($"{property}: {serverValue}, {clientValue}");
        }
    }

    /// <summary>Stops all toys and releases their buttons. Otherwise toys that hold up a lid would never lower it.</summary>
    public static void StopAll(Server.Match match)
    {
        match.Robots.Behaviour = RobotBehaviour.Rest;
        match.Scheduler.Post(() =>
        {
            match.Movement.HaltAll();
            var toys = match.Game.GetEntities<CharacterEntity>().ToList();
            toys.ForEach(toy => match.Buttons.AttackUp(toy, toy.Rot, isCancelled: true));
        });
    }

    /// <summary>Does something random: starts a status, lifts a toy, removes a held weapon, or adds terrain, items or skills.</summary>
    public static void Disturb(Server.Match match, Random random)
    {
        CharacterEntity[] toys = [.. match.Game.GetEntities<CharacterEntity>()];
        var (toy, other) = (toys[random.Next(toys.Length)], toys[random.Next(toys.Length)]);
        if (toy.Health <= 0) return;
        int[] statuses = [21001, 21003, 21005, 21007, 21008, 21011, 21013, 21014, 21015, 21020, 21021, 21022, 21024, 21029, 21039];
        int[] items = [504, 510, 511, 512, 513, 514, 515, 516, 517, 518, 519, 557, 560, 1030, 1031, 1032, 1033];
        int[] tricks = [11001, 11201, 11301, 11401, 11601, 11701];
        int[] weapons = [.. Enumerable.Range(301, 13), 327];
        switch (random.Next(9))
        {
            case < 2: match.Statuses.Start(Pick(statuses), toy, other, dir: Vector3.UnitX); break;
            case 2 when match.Holding.GetHeldWeapon(toy) is { } weapon: match.Remove(weapon); break;
            case 4:
                var size = random.Next(3);
                var kind = (GridTerrainType)random.Next(1, 5);
                match.Terrain.Spread(toy.Pos, size, kind, other, toBareGround: random.Next(2) == 0);
                break;
            case 5: match.Add(EntityFactory.Create(match.Game, Pick(items), toy.Pos, Quaternion.Identity)!); break;
            case 6: match.Skills.Spawn(Pick(tricks), toy.Pos, toy.Rot, toy); break;
            case > 6: match.Add(EntityFactory.Create(match.Game, Pick(weapons), toy.Pos, toy.Rot)!); break;
            default:
                match.Statuses.Start(21003, other, toy);
                // The toy may be in the middle of a leap.
                var pos = match.Movement.Ground.FindNearestWalkable(toy.Pos, match.Game.NavMask);
                match.Movement.SetPos(other, pos);
                match.Broadcast(MsgType.GAME_FIX_POS, new FixPosMsg { EntityId = other.Id, Pos = pos });
                match.Holding.Throw(toy, Quaternion.Identity);
                break;
        }

        int Pick(int[] classes) => classes[random.Next(classes.Length)];
    }

    static string Ids(Game game) => string.Join(' ', game.EntityDict.Keys.Order());

    static string Actions(ActingEntity entity) => string.Join(' ',
        from action in entity.ActionHandler!.Actions
        where action is not (MoveActionEntity or SlideActionEntity or TurnActionEntity)
        let name = $"{action.ActionType}:{action.Cookie}"
        orderby name
        select name);

    static (int, int, int, int, int)? ScoreOf(Game game, CharacterEntity toy)
    {
        if (game.PlayerKillRecorder.GetGameData(toy) is not { } data) return null;
        return (data.Score, data.OnceKillCount, data.KillCount, data.HelpCount, data.DieCount);
    }

    static (int, int, int, int) Growth(CharacterEntity toy) => (toy.Exp, toy.Level, toy.AdditionLevel, toy.Money);

    static string Belongings(CharacterEntity toy) =>
        $"{string.Join(' ', toy.AccessoryList.Order())}; {FormatSorted(toy.Bag, cell => string.Join('+', cell.Entities))}";

    static string Props(CharacterEntity toy) => FormatSorted(toy.PropDict, value => $"{value}");

    /// <summary>Returns the terrain classes of all cells of the floor.</summary>
    public static string Cells(Game game) =>
        game.GridTerrain == null ? "" : FormatSorted(game.GridTerrain.GridTerrainDict, cell => $"{cell.Info.ClassId}");

    static string FormatSorted<TKey, T>(IReadOnlyDictionary<TKey, T> values, Func<T, string> show) =>
        string.Join(' ', values.OrderBy(value => value.Key).Select(value => $"{value.Key}:{show(value.Value)}"));

    static (int, int, float) WeaponState(WeaponEntity weapon) => (weapon.Quality, weapon switch
    {
        WeaponWithBulletEntity gun => gun.Bullet,
        WeaponChargeEntity dryer => dryer.CalcEnegy(),
        WeaponShieldEntity lid => lid.CalcShieldQuality(null),
        _ => 0,
    }, MathF.Round(weapon.Scale, 3));

    static string ToHex(Game game) => Convert.ToHexString(SerializeUtils.Serialize(game)!);

    static string Scores(Game game) => string.Join(' ', game.FactionScoreRecorder.FactionScoreDict.OrderBy(score => score.Key));
}
