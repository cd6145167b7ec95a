using Common;

namespace Server;

/// <summary>
/// Who plays in a match. People come with their cookies, may lose their links and come back; a robot steers the character of whoever is
/// away, and goes on with it when he has left.
/// </summary>
sealed class Seats(Match match)
{
    /// <summary>After so many seconds without a link a robot steers the character.</summary>
    const int RobotTakeoverSeconds = 3;

    readonly List<MatchPlayer> players = [];

    /// <summary>People and robots.</summary>
    public IReadOnlyList<MatchPlayer> Players => players;

    /// <summary>Who has a character; none for monsters.</summary>
    public MatchPlayer? FindPlayer(GameEntity? character) => players.Find(player => player.Character == character && character != null);

    public IEnumerable<MatchPlayer> People => players.Where(player => player.Session != null);

    /// <summary>Whether all have come for whom a seat is kept.</summary>
    public bool IsComplete => People.All(player => player.HasJoined);

    /// <summary>
    /// The rank in the middle of the people here, or of the robots among themselves: nobody is given what most of them haven't opened yet.
    /// </summary>
    public int MedianRank
    {
        get
        {
            var ranks = (People.Any() ? People : players).Select(player => player.Info.Rank).Order().ToList();
            return ranks.Count > 0 ? ranks[ranks.Count / 2] : 1;
        }
    }

    public int Free => match.Game.Info.MaxPlayerCount - players.Count;

    Game Game => match.Game;

    /// <summary>Keeps a seat for a person, who will come with his cookie.</summary>
    /// <param name="side">Below 0 for the one that needs him most.</param>
    public MatchPlayer Reserve(Session session, int side = -1)
    {
        var seat = PlayerInfoFactory.Create<GamePlayerInfo>(session.Player);
        seat.CharacterClassId = session.Player.GetSelectedSkin(seat.CharacterClassId);
        seat.Style = MatchDifficulty.Next(session.Player, Game.Info);
        return Reserve(seat, session, side);
    }

    /// <param name="session">None for a robot.</param>
    public MatchPlayer Reserve(GamePlayerInfo seat, Session? session, int side)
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

        static int CountOn(int side, IEnumerable<MatchPlayer> players) => players.Count(player => player.Info.Faction == side);
    }

    /// <summary>Lets a person in who has shown his cookie, for the first time or again.</summary>
    public void Enter(MatchPlayer player, Link link)
    {
        if (player.Link != link) player.Link?.Close();
        if (!player.HasJoined) AnnouncePlayer(player);
        if (player.Character == null && match.Game.Info.AutoSelectCharacter) SpawnCharacter(player);
        SetBrain(player, mind: null);
        match.UpdateCountdown();
        // He gets the floor as it is now. What has changed in this step only the others are told.
        match.Terrain.BroadcastChanges();
        player.Link = link;
        MatchSnapshot.Show(match, player);
        if (player.Result == null) return;
        player.JoinedAfterEnd = true;
        // Since then he may have got a record that holds the result: added to that, it would tell of levels that he hasn't reached.
        player.Session?.SendRecordWithout(player.Result.AwardDict, player.Info.Rank);
        player.SendResult();
    }

    /// <summary>Tells those who are there of somebody who has come.</summary>
    public void AnnouncePlayer(MatchPlayer player)
    {
        player.HasJoined = true;
        Game.Players[player.Info.PlayerId] = player.Info;
        match.Broadcast(MsgType.GAME_PLAYER_ADD, new PlayerListMsg { PlayerList = [player.Info] });
    }

    /// <summary>Brings a player's character into the match.</summary>
    public void SpawnCharacter(MatchPlayer player)
    {
        if (player.Session == null) player.Info.Rank = MatchDifficulty.RobotRankFor(player);
        if (!player.HasJoined) AnnouncePlayer(player);
        var character = player.Character = CharacterFactory.Create(match, player.Info);
        match.AddWithoutBroadcast(character);
        match.Broadcast(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = character }, except: player);
        match.Send(player, MsgType.GAME_ME_CHARACTER_CREATE, new EntityAppearMsg { Entity = character });
        var score = new CharacterGameData { CharacterId = character.Id, Faction = character.Faction };
        Game.PlayerKillRecorder.AddGameData(score);
        match.Broadcast(MsgType.GAME_DATA_ADD, new GameDataAddMsg { CharacterGameData = score });
        match.Rules.Joined(character);
    }

    /// <summary>Takes a person out. While it is played a robot goes on with his character, so that his side isn't one short.</summary>
    /// <returns>What leaving costs him.</returns>
    public Dictionary<PlayerItemType, int> Leave(MatchPlayer player)
    {
        var punishment = Game.Started && !Game.End ? match.Rules.Punish(player) : [];
        // Who never came is known to nobody.
        if (player.HasJoined) match.Broadcast(MsgType.GAME_PLAYER_REMOVE, new GameIntMsg { Val = player.Info.PlayerId }, except: player);
        player.Link?.CloseSoon();
        (player.Link, player.Session) = (null, null);
        if (Game.Started) HandOverToRobot(player);
        else
        {
            players.Remove(player);
            if (player.Character is { } character) RemoveCharacter(character);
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
            match.Buttons.ReleaseAll(character);
        }
    }

    /// <summary>Looks who is away for how long.</summary>
    public void Step()
    {
        var isForsaken = People.All(player => player.HasJoined && player.Absence > Const.ALL_OFFLINE_DESTROY_GAME_TIMEOUT);
        foreach (var player in People.ToList())
        {
            if (isForsaken || player.Absence > PatienceWith(player)) GiveUp(player);
            else if (Game.Started && player is { Absence: > RobotTakeoverSeconds, Character: not null, Brain: null }) HandOverToRobot(player);
        }
    }

    float PatienceWith(MatchPlayer player)
    {
        if (!player.HasJoined) return Const.START_GAME_CONNECT_TIMEOUT;
        return Game.Started ? Const.GAME_OFFLINE_KICK_TIME : Const.WAIT_OFFLINE_KICK_TIMEOUT;
    }

    /// <summary>Takes out somebody who stays away. If that costs him anything he hears of it in the lobby.</summary>
    void GiveUp(MatchPlayer player)
    {
        var session = player.Session!;
        var punishment = Leave(player);
        if (punishment.Count > 0) session.Push(MsgType.PLAYER_PUNISH, new PlayerAwardMsg { AwardDict = punishment });
    }

    public void RemoveCharacter(CharacterEntity character)
    {
        Game.PlayerKillRecorder.RemoveGameData(character.Id);
        match.Broadcast(MsgType.GAME_DATA_REMOVE, new GameDataRemoveMsg { CharacterId = character.Id });
        match.Rules.Left(character);
        match.Remove(character);
    }

    /// <summary>From now on a robot plays for somebody, until he comes again.</summary>
    public void HandOverToRobot(MatchPlayer player) => SetBrain(player, match.Robots.CreateBrain(player));

    /// <summary>Lets a robot steer a person's character, or gives it back to him.</summary>
    void SetBrain(MatchPlayer player, RobotBrain? mind)
    {
        var isRobot = mind != null;
        player.Brain = mind;
        if (player.Character is not { } character) return;
        match.Buttons.ReleaseAll(character);
        if (character.IsAI == isRobot) return;
        character.IsAI = isRobot;
        match.Movement.Stop(character);
        match.Broadcast(MsgType.GAME_CHARACTER_AI_STATE_UPDATE, new CharacterAIStateUpdateMsg { CharacterId = character.Id, IsAI = isRobot });
    }
}
