using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The chat of the lobby.</summary>
public sealed class LobbyChatTests : IDisposable
{
    readonly RunningGame game = new();

    public LobbyChatTests()
    {
        Screen.Resize(1280, 720);
        game.LogIn();
    }

    public void Dispose() => game.Dispose();

    void Click(Text text)
    {
        var point = Canvas.ToScreen(text.Obj.Position);
        Input.Push(new(InputKind.PointerDown, 0, point));
        game.Run(0.1);
        Input.Push(new(InputKind.PointerUp, 0, point));
        game.Run(0.5);
    }

    [Fact]
    public void Chat_messages_reach_everybody_and_can_invite_to_a_room()
    {
        var ben = game.NewPlayer("ben").LogIn();
        ChatRoomPanel.Popup([ChatChannelManager.WorldChannel, ChatChannelManager.GMChannel], "Hello!");
        game.Run(0.5);
        var room = Scenes.Find<ChatRoomPanel>()!;
        Assert.Equal([true, true, false], room.myToggleObjets.Select(tab => tab.Active));
        room.mySendBtn.Click();
        // What the player types right after sending must not be lost.
        room.myInputField.Text += "An";
        game.Run(0.5);
        Assert.Equal(("An", true), (room.myInputField.Text, room.myCountdownUIArray[0].Active));

        // A list that shows its newest line scrolls on with each new message.
        for (var i = 0; i < 12; i++)
        {
            ben.Say(i == 11 ? "[1:123]Come!" : $"line {i}");
            game.Run(5.2);
        }
        Assert.Equal((13, true, false), (room.myScrollRect.Count, room.myScrollRect.IsLastVisible, room.myCountdownUIArray[0].Active));
        var invitation = Scenes.All<ChatMessageUnit>().Last(unit => unit.myRoomMark is { ActiveInTree: true });
        Assert.Equal("Come!", invitation.myContentText.Content);
        Click(invitation.myContentText);
        Assert.Equal(LanguageManager.Instance.GetText("join_team_failed"), RunningGame.Message);

        // The lobby shows each message on a single line.
        ben.Say("WHO TOOK MY DUCK HAMMER? I WANT IT BACK, NOW!");
        game.Run(0.5);
        var lines = Scenes.Find<ChatMonitorByTypePanel>()!.Obj.FindAllInChildren<ChatMessageUnit>().Select(line => line.myContentText.Content);
        Assert.Single(lines, line => line.StartsWith("WHO TOOK MY DUCK", StringComparison.Ordinal) && line.EndsWith("...", StringComparison.Ordinal));

        // Only game masters can write to the news channel.
        foreach (var isGameMaster in new[] { false, true })
        {
            MeManager.MainPlayer!.IsGM = isGameMaster;
            room.myToggleGroup.CurrentSelect = room.myToggleObjets[0];
            room.myToggleGroup.CurrentSelect = room.myToggleObjets[1];
            game.Run(0.1);
            Assert.Equal(isGameMaster, room.mySendArea.Active);
        }
        const string news = "A new toy has moved in, and it throws everything that it finds. Come and see!";
        room.myInputField.Text = news;
        room.mySendBtn.Click();
        game.Run(0.5);
        Assert.Equal(news, ChatManager.Instance.GetMessages(ChatChannelManager.GMChannel).Single()!.Content);

        // The button that advertises a room suggests a plain text, but the message that is sent still leads to the room.
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 100 });
        game.Run(0.3);
        MatchLauncher.CreateTeam(MatchLauncher.Modes[0]);
        game.Until(() => Scenes.Find<TeamPanel>() != null, "The room");
        Scenes.Find<TeamPanel>()!.myPublishRoomIDBtn.Click();
        game.Run(0.5);
        var number = MeManager.MainTeam!.Id;
        Assert.Equal($"Join us for a match! Room {number}", room.myInputField.Text);
        room.mySendBtn.Click();
        game.Run(0.5);
        var last = ChatManager.Instance.GetMessages(ChatChannelManager.WorldChannel)[^1]!;
        Assert.Equal($"[1:{number}]Join us for a match! Room {number}", last.Content);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_click_on_a_message_in_the_lobby_either_follows_its_invitation_or_opens_the_chat()
    {
        var ben = game.NewPlayer("ben").LogIn();
        ben.Rename("Ben");
        ben.Say("Who wants to play?");
        game.Run(6);
        ben.Say("[1:123]Come!");
        LobbyUIRoot.Instance!.ShowRootPanel();
        game.Run(1);
        ClickName("Come!");
        Assert.Equal((LanguageManager.Instance.GetText("join_team_failed"), null), (RunningGame.Message, Scenes.Find<ChatRoomPanel>()));
        WindowManager.Instance.CloseAll();
        game.Run(0.5);
        ClickName("Who wants to play?");
        Assert.NotNull(Scenes.Find<ChatRoomPanel>());
        Assert.Empty(game.Errors);

        void ClickName(string message) => Click(Scenes.Find<ChatMonitorByTypePanel>()!.Obj.FindAllInChildren<ChatMessageUnit>()
            .Single(line => line.myContentText.Content == message).myNameText!);
    }

    [Fact]
    public void A_player_who_enters_the_lobby_while_disconnected_gets_the_chat_after_reconnecting()
    {
        var ben = game.NewPlayer("ben").LogIn();
        // The player comes from a match, during which the client isn't subscribed to the chat. Nothing else has changed, so the server
        // won't send the player's record again.
        OperPlayerChatUnsubscribe.DoOperation(ChatChannelManager.WorldChannel);
        game.Run(5);
        game.Network.IsDown = true;
        game.Until(() => ConnectManager.Instance.Status != ConnectStatus.Success, "The disconnection");
        new SceneObject("talk").Add<ChatMonitor>().myChannels = [ChatChannelType.World];
        game.Run(0.1);
        game.Network.IsDown = false;
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success, "The connection");
        Assert.Equal(0, ben.Connect());
        ben.Say("Hello!");
        game.Run(1);
        Assert.Equal("Hello!", Assert.Single(ChatManager.Instance.GetMessages(ChatChannelManager.WorldChannel))!.Content);
    }
}
