/*
 * Runs the client's connection manager and its scene components against the server of a TestWorld.
 * The constructor wires both sides together. A test then usually starts with LinkAAA, whose
 * OnAAALinked event logs in, and Until steps server and client in turn until a condition holds.
 * The handlers write short texts to events, and the tests compare their order. The manager is a
 * shared instance that outlives a test, so Dispose has to take back what the constructor
 * subscribed.
 */
using Client;
using Common;
using Engine;
using KeelNetExt;

namespace NetTests;

/// <summary>The client's own way to the player server and back to it, with the components that drive it.</summary>
public sealed class ClientSessionTests : IDisposable
{
    readonly TestWorld world = new("anna");
    readonly ConnectManager manager = ConnectManager.Instance;
    readonly List<string> events = [];

    public ClientSessionTests()
    {
        Loop.Log = Host.Current.Log;
        Loop.Reset(world.Clock);
        // Both properties get the same runner, so a link goes through the world's in-memory
        // network whichever of the two it uses.
        Runner.Instance = Runner.KcpInstance = new Runner(new KcpTransport(world.Clock, world.Network));
        ChannelManager.ServerOverride = new("Shelf", "127.0.0.1", 1000);
        var host = new SceneObject("Host");
        host.Add<ClientConfigManager>();
        host.Add<ChannelManager>();
        host.Add<MeManager>();
        host.Add<MyKeelNetwork>();
        host.Add<UserOperateBlockManager>();

        // The handlers are methods and not lambdas, so that Dispose can remove exactly the same
        // ones.
        manager.OnLinkAAA += Note;
        manager.OnAAALinked += LogIn;
        manager.OnRegisterSuccess += NoteRegister;
        manager.OnConnectPlayerSuccess += NoteConnect;
        manager.OnReConnectPlayerSuccess += NoteReconnect;
        manager.OnAnyLoginFailed += NoteFailure;
        // The components need some steps to get ready. A test that linked before IsInit would
        // start without a channel.
        Until(() => ChannelManager.Instance.IsInit);
    }

    /// <summary>
    /// The handlers go first, so that unlinking adds nothing to events, and the world goes last,
    /// because unlinking still uses its network.
    /// </summary>
    public void Dispose()
    {
        manager.OnLinkAAA -= Note;
        manager.OnAAALinked -= LogIn;
        manager.OnRegisterSuccess -= NoteRegister;
        manager.OnConnectPlayerSuccess -= NoteConnect;
        manager.OnReConnectPlayerSuccess -= NoteReconnect;
        manager.OnAnyLoginFailed -= NoteFailure;
        manager.UnlinkPlayer(true);
        Loop.Reset();
        world.Dispose();
    }

    /// <summary>
    /// The argument counts the attempts that have already failed: a first try gives "link 0", the
    /// one after it "link 1".
    /// </summary>
    void Note(int failed) => events.Add($"link {failed}");
    void LogIn() => manager.Login("anna", "secret");
    void NoteRegister() => events.Add("registered");
    void NoteConnect() => events.Add("connected");
    void NoteReconnect() => events.Add("reconnected");
    void NoteFailure() => events.Add("failed");

    /// <summary>
    /// The condition is checked before the first step, so one that already holds costs no time.
    /// After 2000 steps, about 67 seconds for the client loop, the test fails and lists the events
    /// so far.
    /// </summary>
    void Until(Func<bool> done)
    {
        for (var steps = 0; !done(); steps++)
        {
            Assert.True(steps < 2000, $"Nothing comes after: {string.Join(", ", events)}");
            Step();
        }
    }

    /// <summary>
    /// The server side moves first, then the client by one frame of a thirtieth of a second, so an
    /// answer can be taken in the same step.
    /// </summary>
    void Step()
    {
        world.Step();
        Loop.Step(1.0 / 30);
    }

    [Fact]
    public void A_new_player_is_registered_and_his_session_survives_a_cut_but_not_another_server()
    {
        manager.LinkAAA(0);
        Assert.True(UserOperateBlockManager.Instance.Block);
        Until(() => MeManager.MainPlayer != null);
        Assert.Equal(["link 0", "registered", "connected"], events);
        Assert.Equal("anna", MeManager.MainPlayer!.UserName);
        Assert.False(UserOperateBlockManager.Instance.Block);
        events.Clear();

        var player = MeManager.MainPlayer;
        // 150 steps are five seconds of undisturbed session before the cut.
        for (var i = 0; i < 150; i++) Step();
        world.Network.IsDown = true;
        Until(() => manager.Status != ConnectStatus.Success);
        // Waiting for the second error while the network is still down shows that the manager goes
        // on trying after a failed reconnect.
        Until(() => manager.ErrCount == 2);
        world.Network.IsDown = false;
        Until(() => manager.Status == ConnectStatus.Success);
        // "reconnected" alone means that there was no new login, and the player object is still
        // the same one.
        Assert.Equal(["reconnected"], events);
        Assert.Same(player, MeManager.MainPlayer);
        var answer = -1;
        // A status alone doesn't prove much. This request has to go to the server and back over
        // the new link.
        OperPing.DoOperation((_, code) => answer = code);
        Until(() => answer == 0);
        events.Clear();

        world.Expected = "PLAYER_COOKIE_ERROR";
        // The cookie of the old session is worth nothing after this, so the manager reports a
        // failure, drops the player and goes back to NoneLink instead of trying on.
        world.KillServer();
        Until(() => events.Contains("failed"));
        Assert.Null(MeManager.MainPlayer);
        Assert.Equal(ConnectStatus.NoneLink, manager.Status);
        events.Clear();
        manager.LinkAAA(0);
        Until(() => MeManager.MainPlayer != null);
        // "registered" is missing this time, because the account has survived the server.
        Assert.Equal(["link 0", "connected"], events);
    }

    [Fact]
    public void What_the_server_gives_and_takes_is_in_the_players_record()
    {
        new SceneObject("Awards").Add<AwardManager>();
        manager.LinkAAA(0);
        Until(() => MeManager.MainPlayer != null);
        var player = MeManager.MainPlayer!;
        var chests = player.Chest;
        var updates = 0;
        player.OnGameDataUpdate += () => updates++;
        // The messages are handed straight to their handlers, without passing through the network.
        MsgPlayerAward.OnMessage(new(MsgType.PLAYER_AWARD, 0, new PlayerAwardMsg { AwardDict = new() { [PlayerItemType.Money] = 50 } }));
        MsgPlayerPunish.OnMessage(new(MsgType.PLAYER_PUNISH, 0, new PlayerAwardMsg { AwardDict = new() { [PlayerItemType.Money] = -20 } }));
        MsgPlayerRewardChest.OnMessage(new(MsgType.PLAYER_REWARD_CHEST, 0, new PlayerRewardChestMsg { Chest = 2 }));
        MsgPlayerGameDataUpdate.OnMessage(new(MsgType.PLAYER_GAME_DATA_UPDATE, 0, new IntMsg { Val = 7 }));
        // Money is 50 - 20 = 30, the chests grow by 2 and DataEndCount takes over the 7. Four
        // messages raise the update event just once.
        Assert.Equal((30, chests + 2, 7, 1), (player.Money, player.Chest, player.DataEndCount, updates));
    }

    [Fact]
    public void What_the_player_buys_wears_sells_and_draws_is_the_same_on_both_sides()
    {
        new SceneObject("Awards").Add<AwardManager>();
        manager.LinkAAA(0);
        Until(() => MeManager.MainPlayer != null);
        var mine = MeManager.MainPlayer!;
        var codes = new List<int>();
        // Pays for everything below. It has no callback, so it doesn't count among the codes.
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Medal] = 50, [PlayerItemType.Money] = 1000 });
        OperPlayerCollectionActive.DoOperation(100, Done);
        OperPlayerCollectionEquip.DoOperation(6000, Done);
        OperPlayerWearWeaponKit.DoOperation(0, 301, 8000, Done);
        OperPlayerTakeoffWeaponKit.DoOperation(0, 301, Done);
        OperPlayerWearWeaponKit.DoOperation(0, 301, 8001, Done);
        OperPlayerSellKit.DoOperation(8003, Done);
        for (var i = 0; i < 3; i++) OperPlayerOpenChest.DoOperation(Done, Done);
        // Six single operations and three chests make nine. A chest gets Done twice, but may call
        // just one of the two.
        Until(() => codes.Count == 9);
        Assert.All(codes, code => Assert.Equal(0, code));

        // A second login with the same name fetches the record as the server has it, to compare
        // with the one the client has kept up to date by itself.
        var theirs = world.NewPlayer("anna").LogIn().Player!;
        Assert.Equal(theirs.ItemDict, mine.ItemDict);
        Assert.Equal(theirs.ActiveWeaponKitIds, mine.ActiveWeaponKitIds);
        Assert.Equal(theirs.WeaponKits[301], mine.WeaponKits[301]);
        // Weapon kits are left out here because the two lines above compare them.
        foreach (var type in Enum.GetValues<RewardType>().Except([RewardType.WeaponKit]))
            Assert.Equal(theirs.GetCollectionList(type), mine.GetCollectionList(type));
        Assert.Contains(100, mine.ActiveCharacterIds);

        void Done(ResponseData? reply, int code) => codes.Add(code);
    }

    [Fact]
    public void A_server_that_never_answers_is_given_up_after_three_attempts()
    {
        // The network is down before the first attempt, so even the link to the login can't come
        // up. The block on the user's input must end with the last failure.
        world.Network.IsDown = true;
        manager.LinkAAA(0);
        Until(() => events.Contains("failed"));
        Assert.Equal(["link 0", "link 1", "link 2", "failed"], events);
        Assert.False(UserOperateBlockManager.Instance.Block);
    }

    [Fact]
    public void A_login_elsewhere_and_a_game_server_that_is_not_there_lead_back()
    {
        manager.LinkAAA(0);
        Until(() => MeManager.MainPlayer != null);

        // The game link fails by itself: the player stays.
        var attempts = new List<int>();
        var failures = 0;
        // Removing attempts.Add later works because two delegates for the same method of the same
        // list are equal.
        manager.OnLinkGame += attempts.Add;
        manager.OnAnyConnectGameFailed += Fail;
        MeManager.Instance.GameServerIp = "127.0.0.1";
        // Nobody listens on this port, so the attempts 0, 1 and 2 run out and one failure follows.
        MeManager.Instance.GameServerPort = 999;
        MeManager.Instance.GameManagerHandle = 1;
        manager.LinkGame(0);
        Until(() => failures == 1);
        manager.OnLinkGame -= attempts.Add;
        manager.OnAnyConnectGameFailed -= Fail;
        Assert.Equal([0, 1, 2], attempts);
        Assert.Equal(ConnectStatus.Success, manager.Status);

        var replaced = 0;
        MyEventManager.OnLoginReplace += Replace;
        // The same name logs in on another link, and the server tells the first one that it was
        // replaced.
        world.NewPlayer("anna").LogIn();
        Until(() => replaced == 1);
        MyEventManager.OnLoginReplace -= Replace;
        Assert.Null(MeManager.MainPlayer);
        // Ten more seconds show that the manager doesn't reconnect by itself. Otherwise two
        // clients would push each other out in turn.
        for (var i = 0; i < 300; i++) Step();
        Assert.Equal(ConnectStatus.NoneLink, manager.Status);

        void Fail() => failures++;
        void Replace() => replaced++;
    }
}
