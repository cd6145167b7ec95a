using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Common;
using KeelNetClient;
using KeelNetExt;
using static KeelNetClient.NetCore;
using ErrCode = Common.ErrCode;

namespace Server;

/// <summary>
/// A single process that runs all services: accounts, players and matches. One thread does everything in steps, thirty per second. Only
/// sockets, password hashes and image files use other threads, which hand over their results through queues.
/// </summary>
public sealed partial class PracticeServer : IDisposable
{
    public const int StepsPerSecond = 30;

    static readonly TimeSpan MaxDelay = TimeSpan.FromSeconds(1), RepeatedErrorInterval = TimeSpan.FromMinutes(1);

    readonly Host host;
    readonly DataFolderLock folderLock;
    readonly Outbox outbox = new();
    readonly Sessions sessions;
    readonly PasswordHasher passwords;
    readonly AccountRequests accounts;
    readonly PictureFolder pictures;

    readonly ConcurrentQueue<(Link, NetMessage?)> inbox = new();
    readonly ConcurrentQueue<Action> postedActions = new();
    readonly DisconnectLog disconnectLog = new();
    readonly List<ITransport> transports = [];
    readonly List<TransportThread> transportThreads = [];
    Thread? loopThread;
    volatile bool stopped;
    int stepCount;
    string lastError = "";
    long lastErrorTime;

    /// <summary>Opens the data and starts listening, but does nothing else until <see cref="Step"/> is called.</summary>
    /// <exception cref="DataInUseException">Another server uses the same data.</exception>
    /// <exception cref="IOException">The data can't be read or written, or the server can't listen on its port.</exception>
    public PracticeServer(ServerOptions options)
    {
        var caller = Host.Current;
        host = new Host { Time = options.Time, Log = options.Log, Random = options.Random, Content = caller.Content };
        Host.Current = host;
        try
        {
            DataFolder = Path.GetFullPath(options.DataFolder);
            folderLock = new DataFolderLock(DataFolder);
            LoadTables();

            Store = DataStore.Open(Path.Combine(DataFolder, "server.db"));
            RobotAccounts.CreateMissing(Store.Accounts);
            // The experience that each level needs may have changed since the data was saved.
            foreach (var account in Store.Accounts.All) account.Player.UpdateLevel();
            Store.Commit();
            sessions = new Sessions(Store, outbox);
            passwords = new PasswordHasher(postedActions.Enqueue, isSynchronous: options.Network != null);
            accounts = new AccountRequests(Store, sessions, passwords, options, AnswerLate);
            Matches = new Matches(Store, sessions, outbox, options);
            pictures = new PictureFolder(
                Path.Combine(DataFolder, "pictures"), postedActions.Enqueue, isSynchronous: options.Network != null);
            Lobby = new Lobby(Store, sessions, Matches, pictures, Path.Combine(DataFolder, "notices.csv"), AnswerLate);
            Address = Listen(options);
            folderLock.WriteServerInfo(Address.Port, options.IsDedicated);
        }
        catch
        {
            // Release the port and the data, so that another attempt can use them.
            StopListening();
            passwords?.Dispose();
            Store?.Dispose();
            folderLock?.Dispose();
            throw;
        }
        finally
        {
            Host.Current = caller;
        }
    }

    /// <summary>The address for all connections, over TCP and over KCP.</summary>
    public IPEndPoint Address { get; }

    public string DataFolder { get; }

    internal DataStore Store { get; }
    internal Lobby Lobby { get; }
    internal Matches Matches { get; }

    /// <summary>
    /// Whether a match is running that a long step would disturb. Matches that are over don't count: if the disk is full, their rewards can
    /// only be saved after maintenance has freed some space.
    /// </summary>
    bool IsPlaying => Matches.Running.Any(match => !match.IsClosed);

    /// <summary>Starts a server that runs on its own thread until it is disposed of.</summary>
    public static PracticeServer Start(ServerOptions options)
    {
        var server = new PracticeServer(options);
        server.loopThread = new Thread(server.Run) { Name = "Server", IsBackground = true };
        server.loopThread.Start();
        return server;
    }

    /// <summary>Handles all messages that have arrived since the last step, and advances all matches.</summary>
    public void Step()
    {
        var caller = Host.Current;
        Host.Current = host;
        foreach (var transport in transports) transport.Step(0);
        while (postedActions.TryDequeue(out var action)) action();
        while (inbox.TryDequeue(out var item)) HandleMessage(item.Item1, item.Item2);
        Matches.Step((work, isPlay) => RunTransaction(work, keepsMatchMessages: isPlay));
        stepCount++;
        if (stepCount % StepsPerSecond == 0)
        {
            RunTransaction(StepEachSecond);
            // This takes a moment, which would disturb a match.
            if (!IsPlaying) RunTransaction(Store.Maintain);
        }
        Host.Current = caller;
    }

    void StepEachSecond()
    {
        // Clients compare server times with the time of day, so the clock follows it, except during matches, when it mustn't jump.
        if (!IsPlaying) host.Clock.SyncWithSystemClock();
        sessions.Step();
        Lobby.Step();
        folderLock.Renew();
    }

    public void Dispose()
    {
        stopped = true;
        loopThread?.Join();
        StopListening();
        passwords.Dispose();
        pictures.Dispose();
        Store.Dispose();
        folderLock.Dispose();
    }

    void Run()
    {
        var period = TimeSpan.FromSeconds(1.0 / StepsPerSecond);
        var next = host.Time.GetTimestamp();
        while (!stopped)
        {
            Step();
            next += (long)(period.TotalSeconds * host.Time.TimestampFrequency);
            var wait = host.Time.GetElapsedTime(host.Time.GetTimestamp(), next);
            if (wait > TimeSpan.Zero) Thread.Sleep(wait);
            // Matches count time in steps, so catch up on steps that a busy machine has delayed, but not on a night in a closed laptop.
            else if (wait < -MaxDelay) next = host.Time.GetTimestamp();
        }
    }

    /// <summary>
    /// Runs an action as a transaction. Its changes are either all saved or all undone, and clients are told only once they are saved.
    /// Changes to a match can't be undone, so messages about them are sent even if the rest fails.
    /// </summary>
    /// <param name="call">
    /// The request that is waiting for the action, if any. It is always answered, because the client can't continue without a reply.
    /// </param>
    /// <param name="keepsMatchMessages">False if messages to a match also report what is saved, such as rewards.</param>
    /// <returns>Whether the action succeeded and its changes were saved.</returns>
    bool RunTransaction(Action action, Call? call = null, bool keepsMatchMessages = true)
    {
        var isDone = false;
        try
        {
            outbox.BeginRequest();
            action();
            Store.Commit();
            isDone = true;
        }
        catch (Exception error)
        {
            LogError(error is IOException ? error.Message : error.ToString());
            if (keepsMatchMessages) outbox.ClearExceptMatches();
            else outbox.Clear();
            Store.Rollback();
            if (call is { } request) outbox.Answer(request, ErrCode.UNHANDLED_EXCEPTION);
        }
        outbox.Send();
        return isDone;
    }

    /// <summary>
    /// Logs an error, but not immediately again if it repeats. While the disk is full, the server tries to save match results in each step.
    /// </summary>
    void LogError(string error)
    {
        if (error == lastError && host.Time.GetElapsedTime(lastErrorTime) < RepeatedErrorInterval) return;
        (lastError, lastErrorTime) = (error, host.Time.GetTimestamp());
        host.Log.Error($"The server ran into an error: {error}");
    }

    void HandleMessage(Link link, NetMessage? message)
    {
        if (message == null) RunTransaction(() => HandleDisconnect(link));
        else if (message.GetSign() == TAG_SIGN.REQUEST)
        {
            var call = new Call(link, message.session);
            RunTransaction(() => HandleRequest(call, message), call);
        }
        else if (message.type == NetMessageType.HEART_BEAT) RunTransaction(() => outbox.Push(link, NetMessageType.HEART_BEAT, null));
    }

    void HandleDisconnect(Link link)
    {
        sessions.HandleDisconnect(link);
        Matches.HandleDisconnect(link);
    }

    void HandleRequest(Call call, NetMessage request)
    {
        var reply = Answer(call, request);
        if (reply != Reply.Later) outbox.Answer(call, reply);
    }

    Reply Answer(Call call, NetMessage message) => (message.handle, call.Link.Session) switch
    {
        (ServiceHandles.Accounts, _) => accounts.Requests.Handle(call, message.type, message.data),
        (ServiceHandles.PlayerManager, _) => sessions.Requests.Handle(call, message.type, message.data),
        (ServiceHandles.Log, { } session) when message.data is LogRequest log => WriteClientLog(session, log),
        (var handle, { } session) when handle == session.Handle => Lobby.Answer(session, call, message.type, message.data),
        _ => Matches.Answer(call, message),
    };

    void AnswerLate(Call call, Func<Reply> work) => RunTransaction(() => outbox.Answer(call, work()), call);

    Reply WriteClientLog(Session session, LogRequest log)
    {
        host.Log.Info($"Client of player {session.Id}, {log.LogType}: {log.Msg}");
        return Reply.Done;
    }

    /// <summary>Loads the tables that the rules need. Errors in a table are logged, and its invalid rows are left out.</summary>
    internal static void LoadTables()
    {
        Action[] tables =
        [
            GameManager.Instance.Init, PlayerRankManager.Instance.Init, PlayerLevelManager.Instance.Init,
            NumericalManager.Instance.Init, EntityLimitManager.Instance.Init, FunctionLimitManager.Instance.Init,
            RewardManager.Instance.Init, WeaponKitManager.Instance.Init, ChatChannelManager.Instance.Init,
            GameEntityManager.Instance.Init, StateMutexManager.Instance.Init,
            StatusCatalogue.Instance.Init, GridTerrainManager.Instance.Init, AnimationManager.Instance.Init,
            EntityWeightManager.Instance.Init, AccessoryMutexManager.Instance.Init, VersionManager.Instance.Init,
        ];
        foreach (var load in tables)
        {
            try
            {
                load();
            }
            catch (ConfigException problem)
            {
                Host.Current.Log.Error(problem.Message);
            }
        }
    }

    IPEndPoint Listen(ServerOptions options)
    {
        if (options.Network != null)
        {
            var memory = new KcpTransport(options.Time, options.Network);
            transports.Add(memory);
            return memory.Listen(new IPEndPoint(options.Address, options.Port), Accept);
        }
        // Players know the port of a dedicated server, so they couldn't find the server on another port.
        var canUseOtherPort = options.Port == 0 || !options.IsDedicated;
        return ListenOnBoth(options.Time, new IPEndPoint(options.Address, options.Port), canUseOtherPort);
    }

    void StopListening()
    {
        foreach (var thread in transportThreads) thread.Dispose();
        foreach (var transport in transports) transport.Dispose();
    }

    /// <summary>Listens on one port for both KCP and TCP, because clients try the same port with both.</summary>
    /// <param name="canUseOtherPort">Whether another port will do if the requested one is taken.</param>
    IPEndPoint ListenOnBoth(TimeProvider time, IPEndPoint endPoint, bool canUseOtherPort)
    {
        for (var attempt = 0; ; attempt++)
        {
            var tcp = new TcpTransport(time);
            var kcp = new KcpTransport(time, new UdpNetwork());
            try
            {
                var address = tcp.Listen(kcp.Listen(endPoint, Accept), Accept);
                transportThreads.Add(new TransportThread("Server TCP", tcp));
                transportThreads.Add(new TransportThread("Server KCP", kcp));
                return address;
            }
            catch (SocketException error)
            {
                // Only the TCP port may be taken, so release the UDP port.
                kcp.Dispose();
                if (!canUseOtherPort || attempt == 10) throw new IOException(Explain(error, endPoint), error);
                endPoint = new IPEndPoint(endPoint.Address, 0);
            }
        }
    }

    static string Explain(SocketException error, IPEndPoint endPoint) => error.SocketErrorCode switch
    {
        SocketError.AddressAlreadyInUse =>
            $"Another program uses port {endPoint.Port}, perhaps another server. Stop it, or choose another port with --port.",
        SocketError.AccessDenied => $"The system doesn't let this user open port {endPoint.Port}. Choose another above 1023 with --port.",
        SocketError.AddressNotAvailable =>
            $"This machine doesn't have the address {endPoint.Address}. To accept players from all networks, use --address 0.0.0.0.",
        _ => $"The server can't listen on {endPoint}: {error.Message}",
    };

    NetEventHandler Accept(Connection connection, IPEndPoint from, IPEndPoint to) =>
        new Link(connection, from, to, inbox, disconnectLog).Handle;
}
