using System.Reflection;
using Common;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>
/// Owns the client's two links: one to the player server, which also leads to the account service, and one to the game server. Late in each
/// frame both hand on what has arrived, the player link first.
/// </summary>
public sealed class MyKeelNetwork : Component
{
    const int FrameRate = 30;

    /// <summary>An action whose server time is this near runs at once.</summary>
    const int ImmediateThresholdMs = 30;

    readonly Queue<(double Due, Action Action)> scheduledActions = new(), delayedActions = new();
    double lastTime;

    /// <summary>Bounds in seconds of a delay that is put on game messages to try out slow networks.</summary>
    public float myMinTestDelay, myMaxTestDelay;

    public static MyKeelNetwork Instance { get; private set; } = null!;

    public KeelNetwork PlayerNetwork { get; private set; } = null!;
    public KeelNetwork GameNetwork { get; private set; } = null!;

    /// <summary>Seconds from the end of the last round of messages to the beginning of this one.</summary>
    public float LastDeltaTime { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        PlayerNetwork = new KeelNetwork(Config(dpMode: 0));
        GameNetwork = new KeelNetwork(Config(dpMode: 2));
        NetMessageRegister.Instance.SetupSerializer(new NetMessageSerializer());
        this.Listen(typeof(Loop), nameof(Loop.Quitting), KeelNetwork.Quit);

        static NetConfig Config(int dpMode) => new() { port = 9222, dpMode = dpMode, connectTimeOut = 5 };
    }

    protected override void WhenStarted()
    {
        Time.TargetFrameRate = FrameRate;
        foreach (var type in typeof(MyKeelNetwork).Assembly.GetTypes())
        {
            if (type.GetCustomAttribute<MessageHandlerAttribute>() is not { } handler) continue;
            var method = type.GetMethod("OnMessage", [typeof(NetMessage)])!;
            var listener = method.CreateDelegate<NetCore.MessageListener>(method.IsStatic ? null : Activator.CreateInstance(type));
            (handler.Source == MessageSource.Player ? PlayerNetwork : GameNetwork).RegisterUsrMessage(handler.MsgType, message =>
            {
                LogUtils.Info(type.Name);
                listener(message);
            });
        }
    }

    protected override void LateFrame()
    {
        LastDeltaTime = (float)(Time.RealSeconds - lastTime);
        Host.Current.LastDeltaTime = LastDeltaTime;
        PlayerNetwork.Update();
        GameNetwork.Update();
        RunDue(delayedActions);
        RunDue(scheduledActions);
        lastTime = Time.RealSeconds;
    }

    protected override void WhenDestroyed()
    {
        PlayerNetwork.Close();
        GameNetwork.Close();
    }

    /// <summary>Runs what a game message does: at once, or after the delay that is being tried out.</summary>
    public void TestDelay(Action action)
    {
        if (myMaxTestDelay <= 0) action();
        else delayedActions.Enqueue((Time.RealSeconds + RandomUtils.Range(myMinTestDelay, myMaxTestDelay), action));
    }

    /// <summary>Runs an action when the game clock has come to its server time. It takes all that wait before it along.</summary>
    public void HandleAction(long serverTime, Action action)
    {
        var ahead = serverTime - TimeManager.Instance.GetTime() - ImmediateThresholdMs;
        if (ahead > 0)
        {
            scheduledActions.Enqueue((Time.RealSeconds + ahead / 1000.0, action));
            return;
        }
        DoAllBehaviours();
        action();
    }

    /// <summary>Runs all that still waits for its server time.</summary>
    public void DoAllBehaviours()
    {
        while (scheduledActions.TryDequeue(out var waiting)) SafeInvoke.Run(waiting.Action);
    }

    /// <summary>Tells the player server of a line in the client's log.</summary>
    public static void HandleEngineLog(string condition, string stackTrace, Base.LogLevel logType)
    {
        const int longest = 512;
        if (logType <= Base.LogLevel.Notice || MeManager.MainPlayer is not { } player) return;
        var text = $"{condition}\n{stackTrace}";
        GameNetUtils.LogRPC(ReqType.CLIENT_LOG, new LogRequest
        {
            LogType = logType == Base.LogLevel.Warning ? LogType.Warn : LogType.Error,
            UserName = player.UserName, Name = player.Name, Msg = text[..Math.Min(text.Length, longest)],
        });
    }

    /// <summary>In order: what is due early waits for what was there before it.</summary>
    static void RunDue(Queue<(double Due, Action Action)> waiting)
    {
        while (waiting.TryPeek(out var first) && Time.RealSeconds >= first.Due)
        {
            waiting.Dequeue();
            SafeInvoke.Run(first.Action);
        }
    }

    /// <summary>Every record tells its own type, so the message's number isn't needed.</summary>
    public sealed class NetMessageSerializer : INetMessageSerializer
    {
        public byte[]? Serialize(int msgType, object data) => SerializeUtils.Serialize((MySerializable)data);

        public object? Deserialize(int msgType, byte[] bytes, int offset, int length) => SerializeUtils.Deserialize(bytes, offset, length);
    }
}
