using Base;
using Client;
using Common;
using Engine;
using EngineTests;

namespace ClientTests.Services;

/// <summary>What the client keeps of the chat, and the markup in its messages.</summary>
public class ChatTests : HostTest
{
    readonly ChatManager chat;

    public ChatTests()
    {
        ChatChannelManager.Instance.Init();
        chat = new SceneObject("chat").Add<ChatManager>();
        (chat.myOperationList, chat.myColorList) = ([ChatOperation.EnterRoom], [Colour.Parse("#FFD23F")]);
    }

    [Theory]
    [InlineData("Hello", ChatOperation.None, null, "Hello")]
    [InlineData("[1:42]Come!", ChatOperation.EnterRoom, "42", "Come!")]
    [InlineData("[2:https://example.org/a,b]", ChatOperation.Hyperlink, "https://example.org/a|b", "")]
    [InlineData("[9]", ChatOperation.None, null, "")]
    [InlineData("[x:7] there", ChatOperation.None, "7", " there")]
    [InlineData("a[1:3]b[2:4]c", ChatOperation.EnterRoom, "3", "abc")]
    [InlineData("[-1:][[1]", ChatOperation.None, "", "[")]
    public void The_first_markup_of_a_message_says_what_a_click_does(string message, ChatOperation operation, string? parameters, string text)
    {
        var command = chat.ParseMessage(message);
        Assert.Equal((operation, parameters, text), (command.myOperation, command.myParams == null ? null : string.Join('|', command.myParams), command.myContent));
        Assert.Equal(operation == ChatOperation.EnterRoom ? chat.myColorList[0] : Colour.White, command.myColor);
    }

    [Fact]
    public void A_channel_keeps_only_its_newest_messages_and_each_once()
    {
        var channel = ChatChannelManager.WorldChannel;
        var size = ChatChannelManager.Instance.GetChannelById(channel)!.LogSize;
        var told = new List<int>();
        chat.OnMessageUpdate += (_, added) => told.Add(added.Count);
        chat.AddMessage(channel, Lines(0, size - 1));
        chat.AddMessage(channel, []);
        chat.AddMessage(channel, Lines(size - 1, 3));
        chat.AddMessage(channel, Lines(size, 2));
        Assert.Equal([size - 1, 3], told);
        Assert.Equal(Enumerable.Range(2, size), chat.GetMessages(channel).Select(line => line!.PlayerId));

        static List<ChatMessageInfo?> Lines(int from, int count) => [.. Enumerable.Range(from, count).Select(id => new ChatMessageInfo { PlayerId = id })];
    }

    [Fact]
    public void Who_has_just_spoken_has_to_wait()
    {
        var channel = ChatChannelManager.WorldChannel;
        var info = ChatChannelManager.Instance.GetChannelById(channel)!;
        Assert.Equal(0, chat.CanSend(channel, new string('x', info.MaxChar)));
        Assert.Equal(ErrCode.PLAYER_MESSAGE_TOO_LONG, chat.CanSend(channel, new string('x', info.MaxChar + 1)));
        Assert.Equal(ErrCode.PLAYER_MESSAGE_NULL, chat.CanSend(channel, ""));
        chat.UpdateLastChatTime(channel);
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, chat.CanSend(channel, ""));
        clock.Turn(info.Cooldown);
        Assert.Equal(0, chat.CanSend(channel, "x"));
    }
}
