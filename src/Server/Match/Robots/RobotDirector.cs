using Common;

namespace Server;

/// <summary>The robots of a match. They take the seats that stay empty, and steer the characters of people who are away.</summary>
sealed class RobotDirector(Match match, DataStore store)
{
    /// <summary>
    /// A friend who is so near to an enemy fights him already, which makes that enemy so many cells less worth going for.
    /// </summary>
    const float OccupiedRange = 1.6f, Detour = 2.5f;

    /// <summary>They drop in one by one during the last seconds of the countdown.</summary>
    const float ArrivalSeconds = 3;

    readonly Dictionary<CharacterEntity, RobotBrain> monsters = [];
    float nextArrival = ArrivalSeconds;
    bool? isPeopleOnly;

    public RobotBehaviour Behaviour { get; set; }

    /// <summary>Lets robots come while seats are free.</summary>
    public void FillSeats(float secondsLeft)
    {
        while (secondsLeft <= nextArrival)
        {
            var expected = match.Seats.Players.Where(player => player is { Session: null, Character: null }).ToList();
            var free = IsPeopleOnly ? 0 : match.Seats.Free;
            var robot = expected.FirstOrDefault() ?? (free > 0 ? AddRobot() : null);
            if (robot == null) return;
            match.Seats.SpawnCharacter(robot);
            nextArrival = secondsLeft <= 0 ? 0 : nextArrival * (1 - Host.Current.Random.NextSingle() * 2 / (free + expected.Count + 1));
        }
    }

    /// <summary>Gives a robot a seat.</summary>
    /// <param name="side">Below 0 for the side that has most room.</param>
    /// <param name="id">Below 1 for any that isn't here.</param>
    /// <returns>None when all of them are here.</returns>
    public MatchPlayer? AddRobot(int side = -1, int id = 0)
    {
        var here = match.Seats.Players.Select(player => player.Info.PlayerId).ToHashSet();
        var free = store.Accounts.All.Select(account => account.Player)
            .Where(player => player.IsRobot && (id < 1 || player.Id == id) && !here.Contains(player.Id)).ToArray();
        if (free.Length == 0) return null;
        free = RobotAccounts.ExceptSimilarNames(match.Seats.People.Select(person => person.Info.Name), free);
        var seat = PlayerInfoFactory.Create<GamePlayerInfo>(Host.Current.Random.GetItems(free, 1)[0]);
        seat.CharacterClassId = ChooseToy();
        var robot = match.Seats.Reserve(seat, null, side);
        robot.Brain = CreateBrain(robot);
        return robot;
    }

    public RobotBrain CreateBrain(MatchPlayer player) => new(match, player);

    /// <summary>Gives a mind to a toy that has no seat.</summary>
    public void AddMonster(CharacterEntity monster)
    {
        var seat = new GamePlayerInfo { Name = monster.Name, Rank = 5 };
        monsters.Add(monster, CreateBrain(new MatchPlayer(match, seat, session: null) { Character = monster }));
    }

    /// <summary>How far off an enemy is for a robot that chooses one. In one heap nobody could tell who hits whom.</summary>
    public float WeightedDistance(GameEntity foe, CharacterEntity toy)
    {
        var way = foe.DistanceTo(toy);
        foreach (var entity in match.Game.EntityDict.Values)
        {
            if (entity is not CharacterEntity { Health: > 0 } friend || friend == toy || friend.Faction != toy.Faction) continue;
            if (friend.DistanceTo(foe) < OccupiedRange) way += Detour;
        }
        return way;
    }

    public void Step()
    {
        foreach (var player in match.Seats.Players.ToArray())
            if (player is { Character: not null, Brain: { } mind }) Step($"robot {player.Info.Name}", mind);
        foreach (var (monster, mind) in monsters.ToArray())
            if (match.Game.HasEntity(monster.Id)) Step($"monster {monster.Name}", mind);
            else monsters.Remove(monster);
    }

    void Step(string who, RobotBrain mind) => match.RunSafely(who, Behaviour == RobotBehaviour.Rest ? mind.Rest : mind.Step);

    /// <summary>
    /// Friends who sit down against each other in a closed team want to be among themselves. It is known before the first robot fills a
    /// seat: against him the others would sit, too.
    /// </summary>
    bool IsPeopleOnly => isPeopleOnly ??=
        match.Game.IsPrivate && match.Seats.Players.Select(player => player.Info.Faction).Distinct().Count() > 1;

    /// <summary>A toy that nobody has yet, if there is one, and now and then in another dress.</summary>
    int ChooseToy()
    {
        var random = Host.Current.Random;
        var rewards = RewardManager.Instance;
        var toys = GameEntityManager.Instance.PlayerCharacterIdList;
        int[] free = [.. toys.Except(match.Seats.Players.Select(player => Undressed(player.Info.CharacterClassId)))];
        var toy = random.GetItems(free.Length > 0 ? free : [.. toys], 1)[0];
        int[] dresses = [.. rewards.GetRewardsByType(RewardType.CharacterSkin).Where(dress => Undressed(dress) == toy)];
        return random.Next(3) == 0 && dresses.Length > 0 ? random.GetItems(dresses, 1)[0] : toy;

        int Undressed(int classId) =>
            RewardInfo.Find(classId) is { RewardType: RewardType.CharacterSkin } dress ? dress.CharacterId : classId;
    }
}
