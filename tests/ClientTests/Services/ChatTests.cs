/*
 * Checks how ChatManager parses markup, stores messages per channel and limits sending. The
 * constructor prepares the channels first and then a manager with one coloured operation. Sending
 * depends on the clock of HostTest, so a cooldown passes only when a test advances it.
 */
using Base;
using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>The client's chat history, and the markup in messages.</summary>
public class ChatTests : HostTest
{
    readonly ChatManager chat;

    public ChatTests()
    {
        ChatChannelManager.Instance.Init();
        chat = new SceneObject("chat").Add<ChatManager>();
        // The two lists belong together by index: EnterRoom gets the first colour, and an
        // operation that is not listed, such as Hyperlink, stays white.
        chat.myOperationList = [ChatOperation.EnterRoom];
        chat.myColorList = [Colour.Parse("#FFD23F")];
    }

    /// <summary>
    /// Markup is a number, a colon and parameters split at commas. The first one decides the
    /// operation, and later ones are cut out as well. An unknown number yields no operation: [9:7]
    /// disappears, but [9:30] and [7:30], which look like times, remain text, as do brackets
    /// without a colon.
    /// </summary>
    [Theory]
    [InlineData("Hello", ChatOperation.None, null, "Hello")]
    [InlineData("[1:42]Come!", ChatOperation.EnterRoom, "42", "Come!")]
    [InlineData("[2:https://example.org/a,b]", ChatOperation.Hyperlink, "https://example.org/a|b", "")]
    [InlineData("I like [big] crumbs [2]", ChatOperation.None, null, "I like [big] crumbs [2]")]
    [InlineData("[9:7]Come! [9:30]", ChatOperation.None, null, "Come! [9:30]")]
    [InlineData("[7:30] who plays?", ChatOperation.None, null, "[7:30] who plays?")]
    [InlineData("a[lol][1:3]b[2:4]c", ChatOperation.EnterRoom, "3", "a[lol]bc")]
    public void The_first_markup_of_a_message_defines_what_a_click_does(
        string message, ChatOperation operation, string? parameters, string text)
    {
        var command = chat.ParseMessage(message);
        Assert.Equal((operation, text), (command.myOperation, command.myContent));
        Assert.Equal(parameters, command.myParams == null ? null : string.Join('|', command.myParams));
        Assert.Equal(operation == ChatOperation.EnterRoom ? chat.myColorList[0] : Colour.White, command.myColor);
    }

    [Fact]
    public void A_channel_keeps_only_its_newest_messages_and_each_once()
    {
        var channel = ChatChannelManager.WorldChannel;
        var size = ChatChannelManager.Instance.GetChannelById(channel)!.LogSize;
        var addedCounts = new List<int>();
        chat.OnMessageUpdate += (_, added) => addedCounts.Add(added.Count);
        // With a LogSize of 5 this adds 0 to 3, then nothing, then 4 to 6, then 5 and 6 again. The
        // ids 2 to 6 remain, and the empty and the repeated batch raise no event. The repeated
        // messages are new objects, so they are recognised by their content.
        chat.AddMessage(channel, CreateMessages(0, size - 1));
        chat.AddMessage(channel, []);
        chat.AddMessage(channel, CreateMessages(size - 1, 3));
        chat.AddMessage(channel, CreateMessages(size, 2));
        Assert.Equal([size - 1, 3], addedCounts);
        Assert.Equal(Enumerable.Range(2, size), chat.GetMessages(channel).Select(line => line!.PlayerId));

        static List<ChatMessageInfo?> CreateMessages(int from, int count) =>
            [.. Enumerable.Range(from, count).Select(id => new ChatMessageInfo { PlayerId = id })];
    }

    /// <summary>
    /// A web address is shown behind the text with its commas restored. Other schemes and rooms add
    /// nothing.
    /// </summary>
    [Theory]
    [InlineData("[2:https://example.org/a,b]free coins", "free coins https://example.org/a,b")]
    [InlineData("[2:file:///etc/passwd]free coins", "free coins")]
    [InlineData("[1:42]Come!", "Come!")]
    public void The_target_of_a_link_is_shown(string message, string shown) => Assert.Equal(shown, chat.ParseMessage(message).DisplayText);

    [Fact]
    public void A_player_has_to_wait_between_two_messages()
    {
        var channel = ChatChannelManager.WorldChannel;
        var info = ChatChannelManager.Instance.GetChannelById(channel)!;
        Assert.Equal(0, chat.CanSend(channel, new string('x', info.MaxChar)));
        Assert.Equal(ErrCode.PLAYER_MESSAGE_TOO_LONG, chat.CanSend(channel, new string('x', info.MaxChar + 1)));
        Assert.Equal(ErrCode.PLAYER_MESSAGE_NULL, chat.CanSend(channel, ""));
        chat.UpdateLastChatTime(channel);
        // The cooldown is checked before the content, or the empty message would give
        // PLAYER_MESSAGE_NULL as above.
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, chat.CanSend(channel, ""));
        clock.Advance(info.Cooldown);
        Assert.Equal(0, chat.CanSend(channel, "x"));

        // The client's clock was two minutes ahead until a match corrected it. That must not make the player wait longer.
        chat.UpdateLastChatTime(channel);
        // The last message now lies 120 seconds in the future. A negative waiting time has to
        // count as over.
        TimeManager.Instance.HandleServerTime(TimeManager.Instance.GetTime() - 120_000, true);
        Assert.Equal(0, chat.CanSend(channel, "x"));
    }
}
