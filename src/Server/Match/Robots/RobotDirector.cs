using Common;

namespace Server;

/// <summary>
/// The robots of a match. They fill the seats that stay empty, and control monsters and the characters of players who are away.
/// </summary>
sealed class RobotDirector(Match match, DataStore store)
{
    /// <summary>For each toy that is this close to an enemy, the enemy counts as being so much farther away.</summary>
    const float CrowdRange = 2.5f, CrowdPenaltyDistance = 3;

    /// <summary>If this many robots attack the same toy, others only join them if there is no other enemy.</summary>
    const int MaxAttackers = 3;

    const float SurroundedPenaltyDistance = 100;

    /// <summary>
    /// A robot only turns to another enemy who is this much closer. Otherwise it would run to and fro between two of them.
    /// </summary>
    const float OpponentBonusDistance = 4;

    /// <summary>Robots arrive one by one during the last seconds of the countdown.</summary>
    const float ArrivalSeconds = 3;

    readonly Dictionary<CharacterEntity, RobotBrain> monsters = [];
    float nextArrival = ArrivalSeconds;
    bool isPeopleOnly = true;

    public RobotBehaviour Behaviour { get; set; }

    /// <summary>All toys and monsters that weren't knocked out when the current step began.</summary>
    public List<CharacterEntity> StandingToys { get; } = [];

    /// <summary>Adds robots while there are free seats.</summary>
    public void FillSeats(float secondsLeft)
    {
        while (secondsLeft <= nextArrival)
        {
            var reserved = match.Seats.Players.Where(player => player is { Session: null, Character: null }).ToList();
            var freeSeats = IsPeopleOnly ? 0 : match.Seats.FreeCount;
            var robot = reserved.FirstOrDefault() ?? (freeSeats > 0 ? AddRobot() : null);
            if (robot == null) return;
            match.Seats.SpawnCharacter(robot);
            nextArrival = secondsLeft <= 0
                ? 0
                : nextArrival * (1 - Host.Current.Random.NextSingle() * 2 / (freeSeats + reserved.Count + 1));
        }
    }

    /// <summary>Gives a seat to a robot.</summary>
    /// <param name="side">Negative for the side that needs players most.</param>
    /// <param name="id">The ID of the robot; 0 for any robot that isn't in the match yet.</param>
    /// <returns>Null if there is no such robot.</returns>
    public MatchPlayer? AddRobot(int side = -1, int id = 0)
    {
        var presentIds = match.Seats.Players.Select(player => player.Info.PlayerId).ToHashSet();
        var candidates = store.Accounts.All.Select(account => account.Player)
            .Where(player => player.IsRobot && (id < 1 || player.Id == id) && !presentIds.Contains(player.Id)).ToArray();
        if (candidates.Length == 0) return null;
        candidates = RobotAccounts.ExceptSimilarNames(match.Seats.People.Select(person => person.Info.Name), candidates);
        // Prefer toys that nobody has yet.
        var toys = match.Seats.Players.Select(player => RewardInfo.Find(player.Info.CharacterClassId)?.CharacterId).ToHashSet();
        var distinct = candidates.Where(player => !toys.Contains(player.CharacterClassId)).ToArray();
        var chosen = Host.Current.Random.GetItems(distinct.Length > 0 ? distinct : candidates, 1)[0];
        var info = PlayerInfoFactory.Create<GamePlayerInfo>(chosen);
        info.CharacterClassId = RobotAccounts.GetLook(chosen);
        var robot = match.Seats.Reserve(info, null, side);
        robot.Brain = CreateBrain(robot);
        return robot;
    }

    public RobotBrain CreateBrain(MatchPlayer player) => new(match, player);

    /// <summary>Adds a robot brain to a monster, which has no seat.</summary>
    public void AddMonster(CharacterEntity monster)
    {
        var info = new GamePlayerInfo { Name = monster.Name, Rank = 5 };
        monsters.Add(monster, CreateBrain(new MatchPlayer(match, info, session: null) { Character = monster }));
    }

    /// <summary>
    /// Returns the distance by which a robot chooses between enemies. Those in a crowd count as farther away. Otherwise, all toys would meet
    /// in one place, and players couldn't tell who is hitting whom.
    /// </summary>
    public float GetWeightedDistance(GameEntity enemy, CharacterEntity toy)
    {
        var crowd = StandingToys.Count(other => other != toy && other != enemy && other.DistanceTo(enemy) < CrowdRange);
        var brain = monsters.GetValueOrDefault(toy) ?? match.Seats.FindPlayer(toy)?.Brain;
        return enemy.DistanceTo(toy) + crowd * CrowdPenaltyDistance + (IsSurrounded(enemy, toy) ? SurroundedPenaltyDistance : 0)
            - (enemy == brain?.Opponent ? OpponentBonusDistance : 0);
    }

    /// <summary>Whether so many other robots attack an enemy that a robot should look for another one.</summary>
    bool IsSurrounded(GameEntity enemy, CharacterEntity toy)
    {
        var attackers = match.Seats.Players.Count(player => player.Character != toy && player.Brain?.IsAttacking(enemy) == true)
            + monsters.Count(monster => monster.Key != toy && monster.Value.IsAttacking(enemy));
        return attackers >= MaxAttackers;
    }

    public void Step()
    {
        StandingToys.Clear();
        StandingToys.AddRange(match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Health > 0));
        foreach (var player in match.Seats.Players.ToArray())
            if (player is { Character: not null, Brain: { } brain }) Step($"robot {player.Info.Name}", brain);
        foreach (var (monster, brain) in monsters.ToArray())
            if (match.Game.HasEntity(monster.Id)) Step($"monster {monster.Name}", brain);
            else monsters.Remove(monster);
    }

    void Step(string name, RobotBrain brain) => match.RunSafely(name, Behaviour == RobotBehaviour.Rest ? brain.Rest : brain.Step);

    /// <summary>
    /// Whether the empty seats stay empty, because the members of a private team have taken seats on both sides and want to be alone. This
    /// ends when everybody on one side leaves before the start. Robots then fill the seats on both sides, so the result is stored and can't
    /// become true again.
    /// </summary>
    bool IsPeopleOnly => isPeopleOnly = isPeopleOnly
        && match.Game.IsPrivate && match.Seats.Players.Select(player => player.Info.Faction).Distinct().Count() > 1;
}
