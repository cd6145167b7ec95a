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
/// One process that plays all the services: accounts, players and matches. One thread does everything in steps, thirty a second; only
/// sockets and password hashes have threads of their own, which hand over through queues.
/// </summary>
public sealed partial class PracticeServer : IDisposable
{
    public const int StepsPerSecond = 30;

    static readonly TimeSpan MaxDelay = TimeSpan.FromSeconds(1);

    readonly Host host;
    readonly DataFolderLock folderLock;
    readonly Outbox outbox = new();
    readonly Sessions sessions;
    readonly PasswordHasher passwords;
    readonly AccountRequests accounts;
    readonly PictureFolder pictures;

    readonly ConcurrentQueue<(Link, NetMessage?)> inbox = new();
    readonly ConcurrentQueue<Action> posted = new();
    readonly DisconnectLog disconnectLog = new();
    readonly List<ITransport> transports = [];
    readonly List<TransportThread> transportThreads = [];
    Thread? loop;
    volatile bool stopped;
    int steps;

    /// <summary>Opens the data and listens, but does nothing until it is stepped or run.</summary>
    /// <exception cref="DataInUseException">Another server uses the same data.</exception>
    /// <exception cref="IOException">The data can't be read or written, or nobody could reach the server.</exception>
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
            Store.Commit();
            sessions = new Sessions(Store, outbox);
            passwords = new PasswordHasher(posted.Enqueue, atOnce: options.Network != null);
            accounts = new AccountRequests(Store, sessions, passwords, options, AnswerLate);
            Matches = new Matches(Store, sessions, outbox, options);
            pictures = new PictureFolder(Path.Combine(DataFolder, "pictures"), posted.Enqueue, atOnce: options.Network != null);
            Lobby = new Lobby(Store, sessions, Matches, pictures, Path.Combine(DataFolder, "notices.csv"), AnswerLate);
            Address = Listen(options);
            folderLock.WriteServerInfo(Address.Port, options.IsDedicated);
        }
        catch
        {
            // Whoever tries again finds the data free.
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

    /// <summary>Where all links lead, over TCP and over KCP.</summary>
    public IPEndPoint Address { get; }

    public string DataFolder { get; }

    internal DataStore Store { get; }
    internal Lobby Lobby { get; }
    internal Matches Matches { get; }

    /// <summary>Starts a server that runs on its own thread until it is disposed of.</summary>
    public static PracticeServer Start(ServerOptions options)
    {
        var server = new PracticeServer(options);
        server.loop = new Thread(server.Run) { Name = "Server", IsBackground = true };
        server.loop.Start();
        return server;
    }

    /// <summary>Does what has come up since the last step.</summary>
    public void Step()
    {
        var caller = Host.Current;
        Host.Current = host;
        foreach (var transport in transports) transport.Step(0);
        while (posted.TryDequeue(out var action)) action();
        while (inbox.TryDequeue(out var item)) HandleMessage(item.Item1, item.Item2);
        Matches.Step((work, isPlay) => Do(work, isPlay: isPlay));
        steps++;
        if (steps % StepsPerSecond == 0) Do(StepEachSecond);
        Host.Current = caller;
    }

    void StepEachSecond()
    {
        // Players who come compare what they are told with the time of day.
        if (Matches.Running.Count == 0) host.Clock.SyncWithSystemClock();
        sessions.Step();
        Lobby.Step();
        folderLock.Renew();
        if (sessions.Active.Count == 0) Store.Checkpoint();
    }

    public void Dispose()
    {
        stopped = true;
        loop?.Join();
        foreach (var thread in transportThreads) thread.Dispose();
        foreach (var transport in transports) transport.Dispose();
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
            // Matches count their time in steps: what a busy machine has delayed is made up for, but not a night in a closed laptop.
            else if (wait < -MaxDelay) next = host.Time.GetTimestamp();
        }
    }

    /// <summary>
    /// Does one thing wholly or not at all. Only when its changes are written does anybody hear of them. What happens in a match can't be
    /// undone: it is told whatever comes of the rest.
    /// </summary>
    /// <param name="call">Who waits for it. He is answered in any case, since he can't go on before.</param>
    /// <returns>Whether it is done.</returns>
    bool Do(Action action, Call? call = null, bool isPlay = false)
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
            host.Log.Error($"The server could not do something: {(error is IOException ? error.Message : error)}");
            if (!isPlay) outbox.Clear();
            Store.Rollback();
            if (call is { } waiting) outbox.Answer(waiting, ErrCode.UNHANDLED_EXCEPTION);
        }
        outbox.Send();
        return isDone;
    }

    void HandleMessage(Link link, NetMessage? message)
    {
        if (message == null) Do(() => Lose(link));
        else if (message.GetSign() == TAG_SIGN.REQUEST)
        {
            var call = new Call(link, message.session);
            Do(() => HandleRequest(call, message), call, isPlay: link.Player != null);
        }
        else if (message.type == NetMessageType.HEART_BEAT) Do(() => outbox.Push(link, NetMessageType.HEART_BEAT, null));
    }

    void Lose(Link link)
    {
        sessions.Lose(link);
        Matches.Lose(link);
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

    void AnswerLate(Call call, Func<Reply> work) => Do(() => outbox.Answer(call, work()), call);

    Reply WriteClientLog(Session session, LogRequest log)
    {
        host.Log.Info($"Client of player {session.Id}, {log.LogType}: {log.Msg}");
        return Reply.Done;
    }

    /// <summary>Reads the tables that the rules need. A bad one is told of and does without its bad rows.</summary>
    internal static void LoadTables()
    {
        Action[] tables =
        [
            GameManager.Instance.Init, PlayerRankManager.Instance.Init, PlayerLevelManager.Instance.Init,
            NumericalManager.Instance.Init, EntityLimitManager.Instance.Init, FunctionLimitManager.Instance.Init,
            RewardManager.Instance.Init, WeaponKitManager.Instance.Init, ChatChannelManager.Instance.Init,
            IllegalWordManager.Instance.Init, GameEntityManager.Instance.Init, StateMutexManager.Instance.Init,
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
        var tcp = new TcpTransport(options.Time);
        var kcp = new KcpTransport(options.Time, new UdpNetwork());
        // Friends know the port of a server that stands alone. On another one it would be as good as none.
        var mayMove = options.Port == 0 || !options.IsDedicated;
        var address = ListenOnBoth(tcp, kcp, new IPEndPoint(options.Address, options.Port), mayMove);
        transportThreads.Add(new TransportThread("Server TCP", tcp));
        transportThreads.Add(new TransportThread("Server KCP", kcp));
        return address;
    }

    /// <summary>Clients try the same port over KCP and over TCP.</summary>
    /// <param name="mayMove">Whether another port will do when the wanted one is taken.</param>
    IPEndPoint ListenOnBoth(TcpTransport tcp, KcpTransport kcp, IPEndPoint wanted, bool mayMove)
    {
        for (var attempt = 0; ; attempt++)
        {
            try
            {
                return tcp.Listen(kcp.Listen(wanted, Accept), Accept);
            }
            catch (SocketException error)
            {
                if (!mayMove || attempt == 10) throw new IOException($"The server can't listen on {wanted}: {error.Message}", error);
                wanted = new IPEndPoint(wanted.Address, 0);
            }
        }
    }

    NetEventHandler Accept(Connection connection, IPEndPoint from, IPEndPoint to) =>
        new Link(connection, from, to, inbox, disconnectLog).Handle;
}
