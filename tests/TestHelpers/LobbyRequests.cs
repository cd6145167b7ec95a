using Common;

namespace TestHelpers;

/// <summary>
/// Requests to the lobby. Unless stated otherwise, an int is the server's result code: 0, or the reason for a refusal.
/// </summary>
static class LobbyRequests
{
    extension(TestPlayer player)
    {
        public int Rename(string name) => player.Do(ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = name });

        /// <summary>Awards items to the player. Works for game masters only.</summary>
        public int Award(PlayerItemType item, int amount) =>
            player.Do(ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest { AwardDict = new() { [item] = amount } });

        public PlayerOpenChestResponse OpenChest() =>
            player.Get<PlayerOpenChestResponse>(ReqType.PLAYER_OPEN_CHEST, new PlayerOpenChestRequest());

        /// <summary>Buys a toy or a skin.</summary>
        public int Buy(int classId) => player.Do(ReqType.PLAYER_COLLECTION_ACTIVE, new PlayerCollectionActiveRequest { Id = classId });

        public int StartGame(int mode = 10) => player.Do(ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = mode });

        /// <returns>The penalty for leaving.</returns>
        public Dictionary<PlayerItemType, int> ExitGame() => player.Get<PlayerExitGameResponse>(ReqType.PLAYER_EXIT_GAME).PunishDict;

        public int SubscribeToChat(uint channel) =>
            player.Do(ReqType.PLAYER_CHAT_SUBSCRIBE, new PlayerChatSubscribeRequest { ChannelID = channel });

        public int Say(string message, uint channel = 0) =>
            player.Do(ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { ChannelID = channel, Content = message });

        /// <returns>The team's id.</returns>
        public int CreateTeam(int faction = 0, bool isPrivate = false)
        {
            var request = new PlayerTeamCreateRequest { GameClassId = 10, Faction = faction, IsPrivate = isPrivate };
            Assert.Equal(0, player.Do(ReqType.PLAYER_TEAM_CREATE, request));
            player.Until(() => player.Team != null);
            return player.Team!.Id;
        }

        /// <summary>Creates a team with others. All need enough experience for teams.</summary>
        /// <returns>The team's id.</returns>
        public int TeamUp(params TestPlayer[] others)
        {
            var id = player.CreateTeam();
            foreach (var other in others) other.JoinTeam(id);
            player.Until(() => others.All(other => player.Team!.FindPlayerInfo(other.Id) != null));
            return id;
        }

        public Team JoinTeam(int team) =>
            player.Get<TeamResponse>(ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = team }).Team!;

        public int TryJoinTeam(int team) => player.Do(ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = team });

        public int LeaveTeam() => player.Do(ReqType.PLAYER_TEAM_LEAVE);

        public int Invite(int guest) => player.Do(ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest { TargetPlayerId = guest });

        public int Kick(int member) => player.Do(ReqType.PLAYER_TEAM_KICK, new PlayerTeamKickRequest { TargetPlayerId = member });

        public int AddRobot(int faction) => player.Do(ReqType.PLAYER_TEAM_ADD_ROBOT, new PlayerTeamAddRobotRequest { Faction = faction });

        public int Sit(int faction, int seat) =>
            player.Do(ReqType.PLAYER_TEAM_SIT, new PlayerTeamSitRequest { Faction = faction, Index = seat });

        /// <summary>Asks another member to swap seats.</summary>
        public int RequestSeat(int faction, int seat) =>
            player.Do(ReqType.PLAYER_TEAM_ASK_SIT, new PlayerTeamSitRequest { Faction = faction, Index = seat });

        /// <summary>Swaps seats with a member who has asked for it.</summary>
        public int SwitchSeats(int member) =>
            player.Do(ReqType.PLAYER_TEAM_SWITCH, new PlayerTeamSwitchRequest { TargetPlayerId = member });

        public int StartTeam() => player.Do(ReqType.PLAYER_TEAM_START_GAME);

        /// <summary>Starts the team's match, which the leader and the other player still have to enter.</summary>
        public (MatchClient Leader, MatchClient Other) CreateMatch(TestPlayer other)
        {
            Assert.Equal(0, player.StartTeam());
            player.Until(() => player.Pushed.Concat(other.Pushed).Count(push => push.Type == MsgType.LOBBY_GAME_START) == 2);
            return (new MatchClient(player), new MatchClient(other));
        }

        /// <summary>Starts the team's match, enters it with both players and waits until it has begun.</summary>
        public (MatchClient Leader, MatchClient Other) StartMatch(TestPlayer other)
        {
            var (first, second) = player.CreateMatch(other);
            first.Enter();
            second.Enter();
            player.Until(() => first.Game.Started && second.Game.Started);
            return (first, second);
        }
    }
}
