/*
 * Drives the real ConnectManager and its components through login, outages, replacement and
 * logout, against a server in a TestWorld with a simulated clock and network. The constructor
 * builds the client on that world and records the manager's events in a list, whose order the
 * tests compare. LinkAAA starts a session, and the OnAAALinked event then leads to LogIn. Step
 * moves the world and the client forward together, and Until repeats it up to a limit.
 * ConnectManager is a singleton, so Dispose has to detach everything and leave the session.
 */
using Client;
using Common;
using Engine;
using KeelNetExt;

namespace ClientTests.Net;

/// <summary>Login, reconnection and logout of the real client, with the components that drive them.</summary>
public sealed class ClientSessionTests : IDisposable
{
    readonly TestWorld world = new("anna");
    readonly ConnectManager manager = ConnectManager.Instance;
    readonly List<string> events = [];

    public ClientSessionTests()
    {
        Loop.Log = Host.Current.Log;
        // The client must run on the world's clock, and this has to be set before the components
        // below are added.
        Loop.Reset(world.Clock);
        // Both runners are the same object, so all traffic goes through the simulated network.
        Runner.Instance = Runner.KcpInstance = new Runner(new KcpTransport(world.Clock, world.Network));
        ChannelManager.ServerOverride = new("Shelf", "127.0.0.1", 1000);
        var host = new SceneObject("Host");
        host.Add<ClientConfigManager>();
        host.Add<ChannelManager>();
        host.Add<MeManager>();
        host.Add<MyKeelNetwork>();
        host.Add<UserOperateBlockManager>();

        manager.OnLinkAAA += OnLink;
        // This handler is part of the flow and not just a record: without it the session would
        // stop after the link.
        manager.OnAAALinked += LogIn;
        manager.OnRegisterSuccess += OnRegistered;
        manager.OnConnectPlayerSuccess += OnConnected;
        manager.OnReConnectPlayerSuccess += OnReconnected;
        manager.OnAnyLoginFailed += OnFailed;
        // The channel manager has to be ready before a test may link.
        Until(() => ChannelManager.Instance.IsInit);
    }

    public void Dispose()
    {
        // The handlers go first, because the manager lives on and would keep calling into this
        // finished test.
        manager.OnLinkAAA -= OnLink;
        manager.OnAAALinked -= LogIn;
        manager.OnRegisterSuccess -= OnRegistered;
        manager.OnConnectPlayerSuccess -= OnConnected;
        manager.OnReConnectPlayerSuccess -= OnReconnected;
        manager.OnAnyLoginFailed -= OnFailed;
        // Also leaves the match, which the next test would otherwise try to continue.
        manager.Leave(null);
        Loop.Reset();
        world.Dispose();
    }

    /// <summary>
    /// The number is the count of failures so far, so a first attempt is recorded as "link 0".
    /// </summary>
    void OnLink(int failures) => events.Add($"link {failures}");
    /// <summary>
    /// The name stays the same in each login, so the first one registers the player and later ones
    /// find the account.
    /// </summary>
    void LogIn() => manager.Login("anna", "secret");
    void OnRegistered() => events.Add("registered");
    void OnConnected() => events.Add("connected");
    void OnReconnected() => events.Add("reconnected");
    void OnFailed() => events.Add("failed");

    void Until(Func<bool> done)
    {
        for (var steps = 0; !done(); steps++)
        {
            // 2000 steps of 1/30 second are about 67 seconds of simulated time. The recorded
            // events show how far the session came.
            Assert.True(steps < 2000, $"Timed out after these events: {string.Join(", ", events)}");
            Step();
        }
    }

    void Step()
    {
        // The world moves first, so the client can handle in the same step what has just arrived.
        world.Step();
        Loop.Step(1.0 / 30);
    }

    [Fact]
    public void A_new_player_is_registered_and_the_session_survives_an_outage_but_not_a_server_restart()
    {
        manager.LinkAAA(0);
        // Input is blocked as soon as linking starts, and it is freed again when the player is
        // there.
        Assert.True(UserOperateBlockManager.Instance.Block);
        Until(() => MeManager.MainPlayer != null);
        Assert.Equal(["link 0", "registered", "connected"], events);
        Assert.Equal("anna", MeManager.MainPlayer!.UserName);
        Assert.False(UserOperateBlockManager.Instance.Block);
        events.Clear();

        var player = MeManager.MainPlayer;
        // 150 steps are five seconds of undisturbed connection before the outage.
        for (var i = 0; i < 150; i++) Step();
        world.Network.IsDown = true;
        Until(() => manager.Status != ConnectStatus.Success);
        // Waits until two attempts have failed, so that the reconnection has to work after errors
        // and not just at the first try.
        Until(() => manager.ErrCount == 2);
        world.Network.IsDown = false;
        Until(() => manager.Status == ConnectStatus.Success);
        Assert.Equal(["reconnected"], events);
        // The player must stay the same object, since other code may hold a reference to it.
        Assert.Same(player, MeManager.MainPlayer);
        // Starts at -1, because 0 is the code for success. The ping then proves that requests work
        // again after the reconnection.
        var answer = -1;
        OperPing.DoOperation((_, code) => answer = code);
        Until(() => answer == 0);
        events.Clear();

        // Has to be set before the restart, which makes this error appear: the new server doesn't
        // know the cookie of the old session.
        world.ExpectedError = LanguageManager.Instance.GetErrText(ErrCode.PLAYER_COOKIE_ERROR);
        world.KillServer();
        Until(() => events.Contains("failed"));
        Assert.Null(MeManager.MainPlayer);
        Assert.Equal(ConnectStatus.NoneLink, manager.Status);
        events.Clear();
        manager.LinkAAA(0);
        Until(() => MeManager.MainPlayer != null);
        // There is no "registered" this time, so the account has outlived the restart although the
        // session hasn't.
        Assert.Equal(["link 0", "connected"], events);
    }

    [Theory, InlineData("203.0.113.7"), InlineData("192.168.0.7")]
    public void A_player_outside_the_servers_network_keeps_using_the_address_of_the_router_in_front_of_it(string playerAddress)
    {
        // Another notation of the server's address. The server itself can only send the usual one.
        const string address = "127.1";
        ChannelManager.ServerOverride = new("Shelf", address, 1000);
        // The manager from the constructor is already initialised with the old address, so another
        // one is added to take up the override.
        new SceneObject("Servers").Add<ChannelManager>();
        world.Network.LocalAddress = System.Net.IPAddress.Parse(playerAddress);
        manager.LinkAAA(0);
        Until(() => MeManager.MainPlayer != null);
        OperStartGame.DoOperation(10, 0, 0);
        Until(() => manager.GameStatus == GameConnectStatus.Success);
        Assert.Equal(address, MyKeelNetwork.Instance.PlayerNetwork.NetConfig.ip);
        Assert.Equal("", MeManager.Instance.GameServerIp);
    }

    [Fact]
    public void Awards_and_penalties_from_the_server_update_the_players_data()
    {
        new SceneObject("Awards").Add<AwardManager>();
        manager.LinkAAA(0);
        Until(() => MeManager.MainPlayer != null);
        var player = MeManager.MainPlayer!;
        var chests = player.Chest;
        var updates = 0;
        player.OnGameDataUpdate += () => updates++;
        // The messages are handed straight to their handlers, so only the client's side is tested
        // and the server's record stays as it was.
        MsgPlayerAward.OnMessage(new(MsgType.PLAYER_AWARD, 0, new PlayerAwardMsg { AwardDict = new() { [PlayerItemType.Money] = 50 } }));
        MsgPlayerPunish.OnMessage(new(MsgType.PLAYER_PUNISH, 0, new PlayerAwardMsg { AwardDict = new() { [PlayerItemType.Money] = -20 } }));
        MsgPlayerRewardChest.OnMessage(new(MsgType.PLAYER_REWARD_CHEST, 0, new PlayerRewardChestMsg { Chest = 2 }));
        MsgPlayerGameDataUpdate.OnMessage(new(MsgType.PLAYER_GAME_DATA_UPDATE, 0, new IntMsg { Val = 7 }));
        // Money ends at 50 - 20 = 30, and the four messages together raise the update event only
        // once.
        Assert.Equal((30, chests + 2, 7, 1), (player.Money, player.Chest, player.DataEndCount, updates));
    }

    [Fact]
    public void Purchases_equipment_sales_and_chests_leave_client_and_server_with_the_same_data()
    {
        new SceneObject("Awards").Add<AwardManager>();
        manager.LinkAAA(0);
        Until(() => MeManager.MainPlayer != null);
        var clientPlayer = MeManager.MainPlayer!;
        var codes = new List<int>();
        // Provides the means for the operations below, which are sent without waiting for one
        // another. Their order matters: a kit can only be taken off after it was put on.
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Medal] = 50, [PlayerItemType.Money] = 1000 });
        OperPlayerCollectionActive.DoOperation(100, AddCode);
        OperPlayerCollectionEquip.DoOperation(6000, AddCode);
        OperPlayerWearWeaponKit.DoOperation(0, 301, 8000, AddCode);
        OperPlayerTakeoffWeaponKit.DoOperation(0, 301, AddCode);
        OperPlayerWearWeaponKit.DoOperation(0, 301, 8001, AddCode);
        OperPlayerSellKit.DoOperation(8003, AddCode);
        for (var i = 0; i < 3; i++) OperPlayerOpenChest.DoOperation(AddCode, AddCode);
        // Six operations and three chests make nine answers. A chest is given two callbacks but
        // adds only one code.
        Until(() => codes.Count == 9);
        Assert.All(codes, code => Assert.Equal(0, code));

        // Logging in once more under the same name fetches the server's own record to compare
        // with.
        var serverPlayer = world.NewPlayer("anna").LogIn().Player!;
        Assert.Equal(serverPlayer.ItemDict, clientPlayer.ItemDict);
        Assert.Equal(serverPlayer.ActiveWeaponKitIds, clientPlayer.ActiveWeaponKitIds);
        Assert.Equal(serverPlayer.WeaponKits[301], clientPlayer.WeaponKits[301]);
        // Weapon kits are left out because their counts were compared above.
        foreach (var type in Enum.GetValues<RewardType>().Except([RewardType.WeaponKit]))
            Assert.Equal(serverPlayer.GetCollectionList(type), clientPlayer.GetCollectionList(type));
        // Equal data would also result if nothing had happened on either side, so one purchase is
        // checked by itself.
        Assert.Contains(100, clientPlayer.ActiveCharacterIds);

        void AddCode(ResponseData? reply, int code) => codes.Add(code);
    }

    [Fact]
    public void The_client_gives_up_after_three_attempts_if_the_server_never_answers()
    {
        // The network is down before the first attempt, so no link ever succeeds and LogIn isn't
        // reached.
        world.Network.IsDown = true;
        manager.LinkAAA(0);
        Until(() => events.Contains("failed"));
        Assert.Equal(["link 0", "link 1", "link 2", "failed"], events);
        // Giving up must release the input, or the player couldn't try again.
        Assert.False(UserOperateBlockManager.Instance.Block);
    }

    [Fact]
    public void A_failed_game_connection_keeps_the_session_but_a_login_elsewhere_ends_it()
    {
        manager.LinkAAA(0);
        Until(() => MeManager.MainPlayer != null);

        // If only the game connection fails, the player stays logged in.
        var attempts = new List<int>();
        var failures = 0;
        manager.OnLinkGame += attempts.Add;
        manager.OnAnyConnectGameFailed += OnGameFailed;
        MeManager.Instance.GameServerIp = "127.0.0.1";
        // The server was set up with port 1000, so nothing answers here and all three attempts
        // fail.
        MeManager.Instance.GameServerPort = 999;
        MeManager.Instance.GameManagerHandle = 1;
        manager.LinkGame(0);
        Until(() => failures == 1);
        manager.OnLinkGame -= attempts.Add;
        manager.OnAnyConnectGameFailed -= OnGameFailed;
        Assert.Equal([0, 1, 2], attempts);
        // The lobby connection is separate and must not be dropped together with the one to the
        // game.
        Assert.Equal(ConnectStatus.Success, manager.Status);

        var replaced = 0;
        MyEventManager.OnLoginReplace += OnReplaced;
        // The second login under the same name pushes the first client out.
        world.NewPlayer("anna").LogIn();
        Until(() => replaced == 1);
        MyEventManager.OnLoginReplace -= OnReplaced;
        Assert.Null(MeManager.MainPlayer);
        // Ten simulated seconds, in which the client must not log in again by itself and throw out
        // the other one.
        for (var i = 0; i < 300; i++) Step();
        Assert.Equal(ConnectStatus.NoneLink, manager.Status);

        void OnGameFailed() => failures++;
        void OnReplaced() => replaced++;
    }
}
