using System.Reflection;
using Common;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>
/// Owns the client's two connections: one to the player server, which is also used for the account service, and one to the game server.
/// Both deliver their messages late in each frame, the player server's first.
/// </summary>
public sealed class MyKeelNetwork : Component
{
    const int FrameRate = 30;

    /// <summary>Actions that are due within this time run immediately.</summary>
    const int ImmediateThresholdMs = 30;

    readonly Queue<(double Due, Action Action)> scheduledActions = new(), delayedActions = new();
    double lastUpdateTime;

    /// <summary>The range of an artificial delay of game messages, in seconds, to simulate slow networks.</summary>
    public float myMinTestDelay, myMaxTestDelay;

    public static MyKeelNetwork Instance { get; private set; } = null!;

    public KeelNetwork PlayerNetwork { get; private set; } = null!;
    public KeelNetwork GameNetwork { get; private set; } = null!;

    /// <summary>Seconds between the end of the previous message update and the start of this one.</summary>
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
                // During a match, the other handlers get so many messages that they would fill the log.
                if (method.IsStatic) LogUtils.Info(type.Name);
                listener(message);
            });
        }
    }

    protected override void LateFrame()
    {
        LastDeltaTime = (float)(Time.RealSeconds - lastUpdateTime);
        Host.Current.LastDeltaTime = LastDeltaTime;
        PlayerNetwork.Update();
        GameNetwork.Update();
        RunDue(delayedActions);
        RunDue(scheduledActions);
        lastUpdateTime = Time.RealSeconds;
    }

    protected override void WhenDestroyed()
    {
        PlayerNetwork.Close();
        GameNetwork.Close();
    }

    /// <summary>Runs the reaction to a game message, immediately or after the simulated delay.</summary>
    public void TestDelay(Action action)
    {
        if (myMaxTestDelay <= 0) action();
        else delayedActions.Enqueue((Time.RealSeconds + RandomUtils.Range(myMinTestDelay, myMaxTestDelay), action));
    }

    /// <summary>
    /// Runs an action when the game clock reaches its server time. If it already has, all waiting actions run first, to keep the order.
    /// </summary>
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

    /// <summary>Runs all actions that are still waiting for their server time.</summary>
    public void DoAllBehaviours()
    {
        while (scheduledActions.TryDequeue(out var scheduled)) SafeInvoke.Run(scheduled.Action);
    }

    /// <summary>Sends a warning or an error from the client's log to the player server.</summary>
    public static void HandleEngineLog(string condition, string stackTrace, Base.LogLevel logType)
    {
        const int maxLength = 512;
        if (logType <= Base.LogLevel.Notice || MeManager.MainPlayer is not { } player) return;
        var text = $"{condition}\n{stackTrace}";
        GameNetUtils.LogRPC(ReqType.CLIENT_LOG, new LogRequest
        {
            LogType = logType == Base.LogLevel.Warning ? LogType.Warn : LogType.Error,
            UserName = player.UserName, Name = player.Name, Msg = text[..Math.Min(text.Length, maxLength)],
        });
    }

    /// <summary>
    /// Runs the actions that are due, in queue order. An action that isn't due yet also holds back the actions behind it.
    /// </summary>
    static void RunDue(Queue<(double Due, Action Action)> queue)
    {
        while (queue.TryPeek(out var nextAction) && Time.RealSeconds >= nextAction.Due)
        {
            queue.Dequeue();
            SafeInvoke.Run(nextAction.Action);
        }
    }

    /// <summary>Ignores the message type, because each record contains its own type.</summary>
    public sealed class NetMessageSerializer : INetMessageSerializer
    {
        public byte[]? Serialize(int msgType, object data) => SerializeUtils.Serialize((MySerializable)data);

        public object? Deserialize(int msgType, byte[] bytes, int offset, int length) => SerializeUtils.Deserialize(bytes, offset, length);
    }
}
