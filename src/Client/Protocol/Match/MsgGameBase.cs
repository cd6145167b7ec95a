using Common;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>
/// Handles a message of the running match. What comes before the scene shows the match waits for that; what comes outside of one is
/// dropped. A failure ends the one message.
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
            // What is over ends first, as it did on the server.
            GameObjectManager.Instance?.AdvanceTo(msg.NowTime);
            DoMessage(msg);
        });
    }

    /// <summary>Does something now, or as soon as the scene shows the match.</summary>
    internal static void RunWhenShown(Action work)
    {
        // With a test delay the match may be gone by now.
        if (MeManager.MainGame is not { } game) return;
        if (game.Applyed) SafeInvoke.Run(work);
        else game.AddDelayMessage(work);
    }
}

/// <summary>Handles the messages that carry one kind of record.</summary>
public abstract class MsgGameBase<T> : MsgGameBase where T : GameMessageData
{
    protected sealed override void DoMessage(GameMessageData msg) => DoMessage((T)msg);

    protected abstract void DoMessage(T msg);
}
