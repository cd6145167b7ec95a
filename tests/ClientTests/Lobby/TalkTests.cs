/*
 * Tests the lobby chat with a real client and a second player, ben, who talks through the same
 * server. The constructor fixes the screen size and logs in, and the tests then alternate between
 * actions and game.Run, which carries messages to the server and back. The first test follows one
 * chat panel through sending, scrolling, room links, the news channel and the invitation from a
 * team. The second checks that a subscription made during an outage is made up for once the link
 * is back.
 */
using Client;
using ClientTests.Services;
using Common;
using Engine;
using NetTests;

namespace ClientTests.Lobby;

/// <summary>What players say to each other in the lobby.</summary>
public sealed class TalkTests : IDisposable
{
    readonly RunningGame game = new();

    public TalkTests()
    {
        // The click on a message below uses screen coordinates, so the layout needs a fixed size.
        Screen.Resize(1280, 720);
        game.LogIn();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Words_reach_everybody_and_may_lead_into_a_room()
    {
        var ben = game.NewPlayer("ben").LogIn();
        ChatRoomPanel.Popup([ChatChannelManager.WorldChannel, ChatChannelManager.GMChannel], "Hello!");
        game.Run(0.5);
        var room = Scenes.Find<ChatRoomPanel>()!;
        // Two channels were passed to Popup, so the third tab is hidden.
        Assert.Equal([true, true, false], room.myToggleObjets.Select(tab => tab.Active));
        room.mySendBtn.Click();
        // Who goes on writing at once loses no letter.
        room.myInputField.Text += "An";
        game.Run(0.5);
        // The field must be emptied by the click itself. If that waited for the answer, "An" would
        // be lost, or "Hello!" would still stand before it.
        Assert.Equal(("An", true), (room.myInputField.Text, room.myCountdownUIArray[0].Active));

        // Whoever reads the newest line follows the talk.
        for (var i = 0; i < 12; i++)
        {
            // The last line carries the mark of room 123. The mark is not part of the shown text,
            // which is only "Come!".
            ben.Say(i == 11 ? "[1:123]Come!" : $"line {i}");
            game.Run(5.2);
        }
        // Twelve lines from ben and the player's own "Hello!" make 13.
        Assert.Equal((13, true, false), (room.myScrollRect.Count, room.myScrollRect.IsLastVisible, room.myCountdownUIArray[0].Active));
        var call = Scenes.All<ChatMessageUnit>().Last(unit => unit.myRoomMark is { ActiveInTree: true });
        Assert.Equal("Come!", call.myContentText.Content);
        MeManager.MainPlayer!.Level = 50;
        var place = Canvas.ToScreen(call.myContentText.Obj.Position);
        // Real pointer events at the place of the text, with a frame between down and up, so that
        // the hit test takes part in the click.
        Input.Push(new(InputKind.PointerDown, 0, place));
        game.Run(0.1);
        Input.Push(new(InputKind.PointerUp, 0, place));
        game.Run(0.5);
        // Room 123 can't be joined, and the message about it proves that the click followed the
        // mark.
        Assert.Equal(LanguageManager.Instance.GetText("join_team_failed"), RunningGame.Message);

        // News can only be read, but by game masters.
        foreach (var isMaster in new[] { false, true })
        {
            MeManager.MainPlayer.IsGM = isMaster;
            // Selecting the first tab in between makes the second a real change. In the second
            // round it is already selected, and the send area might not be updated.
            room.myToggleGroup.CurrentSelect = room.myToggleObjets[0];
            room.myToggleGroup.CurrentSelect = room.myToggleObjets[1];
            game.Run(0.1);
            Assert.Equal(isMaster, room.mySendArea.Active);
        }
        const string news = "A new toy has moved in, and it throws everything that it finds. Come and see!";
        room.myInputField.Text = news;
        room.mySendBtn.Click();
        game.Run(0.5);
        Assert.Equal(news, ChatManager.Instance.GetMessages(ChatChannelManager.GMChannel).Single()!.Content);

        // The megaphone of a room suggests plain words, and they lead there all the same.
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 100 });
        game.Run(0.3);
        MatchLauncher.CreateTeam(MatchLauncher.Modes[0]);
        game.Until(() => Scenes.Find<TeamPanel>() != null, "The room");
        Scenes.Find<TeamPanel>()!.myPublishRoomIDBtn.Click();
        game.Run(0.5);
        var number = MeManager.MainTeam!.Id;
        // This is still the panel found at the start, so it has to survive the move from the lobby
        // into the room.
        Assert.Equal($"Join us for a match! Room {number}", room.myInputField.Text);
        room.mySendBtn.Click();
        game.Run(0.5);
        var last = ChatManager.Instance.GetMessages(ChatChannelManager.WorldChannel)[^1]!;
        // The mark is added on sending and not shown in the field: room 5 would send "[1:5]Join us
        // for a match! Room 5".
        Assert.Equal($"[1:{number}]Join us for a match! Room {number}", last.Content);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_comes_into_the_lobby_while_the_link_is_broken_hears_the_others_later()
    {
        var ben = game.NewPlayer("ben").LogIn();
        // He comes from a match, where nobody listens. Nothing else is new, so the server won't send his record again.
        OperPlayerChatUnsubscribe.DoOperation(ChatChannelManager.WorldChannel);
        game.Run(5);
        game.Network.IsDown = true;
        game.Until(() => ConnectManager.Instance.Status != ConnectStatus.Success, "The gap");
        // The monitor starts while nothing can reach the server, so its subscription has to be
        // repeated after the reconnection.
        new SceneObject("talk").Add<ChatMonitor>().myChannels = [ChatChannelType.World];
        game.Run(0.1);
        game.Network.IsDown = false;
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success, "The link");
        // The outage hit ben as well, so he has to connect again before he can speak.
        Assert.Equal(0, ben.Connect());
        ben.Say("Hello!");
        game.Run(1);
        // Single also rules out a double delivery.
        Assert.Equal("Hello!", Assert.Single(ChatManager.Instance.GetMessages(ChatChannelManager.WorldChannel))!.Content);
    }
}
