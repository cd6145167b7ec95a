/*
 * Serves tests that throw a match into confusion and then ask whether server and client still
 * agree. Disturb makes one random change at a time; Rest afterwards stops robots, movement and
 * held buttons, and Unrest lists what is still going on. Once that list is empty, Differences
 * compares the two games entity by entity and returns a readable line for each disagreement.
 * Unpaired looks at a single game for holders and held things that don't point at each other.
 * Collections are turned into sorted text first, so that order plays no part in the comparison.
 */
using System.Numerics;
using Common;
using Server;

namespace NetTests;

/// <summary>Brings disorder into a match, and compares what server and client know of it when nothing is under way any more.</summary>
static class Records
{
    /// <summary>How far from each other both may have somebody.</summary>
    const float Apart = 0.35f;

    /// <summary>Statuses that never end by themselves, and what toys have in their hands.</summary>
    public static bool IsQuiet(Server.Match match) => !Unrest(match).Any();

    /// <summary>What is still under way. Some modes leave the fallen where they are.</summary>
    public static IEnumerable<string> Unrest(Server.Match match)
    {
        foreach (var entity in match.Game.EntityDict.Values)
        {
            // A fallen toy without a time of return would keep the match restless for ever. One
            // that is still to return does count as unrest.
            if (entity is CharacterEntity { Hp: 0 } fallen && match.Rules.ReturnsAfter(fallen) == null) continue;
            var name = $"{entity.GetType().Name} {entity.Id} ({entity.Info.ClassId})";
            // Skills count by merely being there, whatever they are doing.
            if (entity is SkillEntity or CharacterEntity { Hp: 0 }) yield return $"{name} is there";
            else if (entity is ActingEntity { ActionHandler: { } handler } acting)
                foreach (var action in handler.Actions.Where(action => ActionRunner.EndTime(acting, action!) != null))
                    yield return $"{name} does {action!.ActionType}";
        }
    }

    /// <summary>Who holds something that isn't held, or is held by nobody, as a toy in a bubble that is gone.</summary>
    public static IEnumerable<string> Unpaired(Game game) =>
        from entity in game.GetEntities<ActingEntity>()
        from action in entity.ActionHandler?.Actions ?? []
        where action.Holder is { } holder && holder.Resolve(game)?.Action.Held?.Id != entity.Id
            || action.Held is { } held && held.Resolve(game)?.Action.Holder?.Id != entity.Id
        select $"{entity.GetType().Name} {entity.Id} ({entity.Info.ClassId}) does {action.ActionType} alone";

    /// <summary>
    /// Places are compared with what the puppets show, not with the position in the client's
    /// entity.
    /// </summary>
    public static List<string> Differences(Game server, MatchClient client) =>
        Differences(server, client.Game, toy => client.Puppets[toy.Id].Pos);

    /// <param name="placeOf">Where the client shows a toy.</param>
    public static List<string> Differences(Game server, Game client, Func<CharacterEntity, Vector3> placeOf)
    {
        var found = new List<string>();
        // The loop below goes through the server's entities and passes over those the client
        // lacks, so entities on one side only are reported here.
        Compare("entities", Ids(server), Ids(client));
        Compare("scores", Scores(server), Scores(client));
        Compare("cells", Cells(server), Cells(client));
        // The serialized record of the game shows differences in fields that no other comparison
        // names.
        Compare("the match itself", Bytes(server), Bytes(client));
        foreach (var own in server.EntityDict.Values)
        {
            if (client.GetEntity(own.Id) is not { } other) continue;
            var name = $"{own.GetType().Name} {own.Id} ({own.Info.ClassId})";
            Compare($"{name}, health", own.Health, other.Health);
            // The casts rely on the same number standing for the same kind of entity on both
            // sides.
            if (own is ActingEntity acting) Compare($"{name}, actions", Actions(acting), Actions((ActingEntity)other));
            if (own is WeaponEntity weapon) Compare($"{name}, what is left of it and its size", Left(weapon), Left((WeaponEntity)other));
            if (own is not CharacterEntity toy) continue;
            var seen = (CharacterEntity)other;
            Compare($"{name}, anger", toy.Anger, seen.Anger);
            Compare($"{name}, growth", Growth(toy), Growth(seen));
            // Both recorders are asked with the server's toy, so the same key is looked up twice.
            Compare($"{name}, score", ScoreOf(server, toy), ScoreOf(client, toy));
            Compare($"{name}, weapons", (toy.Weapon, toy.SpareWeapon), (seen.Weapon, seen.SpareWeapon));
            Compare($"{name}, belongings", Belongings(toy), Belongings(seen));
            Compare($"{name}, properties", Props(toy), Props(seen));
            // Energy has some play: 5000 against 5300 passes, 5000 against 5301 is reported.
            if (MathF.Abs(toy.GetEnegy() - seen.GetEnegy()) > 300) found.Add($"{name}, energy: {toy.GetEnegy()}, {seen.GetEnegy()}");
            // A player may press a key yet when he has fallen. Nobody minds where he lies.
            if (toy.Health <= 0) continue;
            var apart = Vector3.Distance(toy.Pos, placeOf(seen));
            if (apart > Apart) found.Add($"{name} stands {apart} apart: {toy.Pos}, {placeOf(seen)}");
        }
        return found;

        void Compare<T>(string what, T here, T there)
        {
            // Equals compares strings, numbers and tuples by value, but arrays and lists by
            // reference. That is why the helpers below return text or tuples.
            if (!Equals(here, there)) found.Add($"{what}: {here}, {there}");
        }
    }

    /// <summary>Lets everybody stand, and let go of the buttons: whoever holds up a lid would never let it down.</summary>
    public static void Rest(Server.Match match)
    {
        // Set before the job is posted, so that robots don't begin anything new after the halt.
        match.Robots.Behaviour = RobotBehaviour.Rest;
        match.Scheduler.Post(() =>
        {
            match.Movement.HaltAll();
            var toys = match.Game.GetEntities<CharacterEntity>().ToList();
            // Canceled, so that letting go of the button isn't taken for an attack.
            toys.ForEach(toy => match.Buttons.AttackUp(toy, toy.Rot, isCanceled: true));
        });
    }

    /// <summary>Random statuses fall on random toys, toys are lifted, and weapons vanish out of hands.</summary>
    public static void Disturb(Server.Match match, Random random)
    {
        // There has to be at least one toy in the match, as the next line picks from this array.
        CharacterEntity[] toys = [.. match.Game.GetEntities<CharacterEntity>()];
        // Both may be the same toy, and only the first has to be alive.
        var (toy, other) = (toys[random.Next(toys.Length)], toys[random.Next(toys.Length)]);
        if (toy.Health <= 0) return;
        int[] statuses = [21001, 21003, 21005, 21007, 21008, 21011, 21013, 21014, 21015, 21020, 21021, 21022, 21024, 21029, 21039];
        int[] things = [504, 510, 511, 512, 513, 514, 515, 516, 517, 518, 519, 557, 560, 1030, 1031, 1032, 1033];
        int[] tricks = [11001, 11201, 11301, 11401, 11601, 11701];
        int[] weapons = [.. Enumerable.Range(301, 13), 327];
        // Of nine equally likely numbers, 0 and 1 start a status, 4 changes the floor, 5 adds a
        // thing, 6 a trick, and 7 and 8 a weapon. 2 takes the held weapon away; with empty hands
        // it goes to the default branch, as 3 does.
        switch (random.Next(9))
        {
            case < 2: match.Statuses.Start(Any(statuses), toy, other, dir: Vector3.UnitX); break;
            case 2 when match.Holding.HeldWeapon(toy) is { } weapon: match.Remove(weapon); break;
            case 4:
                var size = random.Next(3);
                // The upper bound is excluded, so the kinds are 1 to 4.
                var kind = (GridTerrainType)random.Next(1, 5);
                match.Terrain.Spread(toy.Pos, size, kind, other, toBareGround: random.Next(2) == 0);
                break;
            case 5: match.Add(EntityFactory.Create(match.Game, Any(things), toy.Pos, Quaternion.Identity)!); break;
            case 6: match.Skills.Spawn(Any(tricks), toy.Pos, toy.Rot, toy); break;
            case > 6: match.Add(EntityFactory.Create(match.Game, Any(weapons), toy.Pos, toy.Rot)!); break;
            default:
                match.Statuses.Start(21003, other, toy);
                // He may be in the middle of a leap.
                var place = match.Movement.Ground.FindNearestWalkable(toy.Pos, match.Game.NavMask);
                match.Movement.SetPos(other, place);
                // The server has moved him without any action, so the clients have to be told the
                // new place.
                match.Broadcast(MsgType.GAME_FIX_POS, new FixPosMsg { EntityId = other.Id, Pos = place });
                match.Holding.Throw(toy, Quaternion.Identity);
                break;
        }

        int Any(int[] classes) => classes[random.Next(classes.Length)];
    }

    static string Ids(Game game) => string.Join(' ', game.EntityDict.Keys.Order());

    /// <summary>
    /// Moves, slides and turns are left out, since the distance between the places is judged
    /// separately. The rest is sorted by type and cookie, so the order in which actions began
    /// doesn't matter.
    /// </summary>
    static string Actions(ActingEntity entity) => string.Join(' ',
        from action in entity.ActionHandler!.Actions
        where action is not (MoveActionEntity or SlideActionEntity or TurnActionEntity)
        let name = $"{action.ActionType}:{action.Cookie}"
        orderby name
        select name);

    /// <summary>
    /// Without data for the toy the result is null; two nulls agree, but null against a row of
    /// zeros is a difference.
    /// </summary>
    static (int, int, int, int, int)? ScoreOf(Game game, CharacterEntity toy)
    {
        if (game.PlayerKillRecorder.GetGameData(toy) is not { } data) return null;
        return (data.Score, data.OnceKillCount, data.KillCount, data.HelpCount, data.DieCount);
    }

    static (int, int, int, int) Growth(CharacterEntity toy) => (toy.Exp, toy.Level, toy.AdditionLevel, toy.Money);

    /// <summary>
    /// Accessories are sorted, and so are the cells of the bag; within a cell the order of the
    /// things counts.
    /// </summary>
    static string Belongings(CharacterEntity toy) =>
        $"{string.Join(' ', toy.AccessoryList.Order())}; {InOrder(toy.Bag, cell => string.Join('+', cell.Entities))}";

    static string Props(CharacterEntity toy) => InOrder(toy.PropDict, value => $"{value}");

    /// <summary>The classes of the cells of a match's floor.</summary>
    public static string Cells(Game game) =>
        game.GridTerrain == null ? "" : InOrder(game.GridTerrain.GridTerrainDict, cell => $"{cell.Info.ClassId}");

    /// <summary>
    /// Sorting by key makes dictionaries equal that were filled in a different order: 2:b added
    /// before 1:a still reads "1:a 2:b".
    /// </summary>
    static string InOrder<TKey, T>(IReadOnlyDictionary<TKey, T> values, Func<T, string> show) =>
        string.Join(' ', values.OrderBy(value => value.Key).Select(value => $"{value.Key}:{show(value.Value)}"));

    /// <summary>
    /// The second number depends on the kind of weapon: bullets, charge or what is left of the
    /// shield, and 0 for all others. The size is rounded to three digits, so 1.21 and 1.2100001
    /// count as the same.
    /// </summary>
    static (int, int, float) Left(WeaponEntity weapon) => (weapon.Quality, weapon switch
    {
        WeaponWithBulletEntity gun => gun.Bullet,
        WeaponChargeEntity dryer => dryer.CalcEnegy(),
        WeaponShieldEntity lid => lid.CalcShieldQuality(null),
        _ => 0,
    }, MathF.Round(weapon.Scale, 3));

    /// <summary>
    /// Text and not the array itself, because two arrays with the same bytes wouldn't be equal.
    /// </summary>
    static string Bytes(Game game) => Convert.ToHexString(SerializeUtils.Serialize(game)!);

    static string Scores(Game game) => string.Join(' ', game.FactionScoreRecorder.FactionScoreDict.OrderBy(score => score.Key));
}
