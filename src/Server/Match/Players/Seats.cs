using Common;

namespace Server;

/// <summary>
/// Who plays in a match. People come with their cookies, may lose their links and come back; a robot steers the character of whoever is
/// away, and goes on with it when he has left.
/// </summary>
sealed class Seats(Match match)
{
    /// <summary>After so many seconds without a link a robot steers the character.</summary>
    const int HandsOff = 3;

    readonly List<MatchPlayer> players = [];

    /// <summary>People and robots.</summary>
    public IReadOnlyList<MatchPlayer> Players => players;

    /// <summary>Who has a character; none for monsters.</summary>
    public MatchPlayer? Of(GameEntity? character) => players.Find(player => player.Character == character && character != null);

    public IEnumerable<MatchPlayer> People => players.Where(player => player.Session != null);

    /// <summary>Whether all have come for whom a seat is kept.</summary>
    public bool IsComplete => People.All(player => player.IsHere);

    /// <summary>
    /// The rank in the middle of the people here, or of the robots among themselves: nobody is given what most of them haven't opened yet.
    /// </summary>
    public int MiddleRank
    {
        get
        {
            var ranks = (People.Any() ? People : players).Select(player => player.Seat.Rank).Order().ToList();
            return ranks.Count > 0 ? ranks[ranks.Count / 2] : 1;
        }
    }

    public int Free => match.Game.Info.MaxPlayerCount - players.Count;

    Game Game => match.Game;

    /// <summary>Keeps a seat for a person, who will come with his cookie.</summary>
    /// <param name="side">Below 0 for the one that needs him most.</param>
    public MatchPlayer Keep(Session session, int side = -1)
    {
        var seat = PlayerSeat.Of<GamePlayerInfo>(session.Player);
        seat.CharacterClassId = session.Player.GetSelectedSkin(seat.CharacterClassId);
        seat.Style = Styles.Next(session.Player, Game.Info);
        return Keep(seat, session, side);
    }

    /// <param name="session">None for a robot.</param>
    public MatchPlayer Keep(GamePlayerInfo seat, Session? session, int side)
    {
        seat.Faction = side >= 0 ? side : SmallestSide();
        match.Rules.Prepare(seat);
        var player = new MatchPlayer(match, seat, session);
        players.Add(player);
        return player;
    }

    /// <summary>
    /// The side with the fewest people, then with the fewest at all: in each step one toy comes after the other, and no side
    /// shall always be the first.
    /// </summary>
    int SmallestSide()
    {
        var seats = Game.Info.FactionPlayerCount;
        var open = Game.Info.Factions.Where(side => CountOn(side, players) < seats[side]);
        return open.MinBy(side => (CountOn(side, People), CountOn(side, players)));

        static int CountOn(int side, IEnumerable<MatchPlayer> players) => players.Count(player => player.Seat.Faction == side);
    }

    /// <summary>Lets a person in who has shown his cookie, for the first time or again.</summary>
    public void Enter(MatchPlayer player, Link link)
    {
        if (player.Link != link) player.Link?.Close();
        if (!player.IsHere) Arrive(player);
        if (player.Character == null && match.Game.Info.AutoSelectCharacter) Appear(player);
        Steer(player, mind: null);
        match.Gather();
        // He gets the floor as it is now. What has changed in this step only the others are told.
        match.Terrain.Tell();
        player.Link = link;
        Entrance.Show(match, player);
        if (player.Result == null) return;
        player.IsLate = true;
        // Since then he may have got a record that holds the result: added to that, it would tell of levels that he hasn't reached.
        player.Session?.ShowRecordBefore(player.Result.AwardDict, player.Seat.Rank);
        player.TellResult();
    }

    /// <summary>Tells those who are there of somebody who has come.</summary>
    public void Arrive(MatchPlayer player)
    {
        player.IsHere = true;
        Game.Players[player.Seat.PlayerId] = player.Seat;
        match.Tell(MsgType.GAME_PLAYER_ADD, new PlayerListMsg { PlayerList = [player.Seat] });
    }

    /// <summary>Brings a player's character into the match.</summary>
    public void Appear(MatchPlayer player)
    {
        if (player.Session == null) player.Seat.Rank = Styles.RankOf(player);
        if (!player.IsHere) Arrive(player);
        var character = player.Character = Characters.Make(match, player.Seat);
        match.Enter(character);
        match.Tell(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = character }, except: player);
        match.Tell(player, MsgType.GAME_ME_CHARACTER_CREATE, new EntityAppearMsg { Entity = character });
        var score = new CharacterGameData { CharacterId = character.Id, Faction = character.Faction };
        Game.PlayerKillRecorder.AddGameData(score);
        match.Tell(MsgType.GAME_DATA_ADD, new GameDataAddMsg { CharacterGameData = score });
        match.Rules.Joined(character);
    }

    /// <summary>Takes a person out. While it is played a robot goes on with his character, so that his side isn't one short.</summary>
    /// <returns>What leaving costs him.</returns>
    public Dictionary<PlayerItemType, int> Leave(MatchPlayer player)
    {
        var punishment = Game.Started && !Game.End ? match.Rules.Punish(player) : [];
        // Who never came is known to nobody.
        if (player.IsHere) match.Tell(MsgType.GAME_PLAYER_REMOVE, new GameIntMsg { Val = player.Seat.PlayerId }, except: player);
        player.Link?.CloseSoon();
        (player.Link, player.Session) = (null, null);
        if (Game.Started) HandOver(player);
        else
        {
            players.Remove(player);
            if (player.Character is { } character) Disappear(character);
        }
        return punishment;
    }

    /// <summary>A player's link is gone. His character stops and waits for him.</summary>
    public void Lose(MatchPlayer player)
    {
        player.Link = null;
        if (player.Character is { } character)
        {
            match.Movement.Stop(character);
            match.Buttons.LiftFinger(character);
        }
    }

    /// <summary>Looks who is away for how long.</summary>
    public void Step()
    {
        var isForsaken = People.All(player => player.IsHere && player.Absence > Const.ALL_OFFLINE_DESTROY_GAME_TIMEOUT);
        foreach (var player in People.ToList())
        {
            if (isForsaken || player.Absence > PatienceWith(player)) GiveUp(player);
            else if (Game.Started && player is { Absence: > HandsOff, Character: not null, Mind: null }) HandOver(player);
        }
    }

    float PatienceWith(MatchPlayer player)
    {
        if (!player.IsHere) return Const.START_GAME_CONNECT_TIMEOUT;
        return Game.Started ? Const.GAME_OFFLINE_KICK_TIME : Const.WAIT_OFFLINE_KICK_TIMEOUT;
    }

    /// <summary>Takes out somebody who stays away. If that costs him anything he hears of it in the lobby.</summary>
    void GiveUp(MatchPlayer player)
    {
        var session = player.Session!;
        var punishment = Leave(player);
        if (punishment.Count > 0) session.Push(MsgType.PLAYER_PUNISH, new PlayerAwardMsg { AwardDict = punishment });
    }

    public void Disappear(CharacterEntity character)
    {
        Game.PlayerKillRecorder.RemoveGameData(character.Id);
        match.Tell(MsgType.GAME_DATA_REMOVE, new GameDataRemoveMsg { CharacterId = character.Id });
        match.Rules.Left(character);
        match.Remove(character);
    }

    /// <summary>From now on a robot plays for somebody, until he comes again.</summary>
    public void HandOver(MatchPlayer player) => Steer(player, match.Crew.NewMind(player));

    /// <summary>Lets a robot steer a person's character, or gives it back to him.</summary>
    void Steer(MatchPlayer player, RobotMind? mind)
    {
        var isRobot = mind != null;
        player.Mind = mind;
        if (player.Character is not { } character) return;
        match.Buttons.LiftFinger(character);
        if (character.IsAI == isRobot) return;
        character.IsAI = isRobot;
        match.Movement.Stop(character);
        match.Tell(MsgType.GAME_CHARACTER_AI_STATE_UPDATE, new CharacterAIStateUpdateMsg { CharacterId = character.Id, IsAI = isRobot });
    }
}
