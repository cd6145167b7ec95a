/*
 * Plays the client's part of the protocol for one player, without any game world. LogIn asks for
 * an id, a cookie and a manager handle, then connects with them, and the PlayerConnectMsg that
 * follows brings the handle to which Do and Get send their requests. Waiting is synchronous: Ask
 * sends a request and Until calls the step delegate until the callback has stored the answer. That
 * delegate has to reach Update of this player, because messages are handled there. OnMessage
 * records each message of the main connection and keeps Player and Team current.
 */
using Client;
using Common;
using KeelNetClient;
using KeelNetExt;

namespace TestHelpers;

/// <summary>A player without a game window: a connection, the player's record and requests. Tests create crowds of them.</summary>
sealed class TestPlayer
{
    /// <summary>
    /// Reflection collects the public constants of MsgType, so a new one is registered without a
    /// change here. The cast unboxes, so a constant of a type other than int would throw.
    /// </summary>
    static readonly int[] messages =
        [.. typeof(MsgType).GetFields().Where(field => field.IsLiteral).Select(field => (int)field.GetRawConstantValue()!)];

    readonly List<KeelNetwork> connections = [];
    readonly KeelNetwork connection;
    readonly Runner runner;
    readonly Action step;
    /// <summary>
    /// The player handle stays -1 until a PlayerConnectMsg arrives; Do and Get need it, so they
    /// come after LogIn.
    /// </summary>
    int playerHandle = -1, managerHandle, cookie;

    /// <param name="step">Advances the test by one step, so that a reply can arrive.</param>
    public TestPlayer(string userName, int port, Runner tcp, Action step)
    {
        // The serializer belongs to a shared instance, so each new player sets it again for all of
        // them.
        NetMessageRegister.Instance.SetupSerializer(new MyKeelNetwork.NetMessageSerializer());
        UserName = userName;
        this.step = step;
        runner = tcp;
        connection = NewConnection(port, OnMessage);
        // Only the main connection reports its loss here; those that tests add through
        // NewConnection don't affect HasLostConnection.
        connection.CloseListener = connection.ErrorListener = _ => HasLostConnection = true;
    }

    /// <summary>Creates another connection for this player, which isn't open yet.</summary>
    /// <param name="onMessage">Receives the type and the record of each message.</param>
    public KeelNetwork NewConnection(int port, Action<int, MessageData?> onMessage)
    {
        var newConnection = new KeelNetwork(new NetConfig { port = port, connectTimeOut = 5 }) { Tcp = runner, Kcp = runner };
        // Data that isn't a MessageData reaches the handler as null, so messages without a record
        // are still reported by their type.
        foreach (var type in messages) newConnection.RegisterUsrMessage(type, message => onMessage(type, message.data as MessageData));
        connections.Add(newConnection);
        return newConnection;
    }

    public string UserName { get; }
    public string Password { get; init; } = "secret";
    public int Id { get; private set; }
    public int Handle => playerHandle;
    public Player? Player { get; private set; }
    public Team? Team { get; private set; }
    public bool HasLostConnection { get; private set; }
    public bool IsConnected => connection.Connected;

    /// <summary>All messages that the server has pushed.</summary>
    public List<(int Type, MessageData? Data)> Pushed { get; } = [];

    /// <summary>
    /// Evaluated anew at each enumeration, so a query kept by a test also finds messages that
    /// arrive later. Null records are skipped.
    /// </summary>
    public IEnumerable<T> Received<T>() where T : MessageData => Pushed.Select(push => push.Data).OfType<T>();

    public IEnumerable<string> ChatLines =>
        Received<ChatAddMessageMsg>().SelectMany(chat => chat.MessageList).Select(line => $"{line!.Name}: {line.Content}");

    /// <summary>Whether the player neither sends nor receives anything. The server only notices this after a timeout.</summary>
    public bool IsCutOff { get; set; }

    public void RemoveConnection(KeelNetwork removed) => connections.Remove(removed);

    /// <summary>Raised in every step, after all messages have been handled.</summary>
    public event Action? Updated;

    public void Update()
    {
        if (IsCutOff) return;
        // Iterates over a copy, because a message handler may add or remove a connection, and
        // changing the list during the loop would throw.
        foreach (var link in connections.ToArray()) link.Update();
        Updated?.Invoke();
    }

    /// <summary>Registers if necessary, logs in and connects, as the client does.</summary>
    public TestPlayer LogIn()
    {
        OpenConnection();
        var (code, login) = Ask<AAALoginResponse>(Const.AAA_HANDLE, ReqType.AAA_LOGIN, CreateLoginRequest());
        // Only an unknown player is registered, after which the login is repeated. Any other
        // error, such as a refused password, reaches the assertion below.
        if (code == ErrCode.AAA_PLAYER_NOT_EXIST)
        {
            var (registerCode, account) = Ask<AAARegisterResponse>(Const.AAA_HANDLE, ReqType.AAA_REGISTER, CreateRegisterRequest());
            Assert.Equal((0, UserName), (registerCode, account?.UserName));
            (code, login) = Ask<AAALoginResponse>(Const.AAA_HANDLE, ReqType.AAA_LOGIN, CreateLoginRequest());
        }
        Assert.Equal(0, code);
        (Id, cookie, managerHandle) = (login!.PlayerId, login.Cookie, login.ManagerHandle);
        // Connect replaces the connection used for the login with a new one; id, cookie and
        // manager handle must be stored before, since the request is built from them.
        Assert.Equal(0, Connect(ReqType.PM_CONNECT));
        // The reply carries only a code. The player's record comes in a PlayerConnectMsg, which
        // may arrive later.
        Until(() => Player != null);
        return this;
    }

    /// <summary>Opens a new connection and presents the session cookie.</summary>
    public int Connect(int request = ReqType.PM_RECONNECT)
    {
        OpenConnection();
        return Ask<ResponseData>(managerHandle, request, ConnectRequest).Code;
    }

    /// <summary>
    /// The order counts: the id first, then the cookie.
    /// </summary>
    public IntArrayRequest ConnectRequest => new() { ValArray = [Id, cookie] };

    public AAALoginRequest CreateLoginRequest() => new() { UserName = UserName, Password = Password, Version = "" };

    public AAARegisterRequest CreateRegisterRequest() => new()
    {
        UserName = UserName, Password = Password, Version = "", Channel = "", DeviceModel = "", DeviceType = "", OperatingSystem = "",
        ProcessorType = "", GraphicsDeviceName = "",
    };

    public void OpenConnection()
    {
        connection.Close();
        // Reset after Close, so that a loss reported while closing the old connection isn't held
        // against the new one.
        HasLostConnection = false;
        connection.Connect(null);
        Until(() => connection.Connected);
    }

    public void Disconnect() => connection.Close();

    public int Do(int request, RequestData? data = null) => Ask<ResponseData>(playerHandle, request, data).Code;

    /// <summary>Awards enough experience to unlock every mode. Works for game masters only.</summary>
    public TestPlayer UnlockModes()
    {
        Assert.Equal(0, this.Award(PlayerItemType.Exp, 2000));
        return this;
    }

    /// <summary>
    /// For requests that must succeed: a code other than 0 fails the test, as does a reply whose
    /// class isn't exactly T. Use Ask to examine an error.
    /// </summary>
    public T Get<T>(int request, RequestData? data = null) where T : ResponseData
    {
        var (code, reply) = Ask<T>(playerHandle, request, data);
        Assert.Equal(0, code);
        return Assert.IsType<T>(reply);
    }

    public (int Code, T? Reply) Ask<T>(int handle, int request, RequestData? data) where T : ResponseData
    {
        (int Code, object? Reply)? answer = null;
        // The nullable tuple tells "no answer yet" from an answer whose reply is null, as may come
        // with an error code. A reply of another class than T is returned as null.
        Send(handle, request, data ?? new RequestData(), (reply, code) => answer = (code, reply));
        Until(() => answer != null);
        return (answer!.Value.Code, answer.Value.Reply as T);
    }

    /// <summary>Sends a request without waiting for the reply.</summary>
    public void Send(int handle, int request, RequestData data, NetCore.NetCallBack? onReply = null)
    {
        connection.RPC(handle, request, data, (reply, code) =>
        {
            // The team is stored before the callback runs, so the callback and whoever waits for
            // it already see the new one.
            if (reply is TeamResponse join) Team = join.Team;
            onReply?.Invoke(reply, code);
        });
    }

    public void Until(Func<bool> done)
    {
        // The condition is checked before the first step, so one that already holds costs no time.
        // After 1000 steps without success the test fails, which is also how a request of a player
        // who is cut off ends.
        for (var steps = 0; !done(); steps++)
        {
            Assert.True(steps < 1000, $"{UserName} has waited too long.");
            step();
        }
    }

    /// <summary>Updates the player's record and team as the client does.</summary>
    void OnMessage(int type, MessageData? message)
    {
        // Recorded before the switch, so messages that change nothing here are kept too, in order
        // of arrival.
        Pushed.Add((type, message));
        switch (message)
        {
            // A new session starts without a team; later messages or a TeamResponse set it again.
            case PlayerConnectMsg connect: (playerHandle, Player, Team) = (connect.Handle, connect.Player, null); break;
            case LobbyStartGameMsg: Team = null; break;
            case TeamCreateMsg create: Team = create.Team; break;
            case TeamTransferMsg transfer: Team = transfer.Team; break;
            // Changes to members need a team that is already known; without one, this throws and
            // the test notices.
            case TeamPlayerJoinMsg join: Team!.AddMemberByIndex(join.PlayerInfo!, join.Faction, join.Index); break;
            // The player's own id ends the membership, any other id removes just that member. For
            // player 5, a leave of 5 clears Team and a leave of 7 keeps it without 7. Kicks below
            // work alike.
            case TeamPlayerLeaveMsg leave when leave.PlayerId == Id: Team = null; break;
            case TeamPlayerLeaveMsg leave: Team!.RemoveMember(leave.PlayerId); break;
            case TeamKickMsg kick when kick.PlayerId == Id: Team = null; break;
            case TeamKickMsg kick: Team!.RemoveMember(kick.PlayerId); break;
            case TeamPlayerSitMsg sit: Team!.Sit(sit.PlayerId, sit.Faction, sit.Index); break;
            case TeamPlayerSwitchMsg change: Team!.Switch(change.PlayerId, change.TargetPlayerId); break;
        }
    }
}
