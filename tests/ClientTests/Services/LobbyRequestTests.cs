using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>Requests from the lobby, tested against a real server.</summary>
public class LobbyRequestTests
{
    [Fact]
    public void Server_and_client_agree_on_team_and_chat()
    {
        using var game = new RunningGame();
        game.LogIn();
        var me = MeManager.MainPlayer!;
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        OperPlayerTeamCreate.DoOperation(10, false, -1);
        game.Until(() => MeManager.MainTeam != null, "The team");
        Assert.Equal(me.Id, MeManager.MainTeam!.TeamLeaderId);
        MeManager.MainTeam.FindPlayerInfo(me.Id, out var row, out var seat, out _);
        OperPlayerTeamSit.DoOperation(seat + 1, row!.Faction);
        var left = 0;
        TeamManager.Instance.OnTeamSit += (_, index) =>
        {
            Assert.Equal(seat + 1, index);
            OperPlayerTeamLeave.DoOperation();
        };
        TeamManager.Instance.OnKicked += () => left++;
        game.Until(() => left > 0, "The end of the team");
        Assert.Null(MeManager.MainTeam);

        var lines = new List<string>();
        ChatManager.Instance.OnMessageUpdate += (_, added) => lines.AddRange(added.Select(line => line!.Content));
        OperPlayerChatSubscribe.DoOperation(ChatChannelManager.WorldChannel);
        game.Run(1);
        OperPlayerChatSendMessage.DoOperation(ChatChannelManager.WorldChannel, "  Hello  ");
        game.Until(() => lines.Count > 0, "The player's message");
        Assert.Equal(["Hello"], lines);

        var players = new List<PlayerBriefInfo>();
        TopManager.Instance.GetPlayerBriefList([me.Id, 999999, me.Id], players.AddRange);
        game.Until(() => players.Count > 0, "The player's own card");
        Assert.Equal([me.Id, me.Id], players.Select(player => player.Id));
    }

    [Fact]
    public void A_gender_that_the_server_refuses_is_not_shown()
    {
        using var game = new RunningGame();
        game.LogIn();
        var choice = new SceneObject("choice") { Active = false };
        choice.Add<ToggleGroupDispatcher>().myGroup = choice.Add<ToggleGroup>();
        var toggles = new[] { GenderType.Female, GenderType.Male, (GenderType)7 }.Select(gender =>
        {
            var option = new SceneObject($"{gender}", choice).Add<SexToggleObject>();
            option.myToggle = option.Obj.Add<Toggle>();
            option.Sex = gender;
            return option.myToggle;
        }).ToArray();
        choice.Active = true;
        game.Run(0.1);

        toggles[1].IsOn = true;
        game.Run(0.5);
        toggles[2].IsOn = true;
        game.Run(0.5);
        Assert.Equal(GenderType.Male, MeManager.MainPlayer!.Gender);
        Assert.Equal([false, true, false], toggles.Select(toggle => toggle.IsOn));
    }

    [Fact]
    public void A_match_can_be_left_even_without_a_server()
    {
        using var game = new RunningGame();
        game.LogIn();
        MeManager.Instance.Game = new Game { Id = 7 };
        game.Network.IsDown = true;
        var answers = new List<int>();
        LobbyManager.Instance.ExitGame((_, errCode) => answers.Add(errCode));
        game.Run(6);
        Assert.Single(answers);
        Assert.Null(MeManager.MainGame);

        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.NoneLink, "The disconnection");
        LobbyManager.Instance.ExitGame((_, errCode) => answers.Add(errCode));
        Assert.Equal(2, answers.Count);
    }

    [Fact]
    public void Being_kicked_from_an_old_match_does_not_end_the_current_one()
    {
        using var game = new RunningGame();
        game.LogIn();
        var kicked = 0;
        MyEventManager.OnGameKickout += Count;
        MeManager.Instance.Game = new Game { Id = 7 };
        var scene = Scenes.Find<LobbyUIRoot>();
        LobbyManager.Instance.MsgKickoutGame(new GameKickOutMsg { GameId = 6 });
        game.Run(0.5);
        Assert.Equal((1, 7, scene), (kicked, MeManager.MainGame!.Id, Scenes.Find<LobbyUIRoot>()));
        LobbyManager.Instance.MsgKickoutGame(new GameKickOutMsg { GameId = 7 });
        game.Run(0.5);
        Assert.Equal((2, null), (kicked, MeManager.MainGame));
        Assert.NotSame(scene, Scenes.Find<LobbyUIRoot>());
        MyEventManager.OnGameKickout -= Count;

        void Count() => kicked++;
    }
}
