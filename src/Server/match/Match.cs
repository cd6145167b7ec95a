using Common;

namespace Server;

/// <summary>
/// One match: its record, its players and its phases. People gather while a countdown runs, robots take the seats that stay empty, then it
/// is played until the mode's rules end it. What happens in between is the business of the parts that it steps.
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
    const int PatienceWithTeam = 10;

    /// <summary>After so many seconds without a link a robot steers the character.</summary>
    const int HandsOff = 3;

    readonly Outbox outbox;
    readonly List<MatchPlayer> players = [];
    readonly long created = Host.Current.Time.GetTimestamp();
    long endTime;
    int lastEntityId;

    public Match(Game game, Store store, Outbox outbox)
    {
        (Game, this.outbox) = (game, outbox);
        Actions = new Actions(this);
        Movement = new Movement(this);
        Rules = ModeRules.For(this);
        Paths = new Paths(game, Movement.Ground);
        Scenery.Place(this);
        Crew = new Crew(this, store);
        Things = new Things(this);
    }

    public Game Game { get; }
    public Actions Actions { get; }
    public Movement Movement { get; }
    public ModeRules Rules { get; }
    public Paths Paths { get; }
    public Crew Crew { get; }
    public Things Things { get; }

    /// <summary>What its players' requests are addressed to.</summary>
    public int Handle => FirstHandle + Game.Id;

    public IReadOnlyList<MatchPlayer> Players => players;

    /// <summary>Made for a team: nobody else gets in.</summary>
    public bool IsTeam { get; set; }

    /// <summary>People are about who could want a seat, so that it is worth waiting for them.</summary>
    public bool OthersMayCome { get; set; }

    /// <summary>Nobody needs it any more.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Whether somebody who comes now gets a seat.</summary>
    public bool HasSeat => !Game.Started && !IsTeam && players.Count < Game.Info.MaxPlayerCount && SecondsToStart > LastCall;

    float SecondsToStart => Game.WaitCountTime == 0 ? Const.WAIT_COUNT_DOWN_TIME
        : Const.WAIT_COUNT_DOWN_TIME - TimeManager.Instance.CalcTimeElapsed(Game.WaitCountTime);

    IEnumerable<MatchPlayer> People => players.Where(player => player.Session != null);

    /// <summary>Keeps a seat for a person, who will come with his cookie.</summary>
    /// <param name="side">Below 0 for the side with the fewest people.</param>
    public MatchPlayer Seat(Session session, int side = -1)
    {
        var seat = MatchRequests.Seat<GamePlayerInfo>(session.Player);
        seat.CharacterClassId = session.Player.GetSelectedSkin(seat.CharacterClassId);
        return Seat(seat, session, side);
    }

    public MatchPlayer Seat(GamePlayerInfo seat, Session? session, int side)
    {
        seat.Faction = side >= 0 ? side : Enumerable.Range(0, Game.Info.FactionPlayerCount.Count)
            .Where(faction => players.Count(player => player.Seat.Faction == faction) < Game.Info.FactionPlayerCount[faction])
            .MinBy(faction => People.Count(player => player.Seat.Faction == faction));
        Rules.Prepare(seat);
        var player = new MatchPlayer(this, seat, session);
        players.Add(player);
        return player;
    }

    /// <summary>Lets a person in who has shown his cookie, for the first time or again.</summary>
    public void Enter(MatchPlayer player, Link link)
    {
        if (player.Link != link) player.Link?.Close();
        if (player.Character == null) Appear(player);
        TakeOver(player, mind: null);
        if (!Game.Started && Game.WaitCountTime == 0 && People.All(other => other == player || other.Link != null)) BeginCountdown();
        player.Link = link;
        Entrance.Show(this, player);
    }

    /// <summary>Brings a player's character into the match, and shows it to those who are there.</summary>
    public void Appear(MatchPlayer player)
    {
        player.Character = Characters.Make(this, player.Seat);
        Tell(MsgType.GAME_PLAYER_ADD, new PlayerListMsg { PlayerList = [player.Seat] });
        Add(player.Character);
    }

    /// <summary>Takes a person out. While it is played a robot goes on with his character, so that his side isn't one short.</summary>
    /// <returns>What leaving costs him.</returns>
    public Dictionary<PlayerItemType, int> Leave(MatchPlayer player)
    {
        var punishment = Game.Started && !Game.End ? Rules.Punish(player) : [];
        Tell(MsgType.GAME_PLAYER_REMOVE, new GameIntMsg { Val = player.Seat.PlayerId }, except: player);
        if (player.Character is { } character && !Game.Started) Remove(character);
        player.Link?.CloseSoon();
        (player.Link, player.Session) = (null, null);
        if (!Game.Started) players.Remove(player);
        else TakeOver(player, Crew.NewMind(player));
        return punishment;
    }

    /// <summary>A player's link is gone. He may come back; his character waits for him.</summary>
    public void Lose(MatchPlayer player)
    {
        player.Link = null;
        if (player.Character is { } character) Movement.Stop(character);
    }

    /// <summary>The match is decided.</summary>
    public void Complete(int winner)
    {
        (Game.End, endTime) = (true, TimeManager.Instance.GetTime());
        foreach (var player in People) Tell(player, MsgType.GAME_GAME_COMPLETE, Awards.Give(this, player, winner));
    }

    /// <summary>Ends the match for everybody, without a result.</summary>
    public void Close()
    {
        Tell(MsgType.GAME_DESTROY, new GameMessageData());
        foreach (var player in players)
        {
            player.Link?.CloseSoon();
            player.Link = null;
        }
        IsClosed = true;
    }

    public void Step()
    {
        WatchLinks();
        if (IsClosed || Game.End) return;
        if (!Game.Started) Gather();
        Crew.Step();
        Movement.Step();
        Actions.Step();
        if (!Game.Started) return;
        Things.Step();
        Rules.Step();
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
        if (entity is FixtureEntity) Paths.Forget();
        if (at == null) Tell(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = entity });
        else Tell(MsgType.GAME_ENTITY_SPAWN, new EntitySpawnMsg { SpawnEntityId = at.Id, Entity = entity });
    }

    public void Remove(GameEntity entity, bool immediate = false)
    {
        Movement.Forget(entity);
        if (entity is FixtureEntity) Paths.Forget();
        Game.RemoveEntity(entity.Id);
        Tell(MsgType.GAME_ENTITY_DISAPPEAR, new EntityDisappearMsg { EntityId = entity.Id, Immediate = immediate });
    }

    public void Tell(int msgType, MessageData message, MatchPlayer? except = null) =>
        outbox.Push(players.Where(player => player != except).Select(player => player.Link).OfType<Link>(), msgType, message);

    public void Tell(MatchPlayer player, int msgType, MessageData message)
    {
        if (player.Link is { } link) outbox.Push(link, msgType, message);
    }

    void BeginCountdown()
    {
        var wait = !Rules.Gathers ? 0 : IsTeam || !OthersMayCome ? ShortWait : Const.WAIT_COUNT_DOWN_TIME;
        var now = TimeManager.Instance.GetTime();
        Things.Begin();
        Game.StartTime = now + (long)(wait * 1000);
        // The countdown that clients show has a fixed length. A shorter one has begun earlier.
        Game.WaitCountTime = Game.StartTime - (long)(Const.WAIT_COUNT_DOWN_TIME * 1000);
        Tell(MsgType.GAME_WAIT_COUNT_DOWN, new GameLongMsg { Val = Game.WaitCountTime });
        if (wait == 0) Begin();
    }

    void Gather()
    {
        if (Game.WaitCountTime == 0 && People.Any(player => player.Link != null)
            && Host.Current.Time.GetElapsedTime(created).TotalSeconds > PatienceWithTeam) BeginCountdown();
        if (Game.WaitCountTime == 0) return;
        Crew.FillSeats(SecondsToStart);
        if (SecondsToStart <= 0) Begin();
    }

    void Begin()
    {
        (Game.Started, Game.StartTime) = (true, TimeManager.Instance.GetTime());
        Rules.Begin();
        Tell(MsgType.GAME_WAIT_END, new GameMessageData());
    }

    void WatchLinks()
    {
        if (Game.End)
        {
            // Clients leave by themselves when they have shown who won.
            if (People.All(player => player.Link == null) || TimeManager.Instance.CalcTimeElapsed(endTime) > Const.GAME_END_DESTROY_TIME) Close();
            return;
        }
        foreach (var player in People.ToList())
        {
            var patience = player.Character == null ? Const.START_GAME_CONNECT_TIMEOUT
                : Game.Started ? Const.GAME_OFFLINE_KICK_TIME : Const.WAIT_OFFLINE_KICK_TIMEOUT;
            if (player.Absence > patience) Leave(player);
            else if (player is { Absence: > HandsOff, Character: not null, Mind: null } && Game.Started) TakeOver(player, Crew.NewMind(player));
        }
        if (!People.Any() || People.All(player => player.Character != null && player.Absence > Const.ALL_OFFLINE_DESTROY_GAME_TIMEOUT)) Close();
    }

    /// <summary>Lets a robot steer a person's character, or gives it back to him.</summary>
    void TakeOver(MatchPlayer player, RobotMind? mind)
    {
        var isRobot = mind != null;
        player.Mind = mind;
        if (player.Character is not { } character || character.IsAI == isRobot) return;
        character.IsAI = isRobot;
        Movement.Stop(character);
        Tell(MsgType.GAME_CHARACTER_AI_STATE_UPDATE, new CharacterAIStateUpdateMsg { CharacterId = character.Id, IsAI = isRobot });
    }
}
