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
    const int ShortWait = 4;

    /// <summary>So many seconds before the start nobody new gets a seat.</summary>
    const int LastCall = 2;

    /// <summary>How long a team waits for members whose clients are still loading.</summary>
    const int Patience = 10;

    /// <summary>So many steps may fail in a row.</summary>
    const int MostFailures = 10;

    readonly Outbox outbox;
    long endTime;
    int lastEntityId, failures;

    public Match(Game game, DataStore store, Outbox outbox)
    {
        (Game, this.outbox) = (game, outbox);
        Agenda = new Agenda(this);
        Rules = ModeRules.For(this);
        Seats = new Seats(this);
        Actions = new Actions(this);
        Movement = new Movement(this);
        Paths = new Paths(game, Movement.Ground);
        Hits = new Hits(this);
        Statuses = new Statuses(this);
        Casts = new Casts(this);
        Hands = new Hands(this);
        Guards = new Guards(this);
        KnockOuts = new KnockOuts(this);
        Buttons = new Buttons(this);
        Items = new Items(this);
        Belongings = new Belongings(this);
        Choice = new Choice(this);
        Crew = new Crew(this, store);
        Scenery.Place(this);
        Terrain = new Terrain(this);
        Footing = new Footing(this);
        Things = new Things(this);
        Tags = new DebugTags(this);
    }

    public Game Game { get; }
    public Agenda Agenda { get; }
    public ModeRules Rules { get; }
    public Seats Seats { get; }
    public Actions Actions { get; }
    public Movement Movement { get; }
    public Paths Paths { get; }
    public Hits Hits { get; }
    public Statuses Statuses { get; }
    public Casts Casts { get; }
    public Hands Hands { get; }
    public Guards Guards { get; }
    public KnockOuts KnockOuts { get; }
    public Buttons Buttons { get; }
    public Items Items { get; }
    public Belongings Belongings { get; }
    public Choice Choice { get; }
    public Crew Crew { get; }
    public Things Things { get; }
    public Terrain Terrain { get; }
    public Footing Footing { get; }
    DebugTags Tags { get; }

    /// <summary>Whether game masters see what toys are up to.</summary>
    public bool TellsTags { get; init; }

    /// <summary>What its players' requests are addressed to.</summary>
    public int Handle => FirstHandle + Game.Id;

    /// <summary>Made for a team: nobody else gets in.</summary>
    public bool IsTeam { get; set; }

    /// <summary>People are about who could want a seat, so that it is worth waiting for them.</summary>
    public bool OthersMayCome { get; set; }

    /// <summary>When the first player has come; 0 before.</summary>
    public long FirstEntry { get; private set; }

    /// <summary>Who sees it and doesn't play.</summary>
    public List<MatchPlayer> Watchers { get; } = [];

    /// <summary>Who plays and who watches.</summary>
    public IEnumerable<MatchPlayer> Everybody => Seats.Players.Concat(Watchers);

    /// <summary>The others on a toy's side who stand.</summary>
    public IEnumerable<CharacterEntity> FriendsOf(CharacterEntity toy) =>
        Game.All<CharacterEntity>().Where(other => other != toy && other.Faction == toy.Faction && other.Health > 0);

    /// <summary>Only robots play, and nobody sees it.</summary>
    public bool IsUnattended { get; init; }

    /// <summary>The side that has won; below 0 for none, or as long as nobody has.</summary>
    public int Winner { get; private set; } = -1;

    /// <summary>Nobody needs it any more.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Whether somebody who comes now gets a seat.</summary>
    public bool HasSeat => !Game.Started && !IsTeam && Seats.Free > 0 && SecondsToStart > LastCall;

    /// <summary>The whole countdown while it hasn't begun.</summary>
    float SecondsToStart => Const.WAIT_COUNT_DOWN_TIME - (Game.WaitCountTime == 0 ? 0 : Agenda.Since(Game.WaitCountTime));

    /// <summary>Who has to be told yet who has won.</summary>
    public List<(MatchPlayer Player, Session Session, Result Result)> Results { get; } = [];

    /// <summary>Moves the match on. One that fails again and again is closed, so that its people can play another.</summary>
    public void Step()
    {
        if (failures > MostFailures)
        {
            Host.Current.Log.Error($"Match {Game.Id} is closed because it can't go on");
            Close();
            return;
        }
        var before = failures;
        Present(() => Try("step", Advance));
        if (failures == before) failures = 0;
    }

    /// <summary>
    /// Does something as a part of the match, at one time: the clock stands meanwhile, and what is due by then has been done before.
    /// </summary>
    public T Present<T>(Func<T> work)
    {
        var clock = TimeManager.Instance;
        try
        {
            Agenda.Run(clock.GetTime());
            return work();
        }
        finally { clock.StandsAt = null; }
    }

    public void Present(Action work) => Present(() =>
    {
        work();
        return true;
    });

    /// <summary>Does a part of a step. If it fails, the log names it, and the others go on.</summary>
    public void Try(string part, Action work)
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
            if (haveLeft || Agenda.Since(endTime) > Const.GAME_END_DESTROY_TIME) Close();
            return;
        }
        Try("seats", Seats.Step);
        if (!Seats.People.Any() && !IsUnattended) Close();
        if (IsClosed) return;
        Try("choice", Choice.Step);
        Try("start", Gather);
        Try("robots", Crew.Step);
        Try("movement", Movement.Step);
        // Between the two looks into the agenda, so that what flies hits nobody whose protection was over, nor misses whose was not.
        Try("flights", Casts.Step);
        Agenda.Run(Agenda.Now);
        Try("terrain", Terrain.Tell);
        Try("footing", Footing.Step);
        if (TellsTags) Try("tags", Tags.Step);
        if (!Game.Started) return;
        Try("buttons", Buttons.Step);
        Try("hands", Hands.Step);
        Try("items", Items.Step);
        Try("bags", Belongings.Step);
        // After all hits, so that two can fall together.
        Try("knock-outs", KnockOuts.Step);
        Try("things", Things.Step);
        if (!Game.End) Try("rules", Rules.Step);
    }

    /// <summary>Begins the countdown when all are here, and the match when it is over.</summary>
    public void Gather()
    {
        if (Game.Started) return;
        if (Game.WaitCountTime == 0)
        {
            if (FirstEntry == 0 && Seats.People.Any(player => player.IsHere)) FirstEntry = TimeManager.Instance.GetTime();
            var isPatienceOver = FirstEntry > 0 && Agenda.Since(FirstEntry) > Patience;
            if (Choice.IsOpen || !Seats.IsComplete && !isPatienceOver) return;
            BeginCountdown();
        }
        Crew.FillSeats(SecondsToStart);
        if (SecondsToStart > 0) return;
        Choice.Close();
        Begin();
    }

    /// <summary>The match is decided for all who have no result yet.</summary>
    /// <param name="winner">The side that has won; below 0 for none.</param>
    public void Complete(int winner)
    {
        if (Game.End) return;
        Casts.EndAll();
        Movement.HaltAll();
        (Game.End, Winner) = (true, winner);
        endTime = TimeManager.Instance.GetTime();
        var best = Rules.Best();
        foreach (var player in Seats.People.Where(player => !player.HasResult).ToList())
            Finish(player, new(IsWon: player.Seat.Faction == winner, winner, best, Rules.PlaceOf(player)));
        foreach (var watcher in Watchers) Tell(watcher, MsgType.GAME_GAME_COMPLETE, new GameCompleteMsg { WinFaction = winner });
    }

    /// <summary>The match is over for one player. The others may play on.</summary>
    public void Finish(MatchPlayer player, Result result)
    {
        if (player is not { HasResult: false, Session: { } session }) return;
        player.HasResult = true;
        Results.Add((player, session, result));
    }

    /// <summary>
    /// Gives everybody his share and tells him of it, at the time of the match: what is due next may be a moment older than now.
    /// </summary>
    public void TellResults() => TimeManager.Instance.At(Agenda.Now, () =>
    {
        foreach (var (player, session, result) in Results)
        {
            player.Result = Rules.IsPaid ? Awards.Give(Game, player, session, result)
                : new GameCompleteMsg { WinFaction = result.WinSide };
            player.TellResult();
        }
    });

    /// <summary>Ends the match for everybody who is still there.</summary>
    public void Close()
    {
        IsClosed = true;
        Tell(MsgType.GAME_DESTROY, new GameMessageData());
        foreach (var player in Everybody)
        {
            player.Link?.CloseSoon();
            player.Link = null;
        }
    }

    /// <summary>
    /// Adds an entity that another message tells of. Numbers begin again at some time: nobody may keep that of something gone.
    /// </summary>
    public void Enter(GameEntity entity)
    {
        do lastEntityId = lastEntityId % ushort.MaxValue + 1;
        while (Game.HasEntity(lastEntityId));
        entity.Id = lastEntityId;
        Game.AddEntity(entity);
        Movement.Take(entity);
        if (entity is CharacterEntity toy) toy.OnAngerUpdated += Buttons.TellReady;
    }

    /// <summary>Adds an entity and shows it to those who are there.</summary>
    /// <param name="at">The spawn point where it appears.</param>
    public void Add(GameEntity entity, WeaponSpawnEntity? at = null)
    {
        Enter(entity);
        if (at == null) Tell(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = entity });
        else Tell(MsgType.GAME_ENTITY_SPAWN, new EntitySpawnMsg { SpawnEntityId = at.Id, Entity = entity });
    }

    /// <summary>Something breaks. What it does then counts for whoever did it.</summary>
    public void Break(GameEntity thing, GameEntity? by)
    {
        // What it holds would find no room beside it.
        Movement.Forget(thing);
        Items.Spill(thing);
        Remove(thing);
        if (thing is FixtureSkillEntity surprise) Things.Surprises.Burst(surprise, by);
        if (thing is not WeaponEntity weapon) return;
        var bang = weapon.GetBrokenSkillId();
        if (bang > 0) Casts.Burst(bang, weapon.Pos, weapon.Rot, by, weapon: weapon);
    }

    /// <summary>
    /// Takes an entity out of the match. Nothing happens when it has gone already: several may want to remove the same thing.
    /// </summary>
    /// <param name="isSudden">Whether nobody sees it vanish.</param>
    public void Remove(GameEntity entity, bool isSudden = false)
    {
        if (Forget(entity)) Tell(MsgType.GAME_ENTITY_DISAPPEAR, new EntityDisappearMsg { EntityId = entity.Id, Immediate = isSudden });
    }

    /// <summary>Takes out an entity that clients take out by themselves.</summary>
    /// <returns>Whether it was still there.</returns>
    public bool Forget(GameEntity entity)
    {
        if (Game.GetEntity(entity.Id) != entity) return false;
        if (entity is CharacterEntity toy) Belongings.Empty(toy);
        Actions.Leave(entity);
        Movement.Forget(entity);
        if (entity is FixtureBlockEntity gate) Game.NavMask &= ~(1u << gate.NavMask);
        Game.RemoveEntity(entity.Id);
        return true;
    }

    public void Tell(int msgType, MessageData message, MatchPlayer? except = null)
    {
        var links = Everybody.Where(player => player != except).Select(player => player.Link).OfType<Link>();
        outbox.Push(links, msgType, message);
    }

    public void Tell(MatchPlayer player, int msgType, MessageData message)
    {
        if (player.Link is { } link) outbox.Push(link, msgType, message);
    }

    /// <summary>How long the countdown takes.</summary>
    float SecondsToWait()
    {
        if (!Rules.Gathers) return 0;
        return IsTeam || !OthersMayCome ? ShortWait : Const.WAIT_COUNT_DOWN_TIME;
    }

    void BeginCountdown()
    {
        Game.StartTime = TimeManager.Instance.GetTime() + (long)(SecondsToWait() * 1000);
        // The countdown that clients show has a fixed length. A shorter one has begun earlier.
        Game.WaitCountTime = Game.StartTime - (long)(Const.WAIT_COUNT_DOWN_TIME * 1000);
        Things.Begin();
        Tell(MsgType.GAME_WAIT_COUNT_DOWN, new GameLongMsg { Val = Game.WaitCountTime });
    }

    void Begin()
    {
        (Game.Started, Game.StartTime) = (true, TimeManager.Instance.GetTime());
        Tell(MsgType.GAME_WAIT_END, new GameMessageData());
        if (Game.Info.AppearInvisible > 0)
            foreach (var toy in Game.All<CharacterEntity>().ToList()) KnockOuts.Spare(toy);
        Rules.Begin();
    }
}
