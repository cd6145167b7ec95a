/*
 * Plays one user at the level of messages: it links, registers or logs in, shows its cookie and
 * then sends requests to its own player handle. Nothing here blocks: Ask sends a request, and
 * Until calls the step action from the constructor, which has to see to it that Update runs and
 * takes the answer. Pushed messages pass through Take, which records them and keeps Player and
 * Team current. LogIn comes before Do and Get, because the connect message brings the handle they
 * send to.
 */
using Client;
using Common;
using KeelNetClient;
using KeelNetExt;

namespace NetTests;

/// <summary>A player without a world: a link, its records and requests. Crowds are made of them.</summary>
sealed class LinkPlayer
{
    /// <summary>
    /// Read from the constants of MsgType, so a new message is received without a change here. Each
    /// constant has to be an int, or the cast fails.
    /// </summary>
    static readonly int[] messages =
        [.. typeof(MsgType).GetFields().Where(field => field.IsLiteral).Select(field => (int)field.GetRawConstantValue()!)];

    /// <summary>
    /// Holds the player's own link and the others made by NewLink. Update serves those in this
    /// list.
    /// </summary>
    readonly List<KeelNetwork> links = [];
    readonly KeelNetwork link;
    readonly Runner runner;
    readonly Action step;
    /// <summary>
    /// The player handle stays -1 until PlayerConnectMsg arrives. The other two come with the
    /// answer to the login.
    /// </summary>
    int playerHandle = -1, managerHandle, cookie;

    /// <param name="step">Lets a moment pass, so that an answer can come.</param>
    public LinkPlayer(string userName, int port, Runner tcp, Action step)
    {
        NetMessageRegister.Instance.SetupSerializer(new MyKeelNetwork.NetMessageSerializer());
        UserName = userName;
        this.step = step;
        runner = tcp;
        link = NewLink(port, Take);
        // However the link ends, the player counts as lost until Link starts it anew.
        link.CloseListener = link.ErrorListener = _ => IsLost = true;
    }

    /// <summary>Another link of this player, not yet connected.</summary>
    /// <param name="take">Gets the number and the record of each message.</param>
    public KeelNetwork NewLink(int port, Action<int, MessageData?> take)
    {
        var other = new KeelNetwork(new NetConfig { port = port, connectTimeOut = 5 }) { Tcp = runner, Kcp = runner };
        // The record is null if the message has none or one of another kind.
        foreach (var type in messages) other.RegisterUsrMessage(type, message => take(type, message.data as MessageData));
        links.Add(other);
        return other;
    }

    public string UserName { get; }
    public string Password { get; init; } = "secret";
    public int Id { get; private set; }
    public int Handle => playerHandle;
    public Player? Player { get; private set; }
    public Team? Team { get; private set; }
    public bool IsLost { get; private set; }
    public bool IsConnected => link.Connected;

    /// <summary>All that the server has pushed.</summary>
    public List<(int Type, MessageData? Data)> Pushed { get; } = [];

    /// <summary>
    /// Messages without a record are skipped, and the rest keep the order in which they came.
    /// </summary>
    public IEnumerable<T> Told<T>() where T : MessageData => Pushed.Select(push => push.Data).OfType<T>();

    public IEnumerable<string> ChatLines =>
        Told<ChatAddMessageMsg>().SelectMany(chat => chat.MessageList).Select(line => $"{line!.Name}: {line.Content}");

    /// <summary>Nothing reaches him or comes from him, and the server hasn't noticed yet.</summary>
    public bool IsCutOff { get; set; }

    /// <summary>
    /// Doesn't close the link. It just no longer gets its turn in Update.
    /// </summary>
    public void Forget(KeelNetwork other) => links.Remove(other);

    /// <summary>Raised in every step, when all messages have been taken.</summary>
    public event Action? Updated;

    public void Update()
    {
        // The links get no turn, so they neither send nor take anything, and they don't notice a
        // timeout either.
        if (IsCutOff) return;
        // Works on a copy, because a message handler may add or forget links meanwhile.
        foreach (var open in links.ToArray()) open.Update();
        Updated?.Invoke();
    }

    /// <summary>Registers if need be, logs in and connects, as the client does.</summary>
    public LinkPlayer LogIn()
    {
        Link();
        var (code, login) = Ask<AAALoginResponse>(Const.AAA_HANDLE, ReqType.AAA_LOGIN, Login());
        // Only a missing account leads to a registration. Any other code fails at the check below.
        // The login is then repeated, because its answer brings the cookie and the manager's
        // handle.
        if (code == ErrCode.AAA_PLAYER_NOT_EXIST)
        {
            var (refused, account) = Ask<AAARegisterResponse>(Const.AAA_HANDLE, ReqType.AAA_REGISTER, Registration());
            Assert.Equal((0, UserName), (refused, account?.UserName));
            (code, login) = Ask<AAALoginResponse>(Const.AAA_HANDLE, ReqType.AAA_LOGIN, Login());
        }
        Assert.Equal(0, code);
        (Id, cookie, managerHandle) = (login!.PlayerId, login.Cookie, login.ManagerHandle);
        Assert.Equal(0, Connect(ReqType.PM_CONNECT));
        // The code of the connect request doesn't bring the player's record. That comes in a
        // message of its own, which may arrive later.
        Until(() => Player != null);
        return this;
    }

    /// <summary>Shows the cookie on a new link.</summary>
    public int Connect(int request = ReqType.PM_RECONNECT)
    {
        // Returns the code without checking it, so that a test can also expect a refusal.
        Link();
        return Ask<ResponseData>(managerHandle, request, Proof).Code;
    }

    /// <summary>
    /// The order counts: first the id, then the cookie.
    /// </summary>
    public IntArrayRequest Proof => new() { ValArray = [Id, cookie] };

    public AAALoginRequest Login() => new() { UserName = UserName, Password = Password, Version = "" };

    public AAARegisterRequest Registration() => new()
    {
        UserName = UserName, Password = Password, Version = "", Channel = "", DeviceModel = "", DeviceType = "", OperatingSystem = "",
        ProcessorType = "", GraphicsDeviceName = "",
    };

    public void Link()
    {
        // The same object is used again after closing, so the handlers registered in NewLink stay
        // in place.
        link.Close();
        IsLost = false;
        link.Connect(null);
        Until(() => link.Connected);
    }

    public void Leave() => link.Close();

    public int Do(int request, RequestData? data = null) => Ask<ResponseData>(playerHandle, request, data).Code;

    /// <summary>A game master has at once played long enough for every mode.</summary>
    public LinkPlayer Grow()
    {
        Assert.Equal(0, this.Award(PlayerItemType.Exp, 2000));
        return this;
    }

    /// <summary>
    /// Demands the code 0 and exactly the type T. A derived type would fail too.
    /// </summary>
    public T Get<T>(int request, RequestData? data = null) where T : ResponseData
    {
        var (code, reply) = Ask<T>(playerHandle, request, data);
        Assert.Equal(0, code);
        return Assert.IsType<T>(reply);
    }

    /// <summary>
    /// The answer stays null until the callback has run, so even a reply without a record ends the
    /// waiting. A record of another type gives null and not an exception, which leaves the code for
    /// the caller to judge.
    /// </summary>
    public (int Code, T? Reply) Ask<T>(int handle, int request, RequestData? data) where T : ResponseData
    {
        (int Code, object? Reply)? answer = null;
        Send(handle, request, data ?? new RequestData(), (reply, code) => answer = (code, reply));
        Until(() => answer != null);
        return (answer!.Value.Code, answer.Value.Reply as T);
    }

    /// <summary>Asks without waiting for the answer.</summary>
    public void Send(int handle, int request, RequestData data, NetCore.NetCallBack? answered = null)
    {
        link.RPC(handle, request, data, (reply, code) =>
        {
            // Done before the caller's callback, which thus already sees the new team.
            if (reply is TeamResponse join) Team = join.Team;
            answered?.Invoke(reply, code);
        });
    }

    /// <summary>
    /// Checks before it steps, so an answer that is already there costs no time, and gives up after
    /// 1000 steps.
    /// </summary>
    public void Until(Func<bool> done)
    {
        for (var steps = 0; !done(); steps++)
        {
            Assert.True(steps < 1000, $"{UserName} waits in vain.");
            step();
        }
    }

    /// <summary>Keeps the own record and team as the client does.</summary>
    void Take(int type, MessageData? message)
    {
        // Recorded before the switch, so messages that change nothing here can be found in Pushed
        // as well.
        Pushed.Add((type, message));
        switch (message)
        {
            // A new connection starts without a team, whatever was known before.
            case PlayerConnectMsg connect: (playerHandle, Player, Team) = (connect.Handle, connect.Player, null); break;
            case LobbyStartGameMsg: Team = null; break;
            case TeamCreateMsg create: Team = create.Team; break;
            case TeamTransferMsg transfer: Team = transfer.Team; break;
            // Messages about members need a team that an earlier message or a TeamResponse has
            // set.
            case TeamPlayerJoinMsg join: Team!.AddMemberByIndex(join.PlayerInfo!, join.Faction, join.Index); break;
            // The case with the condition has to come first. For the player with id 7, a leave of
            // 7 ends his team, while a leave of 8 falls through to the next case and removes that
            // member.
            case TeamPlayerLeaveMsg leave when leave.PlayerId == Id: Team = null; break;
            case TeamPlayerLeaveMsg leave: Team!.RemoveMember(leave.PlayerId); break;
            case TeamKickMsg kick when kick.PlayerId == Id: Team = null; break;
            case TeamKickMsg kick: Team!.RemoveMember(kick.PlayerId); break;
            case TeamPlayerSitMsg sit: Team!.Sit(sit.PlayerId, sit.Faction, sit.Index); break;
            case TeamPlayerSwitchMsg change: Team!.Switch(change.PlayerId, change.TargetPlayerId); break;
        }
    }
}
