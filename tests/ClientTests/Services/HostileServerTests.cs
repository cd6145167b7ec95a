/*
 * Confronts a complete client in a RunningGame with wrong, damaged or missing answers and checks
 * that it reports them and stays usable. Lies enter in three places: messages pushed over the
 * honest server's own links by Send, records exchanged after reading by ChangingSerializer, and
 * transports that tamper or only pretend to be a server. The fuzz test joins the helpers: Handlers
 * lists the messages, GetRecordType finds the record for each, CreatePayload fills it and Send
 * delivers it. Play brings the client back into a fresh match whenever a message has thrown it
 * out.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Client;
using Common;
using Engine;
using KeelNetClient;
using KeelNetExt;

namespace ClientTests.Services;

/// <summary>Servers may send anything. The client must survive it and be able to log in to an honest server afterwards.</summary>
public partial class HostileServerTests
{
    const int Rounds = 100;
    const double FrameSeconds = 1.0 / 30;

    /// <summary>
    /// Found by reflection, so a new handler in the client's assembly is fuzzed without being
    /// listed here.
    /// </summary>
    internal static readonly MessageHandlerAttribute[] Handlers =
    [
        .. from type in typeof(MessageHandlerAttribute).Assembly.GetTypes()
           let handler = type.GetCustomAttribute<MessageHandlerAttribute>()
           where handler != null
           select handler,
    ];

    /// <summary>
    /// Runs only when it is asked for explicitly. Errors during the bombardment are allowed; what
    /// counts is that a new match afterwards runs for five seconds without one.
    /// </summary>
    [Fact(Explicit = true)]
    public void Absurd_and_damaged_messages_of_every_kind_do_no_harm()
    {
        using var game = new RunningGame();
        // The seed is fixed at 7 unless SEED holds another number, so a failure can be repeated
        // with the same values.
        var random = new Random(int.TryParse(Environment.GetEnvironmentVariable("SEED"), out var seed) ? seed : 7);
        var absurd = new FuzzSerializer(random);
        game.LogIn();
        foreach (var handler in Handlers)
        {
            // An earlier message may have ended the match or the session, and most of what follows
            // needs a running one. The check is made once per handler, not per round.
            if (!IsPlaying) Play(game);
            var type = GetRecordType(game, handler);
            // The handlers should also meet absurd state, not only absurd messages. The cast
            // leaves null if no Team was created.
            MeManager.Instance.Team = absurd.Create(typeof(Team)) as Team;
            var toys = MeManager.MainGame?.GetEntities<CharacterEntity>() ?? [];
            // Ids that exist in this match let absurd records refer to real things. Purely random
            // ids would hardly ever get past a lookup.
            absurd.KnownIds = [MeManager.MainPlayer?.Id ?? 0, .. toys.Select(toy => toy.Id)];
            for (var round = 0; round < Rounds; round++)
            {
                if (CreatePayload(absurd, type) is not { } payload) continue;
                // Rounds 0, 3, 6 up to 99 send a damaged copy, 34 of 100. The others send
                // well-formed bytes with absurd values, which get further into the handlers.
                Send(game, handler, round % 3 == 0 ? Damaged.Copy(payload, random) : payload);
            }
        }

        Play(game);
        game.Errors.Clear();
        game.Run(5);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_player_kicked_from_a_match_returns_to_the_lobby_whatever_the_penalty()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        var penalty = new GameKickOutMsg
        {
            GameId = MeManager.MainGame!.Id, PunishDict = { [(PlayerItemType)99] = 1, [PlayerItemType.Money] = int.MinValue },
        };
        Send(game, new(MessageSource.Game, MsgType.GAME_KICK_OUT), SerializeUtils.Serialize(penalty)!);
        game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_player_returns_to_the_lobby_if_the_match_can_not_be_read()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        // The start message is readable but holds no match. The client has to notice this by
        // itself and return with a message.
        Send(game, new(MessageSource.Game, MsgType.GAME_START), SerializeUtils.Serialize(new GameStartMsg())!);
        Send(game, new(MessageSource.Game, MsgType.GAME_START_COMPLETE), SerializeUtils.Serialize(new GameIntMsg { Val = 1 })!);
        game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
        game.Until(() => RunningGame.Message != null, "The message");
    }

    [Fact]
    public void A_player_returns_to_the_lobby_if_the_match_server_does_not_answer()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        // Address and port are those of the real match server and only the handle is changed, so
        // the client can reach the server but waits in vain for an answer.
        var unreachable = new LobbyStartGameMsg
        {
            Ip = MeManager.Instance.GameServerIp, Port = MeManager.Instance.GameServerPort, ManagerHandle = 99999
        };
        Send(game, new(MessageSource.Player, MsgType.LOBBY_GAME_START), SerializeUtils.Serialize(unreachable)!);
        game.Until(() => RunningGame.Message != null, "The message");
        // No waiting here: by the time the message appears, the lobby must be back and the link to
        // the match given up.
        Assert.NotNull(Scenes.Find<LobbyUIRoot>());
        Assert.Equal(GameConnectStatus.NoneLink, ConnectManager.Instance.GameStatus);
    }

    /// <summary>The wrong answers send the client to another server, name another player or contain a wrong cookie.</summary>
    [Fact]
    public void Login_can_be_tried_again_whatever_the_server_answers()
    {
        using var game = new RunningGame();
        var lies = new TamperingTransport(new KcpTransport(Host.Current.Time, game.Network), new Random(1)) { ChangesLogins = true };
        // Both runners are replaced, so the client can not get round the tampering by choosing the
        // other one.
        Runner.Instance = Runner.KcpInstance = new Runner(lies);
        var refused = 0;
        ConnectManager.Instance.OnAnyLoginFailed += () => refused++;
        lies.Fraction = 1;
        for (var round = 1; round <= 20; round++)
        {
            game.PressPlay();
            // The count must match exactly, so each attempt has to end, and may report its failure
            // only once.
            game.Until(() => refused == round, "The end of the login");
            Assert.NotEqual("", ConnectManager.Instance.LogoutReason);
        }
        // The same client and transport must now let the player in, without a restart.
        lies.Fraction = 0;
        game.LogIn();
    }

    [Theory]
    [InlineData(typeof(AAARegisterResponse)), InlineData(typeof(AAALoginResponse))]
    public void An_empty_login_answer_is_reported_and_login_can_be_tried_again(Type answer)
    {
        using var game = new RunningGame();
        game.Until(() => Scenes.Find<LoginPanel>() != null, "The login window");
        // Only the record of the given type becomes null, so every step of the login before it
        // succeeds. The exchange waits for the login window to leave the start of the game alone.
        NetMessageRegister.Instance.SetupSerializer(new ChangingSerializer(record => record?.GetType() == answer ? null : record));
        game.PressPlay();
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal(ErrUtils.ErrStr(ErrCode.NO_RESPONSE), RunningGame.Message);
        NetMessageRegister.Instance.SetupSerializer(new MyKeelNetwork.NetMessageSerializer());
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.LogIn();
    }

    [Fact]
    public void A_practice_server_that_rejects_each_login_is_reported()
    {
        using var game = new RunningGame(isPractice: true);
        game.Until(() => Scenes.Find<LoginPanel>() != null, "The login window");
        NetMessageRegister.Instance.SetupSerializer(new ChangingSerializer(record =>
        {
            // The server is honest, but the client is left with a wrong cookie and is rejected
            // when it presents it.
            if (record is AAALoginResponse login) login.Cookie = 0;
            return record;
        }));
        game.PressPlay();
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal(ErrUtils.ErrStr(ErrCode.PLAYER_COOKIE_ERROR), RunningGame.Message);
    }

    /// <summary>The server registers one account after the other but knows none of them at login, or it sends only heartbeats.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_server_that_never_lets_the_player_in_is_reported(bool answers)
    {
        using var game = new RunningGame();
        using var server = new KcpTransport(Host.Current.Time, game.Network);
        server.Listen(new(System.Net.IPAddress.Loopback, 2), (connection, _, _) =>
        {
            // The reader gives null for every record, because the answers depend only on the type
            // and sign of a message.
            var reader = new FrameReader(atServer: true, (_, _, _, _) => null, Answer);
            return (netEvent, offset, length) => netEvent == NetEvent.Received ? reader.OnRecBytes(connection.Buffer, offset, length) : 0;

            void Answer(NetMessage message)
            {
                // The heartbeat goes out for each message, even if nothing else does. It keeps the
                // connection alive, so the client can not rely on a broken link to notice that it
                // gets nowhere.
                connection.Send(Frame.ToClient(NetCore.NetMessageType.HEART_BEAT, 0, null));
                if (!answers || message.GetSign() != NetCore.TAG_SIGN.REQUEST) return;
                var reply = NetCore.Tag(message.session, NetCore.TAG_SOURCE.SERVICE, NetCore.TAG_SIGN.REPLY);
                var account = SerializeUtils.Serialize(new AAARegisterResponse { UserName = "anna", Password = "hers" });
                // A request to log in is refused because the player does not exist, and any other
                // request gets an account. A client that registers again after each refusal would
                // go round for ever.
                connection.Send(message.type == ReqType.AAA_LOGIN
                    ? Frame.ToClient(reply, ErrCode.AAA_PLAYER_NOT_EXIST, null)
                    : Frame.ToClient(reply, 0, account));
            }
        });
        // This server is not part of the game, so it has to be stepped along with it.
        game.Stepped += () => server.Step(0);
        ChannelManager.ServerOverride = ServerConfig.FromAddress("127.0.0.1:2");
        game.PressPlay();
        game.Until(() => RunningGame.Message != null, "The message");
        var reason = answers ? ErrUtils.ErrStr(ErrCode.AAA_PLAYER_NOT_EXIST) : LanguageManager.Instance.GetText("no_connection");
        Assert.Equal(reason, RunningGame.Message);
    }

    /// <summary>
    /// For ben a password has just been stored, which the answer tries to replace. For anna the
    /// test compares whatever the store held before, even if that is nothing.
    /// </summary>
    [Theory]
    [InlineData("anna"), InlineData("ben")]
    public void No_server_can_change_the_stored_password_of_an_account(string name)
    {
        using var game = new RunningGame();
        game.Until(() => Scenes.Find<LoginPanel>() != null, "The login window");
        PasswordStore.Save("ben", "his");
        var before = PasswordStore.Find(name);
        NetMessageRegister.Instance.SetupSerializer(new ChangingSerializer(record =>
            record is AAARegisterResponse ? new AAARegisterResponse { UserName = name, Password = "another" } : record));
        game.PressPlay();
        game.Until(() => ConnectManager.Instance.Status != ConnectStatus.NoneLink, "The login");
        // Leaves time for a late write after the login has begun.
        game.Run(10);
        Assert.Equal(before, PasswordStore.Find(name));
    }

    /// <summary>Changes the records that the client receives from an honest server.</summary>
    sealed class ChangingSerializer(Func<object?, object?> change) : INetMessageSerializer
    {
        readonly MyKeelNetwork.NetMessageSerializer serializer = new();

        public byte[]? Serialize(int msgType, object data) => serializer.Serialize(msgType, data);

        /// <summary>
        /// The change is applied after reading, so the connection and its bytes stay honest. The
        /// function also sees null when nothing could be read and has to cope with it.
        /// </summary>
        public object? Deserialize(int msgType, byte[] bytes, int offset, int length) =>
            change(serializer.Deserialize(msgType, bytes, offset, length));
    }

    /// <summary>
    /// The player's session and the link to the match are separate connections, and either can be
    /// lost alone.
    /// </summary>
    static bool IsPlaying => MeManager.MainCharacter != null
        && ConnectManager.Instance is { Status: ConnectStatus.Success, GameStatus: GameConnectStatus.Success };

    /// <returns>A serialised record with absurd values, or null if there is none that can be serialised.</returns>
    internal static byte[]? CreatePayload(FuzzSerializer absurd, Type type) =>
        absurd.Create(type) is { } record ? SerializeUtils.Serialize(record) : null;

    /// <summary>Takes the client from any state into a new match on an honest server.</summary>
    internal static void Play(RunningGame game)
    {
        // Old matches have to go first: Send picks the first person in any running match, which
        // could otherwise be one the client has left.
        foreach (var match in game.Server.Matches.Running) match.Close();
        DeviceManager.Instance.Logout();
        game.Run(2);
        game.LogIn();
        game.Play(10);
    }

    /// <summary>Finds the type of record that a handler expects: the handler names it in an error when it gets another one.</summary>
    internal static Type GetRecordType(RunningGame game, MessageHandlerAttribute handler)
    {
        // This message would end the session immediately.
        if (handler.MsgType == MsgType.PLAYER_CONNECT) return typeof(PlayerConnectMsg);
        // Cleared so that an error of an earlier message is not taken for the answer to this
        // probe. If no error names a type, the handler has accepted GameMessageData and that is
        // the result.
        game.Errors.Clear();
        Send(game, handler, SerializeUtils.Serialize(new GameMessageData())!);
        var expected = game.Errors.Select(error => ExpectedRecord().Match(error)).FirstOrDefault(match => match.Success)?.Groups[1].Value;
        return expected == null ? typeof(GameMessageData) : typeof(GameMessageData).Assembly.GetType(expected)!;
    }

    /// <summary>
    /// Uses the honest server's link to the first seated person: the session's for messages of the
    /// player, the match's for all others. Without a running match nothing is sent, but a frame
    /// still passes, in which the client can handle what has arrived.
    /// </summary>
    internal static void Send(RunningGame game, MessageHandlerAttribute handler, byte[] payload)
    {
        var player = game.Server.Matches.Running.SelectMany(match => match.Seats.People).FirstOrDefault();
        var link = handler.Source == MessageSource.Player ? player?.Session!.Link : player?.Link;
        link?.Send(Frame.ToClient(handler.MsgType, 0, payload));
        game.Run(FrameSeconds);
    }

    /// <summary>
    /// Captures the full name, such as Common.X from "to type 'Common.X'", as GetType needs it.
    /// Names outside that namespace do not match.
    /// </summary>
    [GeneratedRegex(@"to type '(Common\.\w+)'")]
    private static partial Regex ExpectedRecord();
}
