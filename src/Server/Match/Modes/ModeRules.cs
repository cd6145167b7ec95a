using System.Numerics;
using Common;

namespace Server;

/// <summary>Base class for the rules of a game mode: how a match starts, who wins and what the rewards are.</summary>
/// <remarks>
/// Rules for implementations:
/// 1. A mode keeps the score, decides when the match is over and chooses the goals of robots. It never changes health, positions or actions
///    itself, but asks <see cref="DamageSystem"/>, <see cref="KnockoutSystem"/>, <see cref="Movement"/> and <see cref="MatchActions"/>.
/// 2. Put everything that happens later into the <see cref="Scheduler"/>. For a status that lasts as long as some condition holds, use
///    <see cref="StatusSystem.SetActive"/>.
/// 3. Clients decide nothing. Each number is sent in a message and is also part of the match state, so that players who rejoin receive it.
/// 4. End the match with <see cref="Match.Complete"/>, or for a single player with <see cref="Match.Finish"/>. A second call does nothing.
/// </remarks>
abstract class ModeRules(Match match)
{
    /// <summary>How long a match continues after a tie, in seconds. The next change of the score decides it.</summary>
    protected const float OvertimeSeconds = 60;

    static readonly Dictionary<GameType, Func<Match, ModeRules>> factories = new()
    {
        [GameType.TeamNormal] = match => new BrawlRules(match),
        [GameType.Guide] = match => new GuideRules(match),
        [GameType.FreeFight] = match => new GardenRules(match),
        [GameType.MonsterDefence] = match => new TidyRules(match),
        [GameType.TeamArena] = match => new ArenaRules(match),
        [GameType.TeamC4] = match => new BombRules(match),
        [GameType.TeamMine] = match => new CookieRules(match),
        [GameType.TeamStar] = match => new StarRules(match),
        [GameType.Vudur] = match => new RugRules(match),
        [GameType.TrainingNovice] = match => new PracticeRules(match),
    };

    protected Match Match => match;
    protected Game Game => match.Game;
    protected IEnumerable<CharacterEntity> Toys => Game.GetEntities<CharacterEntity>();
    protected IEnumerable<CharacterEntity> GetToys(int side) => Toys.Where(toy => toy.Faction == side);

    protected int SideCount => Game.Info.FactionPlayerCount.Count;

    /// <summary>Number of sides that take part. In a private match, this may be fewer than the mode allows.</summary>
    public int PresentSideCount => match.Seats.Players.Select(player => player.Info.Faction).Distinct().Count();

    protected int GetScore(int side) => Game.FactionScoreRecorder.GetFactionScore(side);

    public static bool IsSupported(GameType type) => factories.ContainsKey(type);

    public static ModeRules Create(Match match) => factories[match.Game.Info.GameType](match);

    // ---- start

    /// <summary>Whether players gather during a countdown. Otherwise the match starts as soon as somebody joins.</summary>
    public virtual bool HasCountdown => true;

    /// <summary>Whether a player can continue after losing the connection or restarting the client.</summary>
    public virtual bool CanReturn => true;

    /// <summary>Adapts the information about a player to this mode, for example their toy.</summary>
    public virtual void Prepare(GamePlayerInfo info) { }

    /// <summary>Called when a player's toy has been added to the match, possibly long after the others.</summary>
    public virtual void OnToyAdded(CharacterEntity toy) { }

    /// <summary>Called when a player's toy has been removed, which only happens before the start.</summary>
    public virtual void OnToyRemoved(CharacterEntity toy) { }

    /// <summary>
    /// Called when somebody has joined, or rejoined, and received the state of the match. Send anything here that the state lacks.
    /// </summary>
    public virtual void OnPlayerEntered(MatchPlayer player) { }

    /// <summary>Called right after the start has been broadcast.</summary>
    public virtual void Begin() { }

    /// <summary>Returns the side whose spawn points a toy uses.</summary>
    public virtual int GetSpawnSide(CharacterEntity toy) => toy.Faction;

    // ---- during the match

    /// <summary>Called at the end of every step, from the start of the match until its end.</summary>
    public virtual void Step() { }

    /// <summary>Whether hits currently have no effect. Robots don't look for enemies meanwhile.</summary>
    public virtual bool IsPeace => false;

    /// <summary>Whether a toy is currently out of reach for everybody and can't pick anything up.</summary>
    public virtual bool IsOutOfReach(CharacterEntity toy) => false;

    /// <summary>Whether a side can damage an entity that isn't a toy.</summary>
    public virtual bool CanDamage(int side, GameEntity entity) => true;

    /// <summary>Returns the suffix of the weight column by which a store chooses its goods.</summary>
    public virtual string GetGoodsWeightSuffix(AutoStoreInTypeEntity store) => store.AutoStoreInTypeInfo.WeightPostfix;

    /// <summary>Whether a toy may pick up an entity that it runs over.</summary>
    public virtual bool CanPickUp(CharacterEntity toy, GameEntity entity) => true;

    /// <summary>Called when a toy has used an item from the floor or from its bag. The item may have more uses left.</summary>
    public virtual void OnItemUsed(CharacterEntity toy, ItemEntity item) { }

    /// <summary>Whether a device could currently do something for a toy.</summary>
    public virtual bool IsDeviceUseful(OperateSkillEntity device, CharacterEntity toy) => false;

    /// <summary>Called when a toy has finished working at a device.</summary>
    public virtual void OnDeviceUsed(CharacterEntity toy, OperateSkillEntity device) { }

    /// <summary>Returns where a dropped entity lands. By default, this is the given position near the source of the drop.</summary>
    public virtual Vector3 GetDropPosition(GameEntity entity, Vector3 pos) => pos;

    /// <summary>Called when a toy has been knocked out, after it has dropped its bag and the usual loot.</summary>
    /// <param name="killer">Null if nobody has hit the toy for a while.</param>
    public virtual void OnKnockedOut(CharacterEntity victim, CharacterEntity? killer) { }

    /// <summary>Returns the seconds until a toy respawns automatically, or null if it doesn't.</summary>
    public virtual float? GetRespawnSeconds(CharacterEntity toy) => Game.Info.ReliveDelay;

    public virtual void OnRespawned(CharacterEntity toy) { }

    // ---- robots

    /// <summary>Returns the goal that the mode gives a robot, or null. It has priority over the robot's other goals.</summary>
    public virtual RobotGoal? GetRobotGoal(CharacterEntity toy) => null;

    /// <summary>Returns the nearest wanted entity that the toy could pick up, or null.</summary>
    protected GameEntity? FindNearest(CharacterEntity toy, float maxDistance, Func<GameEntity, bool> isWanted) => Game.EntityDict.Values
        .Where(entity => isWanted(entity) && entity.DistanceTo(toy) < maxDistance && match.Items.IsAvailableFor(toy, (ActingEntity)entity))
        .NearestTo(toy);

    /// <summary>Returns the nearest weapon that a toy could pick up, or null if it already holds one.</summary>
    public WeaponEntity? FindWeapon(CharacterEntity toy, float maxDistance)
    {
        if (toy.Weapon > 0 || !toy.CharacterInfo.CanPickWeapon) return null;
        return Game.GetEntities<WeaponEntity>().Where(weapon => weapon.DistanceTo(toy) < maxDistance)
            .Where(weapon => HoldingSystem.IsAvailable(weapon) && CanPickUp(toy, weapon) && !IsAvoided(weapon.Pos))
            .NearestTo(toy);
    }

    /// <summary>Whether robots avoid a position, whatever they could find there.</summary>
    public virtual bool IsAvoided(Vector3 pos) => false;

    /// <summary>Distance within which robots look for enemies.</summary>
    public virtual float SightRange => 20;

    /// <summary>Returns the targets that a robot attacks when it is close enough.</summary>
    public virtual IEnumerable<GameEntity> FindEnemies(CharacterEntity toy) => Toys.Where(other => IsEnemy(toy, other));

    bool IsEnemy(CharacterEntity toy, CharacterEntity other)
    {
        if (other.Faction == toy.Faction || !match.Damage.CanBeHit(other) || !other.IsSeenBy(toy.Faction)) return false;
        return !other.IsRunning(MyActionType.Catched) && other.DistanceTo(toy) < SightRange;
    }

    /// <summary>Whether a robot must stand still, usually because it is busy there.</summary>
    public virtual bool MustStandStill(CharacterEntity toy) => false;

    // ---- results and rewards

    /// <summary>Returns how much a toy has done for its side. The best toy of each side gets a higher reward.</summary>
    public virtual float GetContribution(CharacterEntity toy) =>
        Game.PlayerKillRecorder.GetGameData(toy) is { } data ? data.KillCount + data.HelpCount * 0.4f - data.DieCount * 0.1f : 0;

    public virtual AwardFormulas Formulas => AwardFormulas.Team;

    /// <summary>
    /// Returns how close a player who hasn't won came to winning, from 0 to 1. Their coins and medals are between those of a loser and a
    /// winner accordingly. With more than two sides, this depends on the player's place.
    /// </summary>
    public virtual float GetPartialSuccess(MatchResult result) =>
        PresentSideCount is > 2 and var sides ? Math.Max(0, sides - 1 - result.Place) / (sides - 1f) : 0;

    /// <summary>Returns the rewards of a mode with fixed rewards, or null if they depend on the result.</summary>
    public virtual Dictionary<PlayerItemType, int>? GetFixedRewards(Player player) => null;

    public virtual bool HasRewards => true;

    /// <summary>Returns the ids of the toys that get a higher reward: the best of each side, if it has done anything.</summary>
    public virtual List<int> FindBestToys() =>
        [.. from toy in Toys
            where GetContribution(toy) > 0 && match.Seats.FindPlayer(toy) != null
            group toy by toy.Faction into side
            select side.MaxBy(GetContribution)!.Id];

    /// <summary>
    /// Returns a player's place, starting at 0: the number of toys that have done more. Players who have done equally much share a place.
    /// </summary>
    public virtual int GetPlacement(MatchPlayer player) =>
        player.Character is { } character
            ? Toys.Count(toy => match.Seats.FindPlayer(toy) != null && GetContribution(toy) > GetContribution(character))
            : 0;

    /// <summary>Deducts the penalty for leaving early from a player and returns it.</summary>
    public Dictionary<PlayerItemType, int> ApplyLeavePenalty(MatchPlayer player)
    {
        if (player.HasResult || player.Session is not { } session || !Game.Info.HasLeavePenalty(session.Player)) return [];
        var stars = Formulas.Score(session.Player.Rank, end: false, win: false);
        var penalty = new Dictionary<PlayerItemType, int> { [PlayerItemType.Score] = stars };
        session.EditPlayer().Award(penalty);
        return penalty;
    }

    // ---- called by the modes and by game masters

    /// <summary>Sets a side's score and broadcasts it. The score must fit into the one byte that the match state has for it.</summary>
    public void SetScore(int side, int score)
    {
        Game.FactionScoreRecorder.UpdateFactionScore(side, score);
        match.Broadcast(MsgType.GAME_FACTION_SCORE_UPDATE, new FactionScoreUpdateMsg { Faction = side, Score = score });
    }

    /// <summary>Adds to the score that the scoreboard shows for a toy.</summary>
    public void AddScore(CharacterEntity toy, int score)
    {
        if (Game.PlayerKillRecorder.GetGameData(toy) is not { } data) return;
        data.Score += score;
        match.Broadcast(MsgType.GAME_DATA_UPDATE, new GameDataUpdateMsg { CharacterGameDataList = [data] });
    }

    /// <summary>Gives a toy marbles, the money of a match, or takes some away if negative, and broadcasts the change.</summary>
    protected void AddMoney(CharacterEntity toy, int money)
    {
        money = Math.Max(money, -toy.Money);
        toy.Money += money;
        match.Broadcast(MsgType.GAME_ADD_MONEY, new AddMoneyMsg { EntityId = toy.Id, Money = money });
    }

    /// <summary>Lets the side with the higher score win when the time is up.</summary>
    protected void CheckTimeLimit()
    {
        var limit = Game.Info.TimeLimit;
        var elapsed = match.Scheduler.SecondsSince(Game.StartTime);
        if (limit <= 0 || elapsed < limit) return;

        if (FindLeadingSide() is { } side) match.Complete(side);
        else if (elapsed > limit + OvertimeSeconds) match.Complete(FindSideWithMostPeople());
    }

    /// <summary>Returns the side with the highest score, or null if there is a tie.</summary>
    protected int? FindLeadingSide()
    {
        var sides = Game.Info.Factions.OrderByDescending(GetScore).ToList();
        return sides.Count > 1 && GetScore(sides[0]) == GetScore(sides[1]) ? null : sides[0];
    }

    /// <summary>Returns the side with the most human players, or the first of them. It wins if nothing else decides.</summary>
    protected int FindSideWithMostPeople() => Game.Info.Factions.MaxBy(CountPeople);

    protected int CountPeople(int side) => match.Seats.People.Count(player => player.Info.Faction == side);
}

/// <summary>Something that a robot wants to reach.</summary>
/// <param name="Target">An entity, or null if the goal is just a position.</param>
/// <param name="ArrivalDistance">
/// Distance at which the robot has reached the goal. If the target is an enemy toy, it depends on the robot's weapon instead.
/// </param>
/// <param name="IsUrgent">Whether the robot neither pauses nor fights on its way.</param>
readonly record struct RobotGoal(Vector3 Pos, GameEntity? Target = null, float ArrivalDistance = 0.3f, bool IsUrgent = false)
{
    public RobotGoal(GameEntity goal, float arrivalDistance = 0.3f, bool isUrgent = false)
        : this(goal.Pos, goal, arrivalDistance, isUrgent) { }
}
