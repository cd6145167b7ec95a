using Common;

namespace Server;

/// <summary>
/// One match: its record and its phases. People gather while a countdown runs, robots take the seats that stay empty, then it is played
/// until the mode's rules end it. What happens in between is the business of its parts.
/// </summary>
sealed class Match
{
    /// <summary>Addresses of matches begin above those of players.</summary>
    const int FirstHandle = 1 << 24;

    /// <summary>The countdown when nobody else could come.</summary>
    const int ShortCountdownSeconds = 4;

    /// <summary>So many seconds before the start nobody new gets a seat.</summary>
    const int EntryClosedSeconds = 2;

    /// <summary>How long a team waits for members whose clients are still loading.</summary>
    const int LoadingTimeoutSeconds = 10;

    /// <summary>So many steps may fail in a row.</summary>
    const int MaxFailedSteps = 10;

    readonly Outbox outbox;
    long endTime;
    int lastEntityId, failures;

    public Match(Game game, DataStore store, Outbox outbox)
    {
        (Game, this.outbox) = (game, outbox);
        Scheduler = new Scheduler(this);
        Rules = ModeRules.For(this);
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
        EntityFactory.Place(this);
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

    /// <summary>Whether game masters see what toys are up to.</summary>
    public bool ShowsDebugTags { get; init; }

    /// <summary>What its players' requests are addressed to.</summary>
    public int Handle => FirstHandle + Game.Id;

    /// <summary>Made for a team: nobody else gets in.</summary>
    public bool IsTeamOnly { get; set; }

    /// <summary>People are about who could want a seat, so that it is worth waiting for them.</summary>
    public bool ShouldWaitForOthers { get; set; }

    /// <summary>When the first player has come; 0 before.</summary>
    public long FirstEntry { get; private set; }

    /// <summary>Who sees it and doesn't play.</summary>
    public List<MatchPlayer> Spectators { get; } = [];

    /// <summary>Who plays and who watches.</summary>
    public IEnumerable<MatchPlayer> Everybody => Seats.Players.Concat(Spectators);

    /// <summary>The others on a toy's side who stand.</summary>
    public IEnumerable<CharacterEntity> FriendsOf(CharacterEntity toy) =>
        Game.GetEntities<CharacterEntity>().Where(other => other != toy && other.Faction == toy.Faction && other.Health > 0);

    /// <summary>Only robots play, and nobody sees it.</summary>
    public bool IsUnattended { get; init; }

    /// <summary>The side that has won; below 0 for none, or as long as nobody has.</summary>
    public int Winner { get; private set; } = -1;

    /// <summary>Nobody needs it any more.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Whether somebody who comes now gets a seat.</summary>
    public bool HasFreeSeat => !Game.Started && !IsTeamOnly && Seats.Free > 0 && SecondsToStart > EntryClosedSeconds;

    /// <summary>The whole countdown while it hasn't begun.</summary>
    float SecondsToStart => Const.WAIT_COUNT_DOWN_TIME - (Game.WaitCountTime == 0 ? 0 : Scheduler.SecondsSince(Game.WaitCountTime));

    /// <summary>Who has to be told yet who has won.</summary>
    public List<(MatchPlayer Player, Session Session, MatchResult Result)> PendingResults { get; } = [];

    /// <summary>Moves the match on. One that fails again and again is closed, so that its people can play another.</summary>
    public void Step()
    {
        if (failures > MaxFailedSteps)
        {
            Host.Current.Log.Error($"Match {Game.Id} is closed because it can't go on");
            Close();
            return;
        }
        var before = failures;
        Execute(() => RunSafely("step", Advance));
        if (failures == before) failures = 0;
    }

    /// <summary>
    /// Does something as a part of the match, at one time: the clock stands meanwhile, and what is due by then has been done before.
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

    /// <summary>Does a part of a step. If it fails, the log names it, and the others go on.</summary>
    public void RunSafely(string part, Action work)
    {
        try
        {
            work();
        }
        catch (Exception error)
        {
            failures++;
            Host.Current.Log.Error($"Match {Game.Id}, {part}: {error}");
        }
    }

    void Advance()
    {
        if (Game.End)
        {
            // Clients leave by themselves when they have shown who won. Those who are away may still come for that.
            var haveLeft = Seats.People.All(player => player is { Link: null, KnowsResult: true });
            if (haveLeft || Scheduler.SecondsSince(endTime) > Const.GAME_END_DESTROY_TIME) Close();
            return;
        }
        RunSafely("seats", Seats.Step);
        if (!Seats.People.Any() && !IsUnattended) Close();
        if (IsClosed) return;
        RunSafely("choice", CharacterSelection.Step);
        RunSafely("start", UpdateCountdown);
        RunSafely("robots", Robots.Step);
        RunSafely("movement", Movement.Step);
        // Between the two looks into the agenda, so that what flies hits nobody whose protection was over, nor misses whose was not.
        RunSafely("flights", Skills.Step);
        Scheduler.RunUntil(Scheduler.Now);
        RunSafely("terrain", Terrain.BroadcastChanges);
        RunSafely("footing", TerrainEffects.Step);
        if (ShowsDebugTags) RunSafely("tags", Tags.Step);
        if (!Game.Started) return;
        RunSafely("buttons", Buttons.Step);
        RunSafely("hands", Holding.Step);
        RunSafely("items", Items.Step);
        RunSafely("bags", Inventory.Step);
        // After all hits, so that two can fall together.
        RunSafely("knock-outs", Knockouts.Step);
        RunSafely("things", Mechanics.Step);
        if (!Game.End) RunSafely("rules", Rules.Step);
    }

    /// <summary>Begins the countdown when all are here, and the match when it is over.</summary>
    public void UpdateCountdown()
    {
        if (Game.Started) return;
        if (Game.WaitCountTime == 0)
        {
            if (FirstEntry == 0 && Seats.People.Any(player => player.HasJoined)) FirstEntry = TimeManager.Instance.GetTime();
            var isPatienceOver = FirstEntry > 0 && Scheduler.SecondsSince(FirstEntry) > LoadingTimeoutSeconds;
            if (CharacterSelection.IsOpen || !Seats.IsComplete && !isPatienceOver) return;
            BeginCountdown();
        }
        Robots.FillSeats(SecondsToStart);
        if (SecondsToStart > 0) return;
        CharacterSelection.Close();
        Begin();
    }

    /// <summary>The match is decided for all who have no result yet.</summary>
    /// <param name="winner">The side that has won; below 0 for none.</param>
    public void Complete(int winner)
    {
        if (Game.End) return;
        Skills.EndAll();
        Movement.HaltAll();
        (Game.End, Winner) = (true, winner);
        endTime = TimeManager.Instance.GetTime();
        var best = Rules.Best();
        foreach (var player in Seats.People.Where(player => !player.HasResult).ToList())
            Finish(player, new(IsWon: player.Info.Faction == winner, winner, best, Rules.PlaceOf(player)));
        foreach (var watcher in Spectators) Send(watcher, MsgType.GAME_GAME_COMPLETE, new GameCompleteMsg { WinFaction = winner });
    }

    /// <summary>The match is over for one player. The others may play on.</summary>
    public void Finish(MatchPlayer player, MatchResult result)
    {
        if (player is not { HasResult: false, Session: { } session }) return;
        player.HasResult = true;
        PendingResults.Add((player, session, result));
    }

    /// <summary>
    /// Gives everybody his share and tells him of it, at the time of the match: what is due next may be a moment older than now.
    /// </summary>
    public void SendResults() => TimeManager.Instance.RunAsOf(Scheduler.Now, () =>
    {
        foreach (var (player, session, result) in PendingResults)
        {
            player.Result = Rules.IsPaid ? Awards.Give(Game, player, session, result)
                : new GameCompleteMsg { WinFaction = result.WinSide };
            player.SendResult();
        }
    });

    /// <summary>Ends the match for everybody who is still there.</summary>
    public void Close()
    {
        IsClosed = true;
        Broadcast(MsgType.GAME_DESTROY, new GameMessageData());
        foreach (var player in Everybody)
        {
            player.Link?.CloseSoon();
            player.Link = null;
        }
    }

    /// <summary>
    /// Adds an entity that another message tells of. Numbers begin again at some time: nobody may keep that of something gone.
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

    /// <summary>Adds an entity and shows it to those who are there.</summary>
    /// <param name="at">The spawn point where it appears.</param>
    public void Add(GameEntity entity, WeaponSpawnEntity? at = null)
    {
        AddWithoutBroadcast(entity);
        if (at == null) Broadcast(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = entity });
        else Broadcast(MsgType.GAME_ENTITY_SPAWN, new EntitySpawnMsg { SpawnEntityId = at.Id, Entity = entity });
    }

    /// <summary>Something breaks. What it does then counts for whoever did it.</summary>
    public void Break(GameEntity thing, GameEntity? by)
    {
        // What it holds would find no room beside it.
        Movement.Remove(thing);
        Items.DropLoot(thing);
        Remove(thing);
        if (thing is FixtureSkillEntity surprise) Mechanics.FixtureSkills.Trigger(surprise, by);
        if (thing is not WeaponEntity weapon) return;
        var bang = weapon.GetBrokenSkillId();
        if (bang > 0) Skills.Spawn(bang, weapon.Pos, weapon.Rot, by, weapon: weapon);
    }

    /// <summary>
    /// Takes an entity out of the match. Nothing happens when it has gone already: several may want to remove the same thing.
    /// </summary>
    /// <param name="isSudden">Whether nobody sees it vanish.</param>
    public void Remove(GameEntity entity, bool isSudden = false)
    {
        if (RemoveWithoutBroadcast(entity)) Broadcast(MsgType.GAME_ENTITY_DISAPPEAR, new EntityDisappearMsg { EntityId = entity.Id, Immediate = isSudden });
    }

    /// <summary>Takes out an entity that clients take out by themselves.</summary>
    /// <returns>Whether it was still there.</returns>
    public bool RemoveWithoutBroadcast(GameEntity entity)
    {
        if (Game.GetEntity(entity.Id) != entity) return false;
        if (entity is CharacterEntity toy) Inventory.EmptyBag(toy);
        Actions.Leave(entity);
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

    /// <summary>How long the countdown takes.</summary>
    float SecondsToWait()
    {
        if (!Rules.Gathers) return 0;
        return IsTeamOnly || !ShouldWaitForOthers ? ShortCountdownSeconds : Const.WAIT_COUNT_DOWN_TIME;
    }

    void BeginCountdown()
    {
        Game.StartTime = TimeManager.Instance.GetTime() + (long)(SecondsToWait() * 1000);
        // The countdown that clients show has a fixed length. A shorter one has begun earlier.
        Game.WaitCountTime = Game.StartTime - (long)(Const.WAIT_COUNT_DOWN_TIME * 1000);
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
