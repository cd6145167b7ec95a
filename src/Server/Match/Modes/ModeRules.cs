using System.Numerics;
using Common;

namespace Server;

/// <summary>What a kind of mode has of its own: how it begins, who wins and what it is worth.</summary>
/// <remarks>
/// For whoever writes one:
/// 1. A mode counts, decides when it is over and says what robots want. It never changes health, places or actions by itself: it asks
///    <see cref="DamageSystem"/>, <see cref="KnockoutSystem"/>, <see cref="Movement"/> and <see cref="MatchActions"/>.
/// 2. What has to happen later goes into the <see cref="Scheduler"/>. What comes over a toy as long as something is so:
///    <see cref="StatusSystem.SetActive"/>.
/// 3. Clients decide nothing: each number has a message, and the record of the match has all numbers, so that whoever comes back
///    finds them.
/// 4. End it with <see cref="Match.Complete"/>, or for one player with <see cref="Match.Finish"/>. A second call does nothing.
/// </remarks>
abstract class ModeRules(Match match)
{
    /// <summary>On a tie the next change decides. If none comes in so many seconds, the side with more people has won.</summary>
    const float OvertimeSeconds = 60;

    static readonly Dictionary<GameType, Func<Match, ModeRules>> kinds = new()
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
    protected IEnumerable<CharacterEntity> ToysOf(int side) => Toys.Where(toy => toy.Faction == side);

    /// <summary>How many sides there are.</summary>
    protected int SideCount => Game.Info.FactionPlayerCount.Count;

    protected int ScoreOf(int side) => Game.FactionScoreRecorder.GetFactionScore(side);

    public static bool IsSupported(GameType type) => kinds.ContainsKey(type);

    public static ModeRules For(Match match) => kinds[match.Game.Info.GameType](match);

    // ---- how it begins

    /// <summary>Whether players gather before it begins. Otherwise it runs as soon as somebody comes.</summary>
    public virtual bool Gathers => true;

    /// <summary>Whether somebody who comes back on a new link, or with his client started anew, can go on where he was.</summary>
    public virtual bool CanReturn => true;

    /// <summary>Changes who somebody is in this mode.</summary>
    public virtual void Prepare(GamePlayerInfo seat) { }

    /// <summary>Somebody's toy has come into the record, perhaps long after the others.</summary>
    public virtual void Joined(CharacterEntity toy) { }

    /// <summary>Somebody's toy has gone, which happens only before the begin.</summary>
    public virtual void Left(CharacterEntity toy) { }

    /// <summary>Somebody has come in, perhaps again, and has the whole record. What it doesn't say he is told now.</summary>
    public virtual void Entered(MatchPlayer player) { }

    /// <summary>Called right after everybody was told that it begins.</summary>
    public virtual void Begin() { }

    /// <summary>The side at whose start places a toy appears.</summary>
    public virtual int StartSide(CharacterEntity toy) => toy.Faction;

    // ---- while it is played

    /// <summary>Called last in every step, never after the end.</summary>
    public virtual void Step() { }

    /// <summary>Hits do nothing, and robots don't look for any.</summary>
    public virtual bool IsPeace => false;

    /// <summary>Whether a toy is out of everybody's reach, and takes nothing.</summary>
    public virtual bool IsAway(CharacterEntity toy) => false;

    /// <summary>Whether a side can hurt a thing that is no toy.</summary>
    public virtual bool MayHurt(int side, GameEntity thing) => true;

    /// <summary>The column of weights by which a store chooses its goods.</summary>
    public virtual string GoodsFor(AutoStoreInTypeEntity store) => store.AutoStoreInTypeInfo.WeightPostfix;

    /// <summary>Whether a toy gets a thing that it runs over.</summary>
    public virtual bool MayTake(CharacterEntity toy, GameEntity thing) => true;

    /// <summary>A toy has used up an item that it ran over.</summary>
    public virtual void Took(CharacterEntity toy, ItemEntity item) { }

    /// <summary>Whether a device could do something for a toy now.</summary>
    public virtual bool IsOfUse(OperateSkillEntity device, CharacterEntity toy) => false;

    /// <summary>A toy has worked at a device until it was done.</summary>
    public virtual void Operated(CharacterEntity toy, OperateSkillEntity device) { }

    /// <summary>Where something comes to lie that a toy has lost, which would fall to a place near it.</summary>
    public virtual Vector3 FallsTo(GameEntity thing, Vector3 place) => place;

    /// <summary>A toy has no health left. Called when it has dropped what all toys drop.</summary>
    /// <param name="killer">None when nobody has hit it for a while.</param>
    public virtual void KnockedOut(CharacterEntity victim, CharacterEntity? killer) { }

    /// <summary>Seconds until a toy comes back by itself; none if it doesn't.</summary>
    public virtual float? ReturnsAfter(CharacterEntity toy) => Game.Info.ReliveDelay;

    public virtual void CameBack(CharacterEntity toy) { }

    // ---- robots

    /// <summary>What a robot wants before all that robots want; none for nothing.</summary>
    public virtual RobotGoal? GetRobotGoal(CharacterEntity toy) => null;

    /// <summary>The nearest of some things that a toy would get if it ran there.</summary>
    protected GameEntity? NearestFor(CharacterEntity toy, float within, Func<GameEntity, bool> isWanted) => Game.EntityDict.Values
        .Where(thing => isWanted(thing) && thing.DistanceTo(toy) < within && match.Items.IsAvailableFor(toy, (ActingEntity)thing))
        .NearestTo(toy);

    /// <summary>The nearest weapon that a toy with empty hands could take.</summary>
    public WeaponEntity? WeaponFor(CharacterEntity toy, float within)
    {
        if (toy.Weapon > 0 || !toy.CharacterInfo.CanPickWeapon) return null;
        return Game.GetEntities<WeaponEntity>().Where(weapon => weapon.DistanceTo(toy) < within)
            .Where(weapon => HoldingSystem.IsAvailable(weapon) && MayTake(toy, weapon) && !Shuns(weapon.Pos))
            .NearestTo(toy);
    }

    /// <summary>Whether robots keep away from a place, whatever they would find there.</summary>
    public virtual bool Shuns(Vector3 place) => false;

    /// <summary>How far off robots look for enemies.</summary>
    public virtual float SightRange => 20;

    /// <summary>Whom a robot attacks when he comes near enough.</summary>
    public virtual IEnumerable<GameEntity> Foes(CharacterEntity toy) => Toys.Where(other => IsFoe(toy, other));

    bool IsFoe(CharacterEntity toy, CharacterEntity other)
    {
        if (other.Faction == toy.Faction || !match.Damage.CanBeHit(other) || !other.IsSeenBy(toy.Faction)) return false;
        return !other.IsRunning(MyActionType.Catched) && other.DistanceTo(toy) < SightRange;
    }

    /// <summary>Whether a robot stands still now, because it does something there.</summary>
    public virtual bool Stays(CharacterEntity toy) => false;

    // ---- how it ends

    /// <summary>What a toy has done for its side. The best of each side get more.</summary>
    public virtual float Worth(CharacterEntity toy) =>
        Game.PlayerKillRecorder.GetGameData(toy) is { } data ? data.KillCount + data.HelpCount * 0.4f - data.DieCount * 0.1f : 0;

    /// <summary>By which the end is paid.</summary>
    public virtual AwardFormulas Formulas => AwardFormulas.Team;

    /// <summary>What the end brings a player, where that is always the same; none for what his match is worth.</summary>
    public virtual Dictionary<PlayerItemType, int>? Prizes(Player player) => null;

    /// <summary>Whether finishing it brings anything.</summary>
    public virtual bool IsPaid => true;

    /// <summary>The numbers of those toys that get more: the best of each side that has done anything.</summary>
    public virtual List<int> Best() =>
        [.. from toy in Toys
            where Worth(toy) > 0 && match.Seats.FindPlayer(toy) != null
            group toy by toy.Faction into side
            select side.MaxBy(Worth)!.Id];

    /// <summary>Somebody's place among all, from 0 on: how many toys have done more than his own. Equal ones share a place.</summary>
    public virtual int PlaceOf(MatchPlayer player) =>
        player.Character is { } mine ? Toys.Count(toy => match.Seats.FindPlayer(toy) != null && Worth(toy) > Worth(mine)) : 0;

    /// <summary>What leaving before the end costs, taken from the player.</summary>
    public Dictionary<PlayerItemType, int> Punish(MatchPlayer player)
    {
        if (player.HasResult || player.Session is not { } session || !Game.Info.HasLeavePenalty(session.Player)) return [];
        var stars = Formulas.Score(session.Player.Rank, end: false, win: false);
        var punishment = new Dictionary<PlayerItemType, int> { [PlayerItemType.Score] = stars };
        session.EditPlayer().Award(punishment);
        return punishment;
    }

    // ---- for the rules to call, and for game masters

    /// <summary>Sets a side's score and tells everybody. It travels as a byte.</summary>
    public void SetScore(int side, int score)
    {
        Game.FactionScoreRecorder.UpdateFactionScore(side, score);
        match.Broadcast(MsgType.GAME_FACTION_SCORE_UPDATE, new FactionScoreUpdateMsg { Faction = side, Score = score });
    }

    /// <summary>Adds to what a toy has won for its side, as the table of all players shows it.</summary>
    public void AddScore(CharacterEntity toy, int score)
    {
        if (Game.PlayerKillRecorder.GetGameData(toy) is not { } data) return;
        data.Score += score;
        match.Broadcast(MsgType.GAME_DATA_UPDATE, new GameDataUpdateMsg { CharacterGameDataList = [data] });
    }

    /// <summary>Gives a toy coins of the match, or takes them below 0, and tells everybody.</summary>
    protected void AddMoney(CharacterEntity toy, int money)
    {
        money = Math.Max(money, -toy.Money);
        toy.Money += money;
        match.Broadcast(MsgType.GAME_ADD_MONEY, new AddMoneyMsg { EntityId = toy.Id, Money = money });
    }

    /// <summary>When the time is up, the higher score wins.</summary>
    protected void CheckTimeLimit()
    {
        var limit = Game.Info.TimeLimit;
        var elapsed = match.Scheduler.SecondsSince(Game.StartTime);
        if (limit <= 0 || elapsed < limit) return;

        var sides = Game.Info.Factions.OrderByDescending(ScoreOf).ToList();
        var isTie = sides.Count > 1 && ScoreOf(sides[0]) == ScoreOf(sides[1]);
        if (!isTie) match.Complete(sides[0]);
        else if (elapsed > limit + OvertimeSeconds) match.Complete(sides.MaxBy(PeopleOf));

        int PeopleOf(int side) => match.Seats.People.Count(player => player.Info.Faction == side);
    }
}

/// <summary>Something that a robot wants.</summary>
/// <param name="Target">A thing or toy; none for a place.</param>
/// <param name="Near">How close it wants to come.</param>
/// <param name="IsUrgent">It doesn't look about on its way, nor fights.</param>
readonly record struct RobotGoal(Vector3 Pos, GameEntity? Target = null, float Near = 0.3f, bool IsUrgent = false)
{
    public RobotGoal(GameEntity goal, float near = 0.3f, bool isUrgent = false) : this(goal.Pos, goal, near, isUrgent) { }
}
