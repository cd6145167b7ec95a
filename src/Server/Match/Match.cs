using Common;

namespace Server;

/// <summary>
/// A single match: its state and its phases. Players gather during a countdown, robots fill the seats that stay empty, and then the match
/// runs until the rules of its mode end it. Everything in between is handled by the systems that the match owns.
/// </summary>
sealed class Match
{
    /// <summary>Request handles of matches start here, above the handles of players.</summary>
    const int FirstHandle = 1 << 24;

    /// <summary>Length of the countdown when no other players can be expected.</summary>
    const int ShortCountdownSeconds = 4;

    /// <summary>Nobody new can join during the last seconds before the start.</summary>
    const int EntryClosedSeconds = 2;

    /// <summary>Maximum wait for clients that are still loading, counted from the time when the first player joins.</summary>
    const int LoadingTimeoutSeconds = 10;

    /// <summary>
    /// The countdown that clients receive is this much longer. They cut off fractions of a second, so they would otherwise show 0 during
    /// the last second.
    /// </summary>
    const float CountdownRoundingSeconds = 0.9f;

    /// <summary>Seconds after the end until spectators return to the lobby.</summary>
    const int SpectatorExitSeconds = 3;

    /// <summary>The match is closed after more failures than this without a clean step in between.</summary>
    const int MaxFailures = 10;

    readonly Outbox outbox;
    long endTime;
    int lastEntityId, failureCount;

    public Match(Game game, DataStore store, Outbox outbox)
    {
        (Game, this.outbox) = (game, outbox);
        Scheduler = new Scheduler(this);
        Rules = ModeRules.Create(this);
        Seats = new Seats(this);
        Actions = new MatchActions(this);
        Movement = new Movement(this);
        PathFinder = new PathFinder(game, Movement.Ground);
        Damage = new DamageSystem(this);
        Statuses = new StatusSystem(this);
        Skills = new SkillSystem(this);
        Holding = new HoldingSystem(this);
        Protection = new ProtectionSystem(this);
        Knockouts = new KnockoutSystem(this);
        Buttons = new Buttons(this);
        Items = new Items(this);
        Inventory = new Inventory(this);
        CharacterSelection = new CharacterSelection(this);
        Robots = new RobotDirector(this, store);
        EntityFactory.CreateMapEntities(this);
        Terrain = new Terrain(this);
        TerrainEffects = new TerrainEffects(this);
        Mechanics = new MapMechanics(this);
        Tags = new DebugTags(this);
    }

    public Game Game { get; }
    public Scheduler Scheduler { get; }
    public ModeRules Rules { get; }
    public Seats Seats { get; }
    public MatchActions Actions { get; }
    public Movement Movement { get; }
    public PathFinder PathFinder { get; }
    public DamageSystem Damage { get; }
    public StatusSystem Statuses { get; }
    public SkillSystem Skills { get; }
    public HoldingSystem Holding { get; }
    public ProtectionSystem Protection { get; }
    public KnockoutSystem Knockouts { get; }
    public Buttons Buttons { get; }
    public Items Items { get; }
    public Inventory Inventory { get; }
    public CharacterSelection CharacterSelection { get; }
    public RobotDirector Robots { get; }
    public MapMechanics Mechanics { get; }
    public Terrain Terrain { get; }
    public TerrainEffects TerrainEffects { get; }
    DebugTags Tags { get; }

    /// <summary>Whether game masters see <see cref="DebugTags"/> above the toys.</summary>
    public bool ShowsDebugTags { get; init; }

    /// <summary>Handle to which the players send their requests.</summary>
    public int Handle => FirstHandle + Game.Id;

    /// <summary>Whether the match was created for a team, so nobody else can join.</summary>
    public bool IsTeamOnly { get; set; }

    /// <summary>Whether other players are online who could still join, so the full countdown is worthwhile.</summary>
    public bool ShouldWaitForOthers { get; set; }

    /// <summary>Time when the first player joined; 0 before that.</summary>
    public long FirstJoinTime { get; private set; }

    public List<MatchPlayer> Spectators { get; } = [];

    /// <summary>Players and spectators.</summary>
    public IEnumerable<MatchPlayer> Everybody => Seats.Players.Concat(Spectators);

    /// <summary>Returns the other toys on a toy's side that aren't knocked out.</summary>
    public IEnumerable<CharacterEntity> GetTeammates(CharacterEntity toy) =>
        Game.GetEntities<CharacterEntity>().Where(other => other != toy && other.Faction == toy.Faction && other.Health > 0);

    /// <summary>Whether only robots play. Such a match isn't closed for lack of human players.</summary>
    public bool IsUnattended { get; init; }

    /// <summary>The winning side; negative if there is no winner (yet).</summary>
    public int Winner { get; private set; } = -1;

    /// <summary>Whether the match is over for everybody and can be removed.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Whether a new player could join now.</summary>
    public bool HasFreeSeat => !Game.Started && !IsTeamOnly && Seats.FreeCount > 0 && SecondsToStart > EntryClosedSeconds;

    /// <summary>Seconds left of the countdown, or its full length if it hasn't begun.</summary>
    float SecondsToStart => Game.WaitCountTime == 0 ? Const.WAIT_COUNT_DOWN_TIME : TimeManager.Instance.CalTimeRemain(Game.StartTime);

    /// <summary>Players who still have to receive their result.</summary>
    public List<(MatchPlayer Player, Session Session, MatchResult Result)> PendingResults { get; } = [];

    /// <summary>Advances the match by one step. A match that keeps failing is closed, so that its players can start another one.</summary>
    public void Step()
    {
        if (failureCount > MaxFailures)
        {
            Host.Current.Log.Error($"Match {Game.Id} is closed because it keeps failing");
            Close();
            return;
        }
        var previousFailures = failureCount;
        Execute(() => RunSafely("step", Advance));
        if (failureCount == previousFailures) failureCount = 0;
    }

    /// <summary>
    /// Runs work as a part of the match. Scheduled events that are due run first, and then the clock stands still until the work is done.
    /// </summary>
    public T Execute<T>(Func<T> work)
    {
        var clock = TimeManager.Instance;
        try
        {
            Scheduler.RunUntil(clock.GetTime());
            return work();
        }
        finally { clock.TimeOverride = null; }
    }

    public void Execute(Action work) => Execute(() =>
    {
        work();
        return true;
    });

    /// <summary>
    /// Runs one part of a step. If it throws, the error is logged under the name of the part and the other parts still run.
    /// </summary>
    public void RunSafely(string part, Action work)
    {
        try
        {
            work();
        }
        catch (Exception error)
        {
            failureCount++;
            Host.Current.Log.Error($"Match {Game.Id}, {part}: {error}");
        }
    }

    void Advance()
    {
        if (Game.End)
        {
            // Clients leave on their own after showing who won. Disconnected players may return to see it, so keep the match for a while.
            var haveAllLeft = Seats.People.All(player => player is { Link: null, HasReceivedResult: true });
            if (haveAllLeft || Scheduler.SecondsSince(endTime) > Const.GAME_END_DESTROY_TIME) Close();
            // Spectators have no result to see.
            else if (Scheduler.SecondsSince(endTime) > SpectatorExitSeconds) SendHome(Spectators);
            return;
        }
        RunSafely("seats", Seats.Step);
        if (!Seats.People.Any() && !IsUnattended) Close();
        if (IsClosed) return;
        RunSafely("character selection", CharacterSelection.Step);
        RunSafely("countdown", UpdateCountdown);
        RunSafely("robots", Robots.Step);
        RunSafely("movement", Movement.Step);
        // Projectiles move after the events that are due now, so that protection that has just ended no longer stops them. Events that
        // their hits schedule for now run right afterwards.
        RunSafely("skills", Skills.Step);
        Scheduler.RunUntil(Scheduler.Now);
        RunSafely("terrain", Terrain.BroadcastChanges);
        RunSafely("terrain effects", TerrainEffects.Step);
        if (ShowsDebugTags) RunSafely("debug tags", Tags.Step);
        if (!Game.Started) return;
        RunSafely("buttons", Buttons.Step);
        RunSafely("weapon pick-up", Holding.Step);
        RunSafely("items", Items.Step);
        RunSafely("inventory", Inventory.Step);
        // After all hits, so that two toys can knock each other out in the same step.
        RunSafely("knock-outs", Knockouts.Step);
        RunSafely("map mechanics", Mechanics.Step);
        if (!Game.End) RunSafely("rules", Rules.Step);
    }

    /// <summary>
    /// Starts the countdown when everybody is ready, fills the free seats with robots, and starts the match when the countdown is over.
    /// </summary>
    public void UpdateCountdown()
    {
        if (Game.Started) return;
        if (Game.WaitCountTime == 0)
        {
            if (FirstJoinTime == 0 && Seats.People.Any(player => player.HasJoined)) FirstJoinTime = TimeManager.Instance.GetTime();
            var hasLoadingTimedOut = FirstJoinTime > 0 && Scheduler.SecondsSince(FirstJoinTime) > LoadingTimeoutSeconds;
            if (CharacterSelection.IsOpen || !Seats.IsComplete && !hasLoadingTimedOut) return;
            BeginCountdown();
        }
        Robots.FillSeats(SecondsToStart);
        if (SecondsToStart > 0) return;
        CharacterSelection.Close();
        // Players who are still loading get a toy, too, so that no side is one short. Robots control it until they connect.
        foreach (var player in Seats.People.Where(player => player.Character == null).ToList()) Seats.SpawnCharacter(player);
        Begin();
    }

    /// <summary>Ends the match for all players who don't have a result yet.</summary>
    /// <param name="winner">The winning side; negative for none.</param>
    public void Complete(int winner)
    {
        if (Game.End) return;
        Skills.EndAll();
        Movement.HaltAll();
        (Game.End, Winner) = (true, winner);
        endTime = TimeManager.Instance.GetTime();
        var bestIds = Rules.FindBestToys();
        foreach (var player in Seats.People.Where(player => !player.HasResult).ToList())
            Finish(player, new(IsWon: player.Info.Faction == winner, winner, bestIds, Rules.GetPlacement(player)));
        foreach (var spectator in Spectators) Send(spectator, MsgType.GAME_GAME_COMPLETE, new GameCompleteMsg { WinFaction = winner });
    }

    /// <summary>Ends the match for a single player. The others may play on.</summary>
    public void Finish(MatchPlayer player, MatchResult result)
    {
        if (player is not { HasResult: false, Session: { } session }) return;
        player.HasResult = true;
        PendingResults.Add((player, session, result));
    }

    /// <summary>
    /// Grants all pending rewards and sends the results. The messages are stamped with the time of the last step, because the current time
    /// may already be later than events that the match hasn't processed yet.
    /// </summary>
    public void SendResults() => TimeManager.Instance.RunAsOf(Scheduler.Now, () =>
    {
        foreach (var (player, session, result) in PendingResults)
        {
            player.Result = Rules.HasRewards ? Awards.Give(Game, player, session, result)
                : new GameCompleteMsg { WinFaction = result.WinSide };
            player.SendResult();
        }
    });

    /// <summary>Closes the match and disconnects everybody who is still in it.</summary>
    public void Close()
    {
        IsClosed = true;
        SendHome(Everybody);
    }

    void SendHome(IEnumerable<MatchPlayer> players)
    {
        foreach (var player in players.Where(player => player.Link != null))
        {
            Send(player, MsgType.GAME_DESTROY, new GameMessageData());
            player.Link!.CloseSoon();
            player.Link = null;
        }
    }

    /// <summary>
    /// Adds an entity that the caller announces in another message. Ids are reused after a while, so never keep the id of a removed
    /// entity.
    /// </summary>
    public void AddWithoutBroadcast(GameEntity entity)
    {
        do lastEntityId = lastEntityId % ushort.MaxValue + 1;
        while (Game.HasEntity(lastEntityId));
        entity.Id = lastEntityId;
        Game.AddEntity(entity);
        Movement.Add(entity);
        if (entity is CharacterEntity toy) toy.OnAngerUpdated += Buttons.SendSkillReady;
    }

    /// <summary>Adds an entity and announces it to everybody in the match.</summary>
    /// <param name="spawnPoint">The spawn point where the entity appears, if any.</param>
    public void Add(GameEntity entity, WeaponSpawnEntity? spawnPoint = null)
    {
        AddWithoutBroadcast(entity);
        if (spawnPoint == null) Broadcast(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = entity });
        else Broadcast(MsgType.GAME_ENTITY_SPAWN, new EntitySpawnMsg { SpawnEntityId = spawnPoint.Id, Entity = entity });
    }

    /// <summary>Breaks an entity: removes it, drops its loot and triggers its effects.</summary>
    /// <param name="source">Gets the credit for what the effects do.</param>
    public void Break(GameEntity entity, GameEntity? source)
    {
        // Remove it from the map first, otherwise its loot would find no room there.
        Movement.Remove(entity);
        Items.DropLoot(entity);
        Remove(entity);
        if (entity is FixtureSkillEntity fixture) Mechanics.FixtureSkills.Trigger(fixture, source);
        if (entity is not WeaponEntity weapon) return;
        var skillId = weapon.GetBrokenSkillId();
        if (skillId > 0) Skills.Spawn(skillId, weapon.Pos, weapon.Rot, source, weapon: weapon);
    }

    /// <summary>Removes an entity. Does nothing if it is already gone, because several systems may remove the same entity.</summary>
    /// <param name="isImmediate">Whether clients remove the entity immediately instead of showing how it vanishes.</param>
    public void Remove(GameEntity entity, bool isImmediate = false)
    {
        if (RemoveWithoutBroadcast(entity))
            Broadcast(MsgType.GAME_ENTITY_DISAPPEAR, new EntityDisappearMsg { EntityId = entity.Id, Immediate = isImmediate });
    }

    /// <summary>Removes an entity that clients remove on their own, so its removal isn't broadcast.</summary>
    /// <returns>Whether the entity was still in the match.</returns>
    public bool RemoveWithoutBroadcast(GameEntity entity)
    {
        if (Game.GetEntity(entity.Id) != entity) return false;
        if (entity is CharacterEntity toy) Inventory.EmptyBag(toy);
        Actions.EndAllOnLeave(entity);
        Movement.Remove(entity);
        if (entity is FixtureBlockEntity gate) Game.NavMask &= ~(1u << gate.NavMask);
        Game.RemoveEntity(entity.Id);
        return true;
    }

    public void Broadcast(int msgType, MessageData message, MatchPlayer? except = null)
    {
        var links = Everybody.Where(player => player != except).Select(player => player.Link).OfType<Link>();
        outbox.Push(links, msgType, message);
    }

    public void Send(MatchPlayer player, int msgType, MessageData message)
    {
        if (player.Link is { } link) outbox.Push(link, msgType, message);
    }

    float GetCountdownSeconds()
    {
        if (!Rules.HasCountdown) return 0;
        return IsTeamOnly || !ShouldWaitForOthers ? ShortCountdownSeconds : Const.WAIT_COUNT_DOWN_TIME;
    }

    void BeginCountdown()
    {
        Game.StartTime = TimeManager.Instance.GetTime() + (long)(GetCountdownSeconds() * 1000);
        // Clients always show a countdown of the same length, so a shorter one pretends to have begun earlier.
        Game.WaitCountTime = Game.StartTime - (long)((Const.WAIT_COUNT_DOWN_TIME - CountdownRoundingSeconds) * 1000);
        Mechanics.Begin();
        Broadcast(MsgType.GAME_WAIT_COUNT_DOWN, new GameLongMsg { Val = Game.WaitCountTime });
    }

    void Begin()
    {
        (Game.Started, Game.StartTime) = (true, TimeManager.Instance.GetTime());
        Broadcast(MsgType.GAME_WAIT_END, new GameMessageData());
        if (Game.Info.AppearInvisible > 0)
            foreach (var toy in Game.GetEntities<CharacterEntity>().ToList()) Knockouts.GrantSpawnProtection(toy);
        Rules.Begin();
    }
}
