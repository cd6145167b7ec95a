using Common;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>
/// Handles a message of the running match. A message that arrives before the scene shows the match waits for it; a message that arrives
/// outside a match is dropped. If handling one message fails, the others aren't affected.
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
            // Actions whose time is up end before the message is handled, as on the server.
            GameObjectManager.Instance?.AdvanceTo(msg.NowTime);
            DoMessage(msg);
        });
    }

    /// <summary>Runs an action now or, if the scene doesn't show the match yet, as soon as it does.</summary>
    internal static void RunWhenShown(Action action)
    {
        // With a simulated delay, the match may be gone by now.
        if (MeManager.MainGame is not { } game) return;
        if (game.Applyed) SafeInvoke.Run(action);
        else game.AddDelayMessage(action);
    }
}

/// <summary>Handles a message that carries a record of type <typeparamref name="T"/>.</summary>
public abstract class MsgGameBase<T> : MsgGameBase where T : GameMessageData
{
    protected sealed override void DoMessage(GameMessageData msg) => DoMessage((T)msg);

    protected abstract void DoMessage(T msg);
}
