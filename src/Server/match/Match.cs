using Common;

namespace Server;

/// <summary>
/// One match: its record and its phases. People gather while a countdown runs, robots take the seats that stay empty, then it is played until
/// the mode's rules end it. What happens in between is the business of its parts.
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
    long firstEntry, endTime;
    int lastEntityId, failures;

    public Match(Game game, Store store, Outbox outbox)
    {
        (Game, this.outbox) = (game, outbox);
        Rules = ModeRules.For(this);
        Seats = new Seats(this);
        Actions = new Actions(this);
        Movement = new Movement(this);
        Paths = new Paths(game, Movement.Ground);
        Crew = new Crew(this, store);
        Scenery.Place(this);
        Things = new Things(this);
    }

    public Game Game { get; }
    public ModeRules Rules { get; }
    public Seats Seats { get; }
    public Actions Actions { get; }
    public Movement Movement { get; }
    public Paths Paths { get; }
    public Crew Crew { get; }
    public Things Things { get; }

    /// <summary>What its players' requests are addressed to.</summary>
    public int Handle => FirstHandle + Game.Id;

    /// <summary>Made for a team: nobody else gets in.</summary>
    public bool IsTeam { get; set; }

    /// <summary>People are about who could want a seat, so that it is worth waiting for them.</summary>
    public bool OthersMayCome { get; set; }

    /// <summary>Nobody needs it any more.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Whether somebody who comes now gets a seat.</summary>
    public bool HasSeat => !Game.Started && !IsTeam && Seats.Free > 0 && SecondsToStart > LastCall;

    /// <summary>The whole countdown while it hasn't begun.</summary>
    float SecondsToStart => Const.WAIT_COUNT_DOWN_TIME - (Game.WaitCountTime == 0 ? 0 : TimeManager.Instance.CalcTimeElapsed(Game.WaitCountTime));

    /// <summary>Who has to be told yet who has won.</summary>
    public List<(MatchPlayer Player, Session Session, int Winner)> Results { get; } = [];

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
        Try("step", Advance);
        if (failures == before) failures = 0;
    }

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
            if (Seats.People.All(player => player is { Link: null, KnowsResult: true }) || TimeManager.Instance.CalcTimeElapsed(endTime) > Const.GAME_END_DESTROY_TIME) Close();
            return;
        }
        Try("seats", Seats.Step);
        if (!Seats.People.Any()) Close();
        if (IsClosed) return;
        Try("start", Gather);
        Try("robots", Crew.Step);
        Try("movement", Movement.Step);
        Try("actions", Actions.Step);
        if (!Game.Started) return;
        Try("things", Things.Step);
        Try("rules", Rules.Step);
    }

    /// <summary>Begins the countdown when all are here, and the match when it is over.</summary>
    public void Gather()
    {
        if (Game.Started) return;
        if (Game.WaitCountTime == 0)
        {
            if (firstEntry == 0 && Seats.People.Any(player => player.Character != null)) firstEntry = TimeManager.Instance.GetTime();
            if (Seats.IsComplete || firstEntry != 0 && TimeManager.Instance.CalcTimeElapsed(firstEntry) > Patience) BeginCountdown();
            else return;
        }
        Crew.FillSeats(SecondsToStart);
        if (SecondsToStart <= 0) Begin();
    }

    /// <summary>The match is decided.</summary>
    public void Complete(int winner)
    {
        if (Game.End) return;
        (Game.End, endTime) = (true, TimeManager.Instance.GetTime());
        Movement.HaltAll();
        Results.AddRange(Seats.People.Select(player => (player, player.Session!, winner)));
    }

    /// <summary>Gives everybody his share and tells him of it.</summary>
    public void TellResults()
    {
        foreach (var (player, session, winner) in Results)
        {
            player.Result = Awards.Give(Game, player.Seat, session, winner);
            player.TellResult();
        }
    }

    /// <summary>Ends the match for everybody who is still there.</summary>
    public void Close()
    {
        IsClosed = true;
        Tell(MsgType.GAME_DESTROY, new GameMessageData());
        foreach (var player in Seats.Players)
        {
            player.Link?.CloseSoon();
            player.Link = null;
        }
    }

    /// <summary>Adds an entity and shows it to those who are there.</summary>
    /// <param name="at">The spawn point where it appears.</param>
    public void Add(GameEntity entity, WeaponSpawnEntity? at = null)
    {
        do lastEntityId = lastEntityId % ushort.MaxValue + 1;
        while (Game.HasEntity(lastEntityId));
        entity.Id = lastEntityId;
        Game.AddEntity(entity);
        Movement.Take(entity);
        if (at == null) Tell(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = entity });
        else Tell(MsgType.GAME_ENTITY_SPAWN, new EntitySpawnMsg { SpawnEntityId = at.Id, Entity = entity });
    }

    public void Remove(GameEntity entity)
    {
        Movement.Forget(entity);
        Game.RemoveEntity(entity.Id);
        Tell(MsgType.GAME_ENTITY_DISAPPEAR, new EntityDisappearMsg { EntityId = entity.Id });
    }

    public void Tell(int msgType, MessageData message, MatchPlayer? except = null) =>
        outbox.Push(Seats.Players.Where(player => player != except).Select(player => player.Link).OfType<Link>(), msgType, message);

    public void Tell(MatchPlayer player, int msgType, MessageData message)
    {
        if (player.Link is { } link) outbox.Push(link, msgType, message);
    }

    void BeginCountdown()
    {
        var wait = !Rules.Gathers ? 0 : IsTeam || !OthersMayCome ? ShortWait : Const.WAIT_COUNT_DOWN_TIME;
        Game.StartTime = TimeManager.Instance.GetTime() + (long)(wait * 1000);
        // The countdown that clients show has a fixed length. A shorter one has begun earlier.
        Game.WaitCountTime = Game.StartTime - (long)(Const.WAIT_COUNT_DOWN_TIME * 1000);
        Things.Begin();
        Tell(MsgType.GAME_WAIT_COUNT_DOWN, new GameLongMsg { Val = Game.WaitCountTime });
    }

    void Begin()
    {
        (Game.Started, Game.StartTime) = (true, TimeManager.Instance.GetTime());
        Tell(MsgType.GAME_WAIT_END, new GameMessageData());
    }
}
