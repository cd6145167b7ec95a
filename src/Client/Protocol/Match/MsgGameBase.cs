using Common;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>
/// Base class for handlers of match messages. A message that arrives before the scene shows the match waits for it; a message that arrives
/// outside a match is dropped. If one handler fails, the others aren't affected.
/// </summary>
public abstract class MsgGameBase
{
    public void OnMessage(NetMessage data)
    {
        if (MeManager.MainGame == null)
        {
            LogUtils.Error($"MsgGameBase while not in game, msg type: {data.data?.GetType().FullName}");
            return;
        }
        MyKeelNetwork.Instance.TestDelay(() => Process((GameMessageData)data.data!));
    }

    protected static Game Game => MeManager.MainGame!;
    protected static GameObjectManager Objects => GameObjectManager.Instance!;

    protected abstract void DoMessage(GameMessageData msg);

    void Process(GameMessageData msg)
    {
        if (msg.NowTime != 0) TimeManager.Instance.HandleServerTime(msg.NowTime, false);
        else Loop.Log.Error($"rep NowTime == 0, rep: {msg.SerializeType}");
        RunWhenShown(() =>
        {
            // Like the server, end the actions whose time is up before handling the message.
            GameObjectManager.Instance?.AdvanceTo(msg.NowTime);
            DoMessage(msg);
        });
    }

    /// <summary>Runs an action now or, if the scene doesn't show the match yet, as soon as it does.</summary>
    internal static void RunWhenShown(Action action)
    {
        // Drop the action if the match has ended during a simulated delay.
        if (MeManager.MainGame is not { } game) return;
        if (game.Applyed) SafeInvoke.Run(action);
        else game.AddDelayMessage(action);
    }
}

/// <summary>Base class for handlers of messages that carry a record of type <typeparamref name="T"/>.</summary>
public abstract class MsgGameBase<T> : MsgGameBase where T : GameMessageData
{
    protected sealed override void DoMessage(GameMessageData msg) => DoMessage((T)msg);

    protected abstract void DoMessage(T msg);
}
