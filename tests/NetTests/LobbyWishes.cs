using Common;

namespace NetTests;

/// <summary>What players ask of the lobby. Where a number comes back it is the server's answer: 0, or why not.</summary>
static class LobbyWishes
{
    extension(LinkPlayer player)
    {
        public int Rename(string name) => player.Do(ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = name });

        /// <summary>Only game masters get something by asking.</summary>
        public int Award(PlayerItemType item, int amount) =>
            player.Do(ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest { AwardDict = new() { [item] = amount } });

        public PlayerOpenChestResponse OpenChest() =>
            player.Get<PlayerOpenChestResponse>(ReqType.PLAYER_OPEN_CHEST, new PlayerOpenChestRequest());

        /// <summary>Buys a toy or a look.</summary>
        public int Buy(int thing) => player.Do(ReqType.PLAYER_COLLECTION_ACTIVE, new PlayerCollectionActiveRequest { Id = thing });

        public int StartGame(int mode = 10) => player.Do(ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = mode });

        /// <returns>What it costs him.</returns>
        public Dictionary<PlayerItemType, int> ExitGame() => player.Get<PlayerExitGameResponse>(ReqType.PLAYER_EXIT_GAME).PunishDict;

        public int Hear(uint channel) => player.Do(ReqType.PLAYER_CHAT_SUBSCRIBE, new PlayerChatSubscribeRequest { ChannelID = channel });

        public int Say(string line, uint channel = 0) =>
            player.Do(ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { ChannelID = channel, Content = line });

        /// <returns>Its number.</returns>
        public int CreateTeam(int faction = 0, bool isPrivate = false)
        {
            var wish = new PlayerTeamCreateRequest { GameClassId = 10, Faction = faction, IsPrivate = isPrivate };
            Assert.Equal(0, player.Do(ReqType.PLAYER_TEAM_CREATE, wish));
            player.Until(() => player.Team != null);
            return player.Team!.Id;
        }

        /// <summary>Makes a team of people who are grown.</summary>
        /// <returns>Its number.</returns>
        public int TeamUp(params LinkPlayer[] others)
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

        /// <summary>Wants the seat of somebody else.</summary>
        public int AskSeat(int faction, int seat) =>
            player.Do(ReqType.PLAYER_TEAM_ASK_SIT, new PlayerTeamSitRequest { Faction = faction, Index = seat });

        /// <summary>Gives his seat to somebody who has asked for it.</summary>
        public int SwitchSeats(int member) =>
            player.Do(ReqType.PLAYER_TEAM_SWITCH, new PlayerTeamSwitchRequest { TargetPlayerId = member });

        public int StartTeam() => player.Do(ReqType.PLAYER_TEAM_START_GAME);

        /// <summary>The leader and another one are called into their match, and haven't entered it yet.</summary>
        public (MatchClient Leader, MatchClient Other) CallMatch(LinkPlayer other)
        {
            Assert.Equal(0, player.StartTeam());
            player.Until(() => player.Pushed.Concat(other.Pushed).Count(push => push.Type == MsgType.LOBBY_GAME_START) == 2);
            return (new MatchClient(player), new MatchClient(other));
        }

        /// <summary>The leader and another one go into their match and wait until it has begun.</summary>
        public (MatchClient Leader, MatchClient Other) StartMatch(LinkPlayer other)
        {
            var (first, second) = player.CallMatch(other);
            first.Enter();
            second.Enter();
            player.Until(() => first.Game.Started && second.Game.Started);
            return (first, second);
        }
    }
}
