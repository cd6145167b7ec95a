using System.Collections.Concurrent;
using Common;

namespace KeelNetClient;

/// <summary>Passes messages from the transport's thread to the game's thread.</summary>
public sealed class NetMessageQueue(NetCore.MessageListener listener)
{
    readonly ConcurrentQueue<NetMessage> messages = new();
    NetCore.MessageListener? listener = listener;

    public void Push(NetMessage msg) => messages.Enqueue(msg);

    public void RegisterListener(NetCore.MessageListener newListener) => listener = newListener;

    /// <summary>Drops all further messages, including those that are already queued.</summary>
    public void UnRegisterListener() => listener = null;

    public void Update()
    {
        while (messages.TryDequeue(out var message))
        {
            try
            {
                listener?.Invoke(message);
            }
            catch (Exception error)
            {
                Host.Current.Log.Error($"消息处理出现错误: {error}");
            }
        }
    }
}
