using Common;

namespace Server;

/// <summary>
/// The participants of a match. Human players join with their cookie, and may lose the connection and return. A robot controls the
/// character of a player who is away, and keeps it if that player leaves.
/// </summary>
sealed class Seats(Match match)
{
    /// <summary>Time without a connection after which a robot takes over the character.</summary>
    const int RobotTakeoverSeconds = 3;

    readonly List<MatchPlayer> players = [];

    /// <summary>Human players and robots.</summary>
    public IReadOnlyList<MatchPlayer> Players => players;

    /// <summary>Returns the player of a character; null for monsters.</summary>
    public MatchPlayer? FindPlayer(GameEntity? character) => players.Find(player => player.Character == character && character != null);

    public IEnumerable<MatchPlayer> People => players.Where(player => player.Session != null);

    /// <summary>Whether all human players with a seat have joined.</summary>
    public bool IsComplete => People.All(player => player.HasJoined);

    /// <summary>
    /// Median rank of the human players, or of the robots if there are no humans. It decides which items appear, so that nobody gets
    /// something that most players haven't unlocked.
    /// </summary>
    public int MedianRank
    {
        get
        {
            var ranks = (People.Any() ? People : players).Select(player => player.Info.Rank).Order().ToList();
            return ranks.Count > 0 ? ranks[ranks.Count / 2] : 1;
        }
    }

    public int FreeCount => match.Game.Info.MaxPlayerCount - players.Count;

    Game Game => match.Game;

    /// <summary>Reserves a seat for a human player, who will connect with their cookie.</summary>
    /// <param name="side">Negative for the side that needs players most.</param>
    public MatchPlayer Reserve(Session session, int side = -1)
    {
        var info = PlayerInfoFactory.Create<GamePlayerInfo>(session.Player);
        info.CharacterClassId = session.Player.GetSelectedSkin(info.CharacterClassId);
        info.Style = MatchDifficulty.GetNextStyle(session.Player, Game.Info);
        return Reserve(info, session, side);
    }

    /// <param name="session">Null for a robot.</param>
    public MatchPlayer Reserve(GamePlayerInfo info, Session? session, int side)
    {
        info.Faction = side >= 0 ? side : FindSmallestSide();
        match.Rules.Prepare(info);
        var player = new MatchPlayer(match, info, session);
        players.Add(player);
        return player;
    }

    /// <summary>
    /// Returns the side with the fewest human players and then the fewest players in total. Toys are updated in the order in which they
    /// join, so this also keeps the toys of one side from all being updated before those of the other.
    /// </summary>
    int FindSmallestSide()
    {
        var capacities = Game.Info.FactionPlayerCount;
        var openSides = Game.Info.Factions.Where(side => CountOn(side, players) < capacities[side]);
        return openSides.MinBy(side => (CountOn(side, People), CountOn(side, players)));

        static int CountOn(int side, IEnumerable<MatchPlayer> players) => players.Count(player => player.Info.Faction == side);
    }

    /// <summary>Lets in a human player who has presented the right cookie, for the first time or again.</summary>
    public void Enter(MatchPlayer player, Link link)
    {
        if (player.Link != link) player.Link?.Close();
        AnnouncePlayer(player);
        player.HasJoined = true;
        if (player.Character == null && match.Game.Info.AutoSelectCharacter) SpawnCharacter(player);
        SetBrain(player, brain: null);
        match.UpdateCountdown();
        // The player will receive the current terrain, so changes from this step only go to the others.
        match.Terrain.BroadcastChanges();
        player.Link = link;
        MatchSnapshot.Send(match, player);
        if (player.Result == null) return;
        player.JoinedAfterEnd = true;
        // The client adds the rewards to its record, which may already include them. Send a record without them first, otherwise the client
        // would show levels that the player hasn't reached.
        player.Session?.SendRecordWithout(player.Result.AwardDict, player.Info.Rank);
        player.SendResult();
    }

    /// <summary>Tells the others about a player. Does nothing if they already know.</summary>
    public void AnnouncePlayer(MatchPlayer player)
    {
        if (player.IsAnnounced) return;
        player.IsAnnounced = true;
        Game.Players[player.Info.PlayerId] = player.Info;
        match.Broadcast(MsgType.GAME_PLAYER_ADD, new PlayerListMsg { PlayerList = [player.Info] });
    }

    /// <summary>Creates a player's character and adds it to the match.</summary>
    public void SpawnCharacter(MatchPlayer player)
    {
        if (player.Session == null) player.Info.Rank = MatchDifficulty.GetRobotRank(player);
        AnnouncePlayer(player);
        var character = player.Character = CharacterFactory.Create(match, player.Info);
        match.AddWithoutBroadcast(character);
        match.Broadcast(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = character }, except: player);
        match.Send(player, MsgType.GAME_ME_CHARACTER_CREATE, new EntityAppearMsg { Entity = character });
        var score = new CharacterGameData { CharacterId = character.Id, Faction = character.Faction };
        Game.PlayerKillRecorder.AddGameData(score);
        match.Broadcast(MsgType.GAME_DATA_ADD, new GameDataAddMsg { CharacterGameData = score });
        match.Rules.OnToyAdded(character);
    }

    /// <summary>Removes a human player. During the match, a robot takes over the character so that its side isn't one short.</summary>
    /// <returns>The penalty for leaving.</returns>
    public Dictionary<PlayerItemType, int> Leave(MatchPlayer player)
    {
        var penalty = Game.Started && !Game.End ? match.Rules.ApplyLeavePenalty(player) : [];
        if (player.IsAnnounced) match.Broadcast(MsgType.GAME_PLAYER_REMOVE, new GameIntMsg { Val = player.Info.PlayerId }, except: player);
        player.Link?.CloseSoon();
        (player.Link, player.Session) = (null, null);
        if (Game.Started) HandOverToRobot(player);
        else
        {
            players.Remove(player);
            if (player.Character is { } character) RemoveCharacter(character);
        }
        return penalty;
    }

    /// <summary>Called when a player's connection is lost. The character stops and waits for the player.</summary>
    public void HandleDisconnect(MatchPlayer player)
    {
        player.Link = null;
        if (player.Character is { } character)
        {
            match.Movement.Stop(character);
            match.Buttons.ReleaseAll(character);
        }
    }

    /// <summary>Lets robots take over for players who are away, and removes those who have been away for too long.</summary>
    public void Step()
    {
        var isAbandoned = People.All(player => player.HasJoined && player.SecondsDisconnected > Const.ALL_OFFLINE_DESTROY_GAME_TIMEOUT);
        foreach (var player in People.ToList())
        {
            if (isAbandoned || player.SecondsDisconnected > GetDisconnectTimeout(player)) RemoveAbsentPlayer(player);
            else if (Game.Started && player is { SecondsDisconnected: > RobotTakeoverSeconds, Character: not null, IsRobot: false })
                HandOverToRobot(player);
        }
    }

    float GetDisconnectTimeout(MatchPlayer player)
    {
        if (!player.HasJoined) return Const.START_GAME_CONNECT_TIMEOUT;
        return Game.Started ? Const.GAME_OFFLINE_KICK_TIME : Const.WAIT_OFFLINE_KICK_TIMEOUT;
    }

    /// <summary>Removes a player who stays away. If there is a penalty, the player is notified in the lobby.</summary>
    void RemoveAbsentPlayer(MatchPlayer player)
    {
        var session = player.Session!;
        var penalty = Leave(player);
        if (penalty.Count > 0) session.Push(MsgType.PLAYER_PUNISH, new PlayerAwardMsg { AwardDict = penalty });
    }

    public void RemoveCharacter(CharacterEntity character)
    {
        Game.PlayerKillRecorder.RemoveGameData(character.Id);
        match.Broadcast(MsgType.GAME_DATA_REMOVE, new GameDataRemoveMsg { CharacterId = character.Id });
        match.Rules.OnToyRemoved(character);
        match.Remove(character);
    }

    /// <summary>Lets a robot play for a player until they return.</summary>
    public void HandOverToRobot(MatchPlayer player) => SetBrain(player, match.Robots.CreateBrain(player));

    /// <summary>Gives a player's character to a robot, or back to the player.</summary>
    void SetBrain(MatchPlayer player, RobotBrain? brain)
    {
        var isRobot = brain != null;
        player.Brain = brain;
        if (player.Character is not { } character) return;
        // The player may have released the keys while the connection was dead.
        match.Buttons.ReleaseAll(character);
        match.Movement.Stop(character);
        if (character.IsAI == isRobot) return;
        character.IsAI = isRobot;
        match.Broadcast(
            MsgType.GAME_CHARACTER_AI_STATE_UPDATE, new CharacterAIStateUpdateMsg { CharacterId = character.Id, IsAI = isRobot });
    }
}
