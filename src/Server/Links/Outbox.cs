using Common;
using KeelNetClient;
using static KeelNetClient.NetCore;

namespace Server;

/// <summary>Messages to clients, held back until the changes that they report have been saved.</summary>
sealed class Outbox
{
    readonly List<(Link To, byte[] Frame, bool IsMatchMessage)> frames = [];

    /// <summary>The index at which to insert the reply to the current request: before all messages that the request has caused.</summary>
    int replyIndex;

    public void BeginRequest() => replyIndex = frames.Count;

    public void Answer(Call call, Reply reply)
    {
        var tag = Tag(call.Id, TAG_SOURCE.SERVICE, TAG_SIGN.REPLY);
        frames.Insert(replyIndex, (call.Link, Frame.ToClient(tag, reply.Code, Write(reply.Data)), false));
        replyIndex++;
    }

    public void Push(Link to, int msgType, MessageData? message) => Push([to], msgType, message);

    /// <summary>Sends the same message to several clients, serialising it only once.</summary>
    public void Push(IEnumerable<Link> to, int msgType, MessageData? message)
    {
        byte[]? frame = null;
        foreach (var link in to)
        {
            frame ??= Frame.ToClient(msgType, 0, Write(message));
            frames.Add((link, frame, link.Player != null));
        }
    }

    public void Send()
    {
        foreach (var (to, frame, _) in frames)
        {
            if (frame.Length <= Frame.MaxLength) to.Send(frame);
            else Host.Current.Log.Error($"A frame of {frame.Length} bytes is too long, so it isn't sent.");
        }
        Clear();
    }

    public void Clear()
    {
        frames.Clear();
        replyIndex = 0;
    }

    /// <summary>Removes all messages except those to players in a match.</summary>
    public void ClearExceptMatches()
    {
        replyIndex = frames.Take(replyIndex).Count(frame => frame.IsMatchMessage);
        frames.RemoveAll(frame => !frame.IsMatchMessage);
    }

    static byte[]? Write(MySerializable? record) => record == null ? null : SerializeUtils.Serialize(record);
}
