using System.Diagnostics;
using System.Numerics;
using Base;
using Client;
using ClientTests.Services;
using Common;
using Engine;
using KeelNetClient;
using KeelNetExt;
using Server;

namespace ClientTests.Lobby;

/// <summary>
/// Random input in the lobby and in every mode: a simulated player presses, drags and types, and prefers what has been pressed least.
/// Meanwhile a friend sends requests, the network fails and recovers, and the server restarts now and then. With MINUTES=60 SEED=7 before
/// the command it plays for an hour, and in the same way each time.
/// </summary>
public sealed class RandomInputTests : IDisposable
{
    /// <summary>The longest time for random actions. Afterwards the player must still be able to play and to return to the lobby.</summary>
    const int MaxVisitSeconds = 150;

    /// <summary>A frame that takes longer counts as frozen, even on the slowest machine.</summary>
    const double MaxFrameSeconds = 10;

    /// <summary>The data of a player who has played before and has a name, a friend, a drawing and a photo.</summary>
    static readonly string data = Path.Combine(ContentFolder.Root, "tests", "ClientTests", "PlayerData");

    static readonly Key[] keys = Enum.GetValues<Key>(), matchKeys = [Key.W, Key.D, Key.S, Key.A, Key.K, Key.J, Key.I, Key.H, Key.U];
    static readonly string[] texts =
    [
        "Pip", "<b>Pip", "</size><size=900>", "{0}", "\u202Eabc", "e\u0301\u0301", "👩‍👧", "漢字", " ", "\n", "'; --", "-1", "99999999999",
        new('W', 300),
    ];
    static readonly (int Width, int Height)[] windowSizes = [(1280, 720), (1280, 720), (1920, 1080), (800, 1400), (2560, 600), (64, 64)];

    readonly RunningGame game = new(robots: RobotBehaviour.Fight, data: data);
    readonly List<string> actions = [], collectedErrors = [];
    readonly Dictionary<string, int> pressCounts = [];
    readonly HashSet<Key> heldKeys = [];
    Random random = new();
    TestPlayer friend = null!;
    double elapsedSeconds, restoreAt = double.MaxValue, slowestFrame;
    long lastFrameEnd;
    bool hasServer = true, isFingerDown;

    public static TheoryData<int> Seeds => GetOption("SEED") is { } seed ? [seed] : [1, 2, 3];

    static int? GetOption(string name) => int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : null;

    static int DurationSeconds => (GetOption("MINUTES") ?? 4) * 60;

    public void Dispose()
    {
        TestContext.Current.TestOutputHelper?.WriteLine($"""
            {actions.Count} actions, {pressCounts.Count} different objects pressed, {slowestFrame:0.0} s for the slowest frame,
            {GC.GetTotalMemory(true) >> 20} MB of memory at the end, {RecentActions}
            """);
        game.Dispose();
        Screen.Resize(1280, 720);
    }

    [Theory(Explicit = true), MemberData(nameof(Seeds))]
    public void The_player_can_always_continue_whatever_is_pressed_and_whenever_the_network_fails(int seed)
    {
        random = new Random(seed);
        game.Stepped += MeasureFrame;
        LogInWithFriend();
        while (elapsedSeconds < DurationSeconds)
        {
            if (random.Next(3) > 0) StartMode(AnyMode());
            var disturbanceRate = random.Next(2) * 0.04;
            var visitEnd = elapsedSeconds + random.Next(MaxVisitSeconds);
            while (elapsedSeconds < visitEnd)
            {
                if (random.NextDouble() < disturbanceRate) Disturb();
                if (elapsedSeconds > restoreAt) Restore();
                actions.Add(DoRandomAction());
                RunGame(random.Next(5) == 0 ? 2 : 0.3);
            }
            Restore();
            CheckWalking();
            ReturnToLobby();
            // This comparison logs in again. Leave it out if that may change the player: one without a spray gets one at login, and a match
            // that was left may still cost something when it ends.
            var isInMatch = game.Server.Matches.Running.Any(static match => match.Seats.People.Any());
            if (!isInMatch && MeManager.MainPlayer!.SprayIndex > 0) game.AssertMatchesFreshLogin();
            ReturnToLobby();
        }
        Assert.True(collectedErrors.Count == 0, string.Join("\n\n", collectedErrors));
    }

    /// <summary>Nothing that a server sends may freeze the game or keep the player from the lobby.</summary>
    [Theory(Explicit = true), MemberData(nameof(Seeds))]
    public void The_player_can_return_to_the_lobby_whatever_the_server_sends(int seed)
    {
        random = new Random(seed);
        var lies = new TamperingTransport(new KcpTransport(Host.Current.Time, game.Network), random);
        Runner.Instance = Runner.KcpInstance = new Runner(lies);
        game.Stepped += () =>
        {
            MeasureFrame();
            if (slowestFrame < MaxFrameSeconds) return;
            Assert.Fail($"A frame took {slowestFrame:0.0} s. {string.Join(", ", lies.Changes.TakeLast(30))}\n{RecentActions}");
        };
        LogInWithFriend();
        while (elapsedSeconds < DurationSeconds)
        {
            lies.Changes.Clear();
            lies.Fraction = random.Next(3) switch { 0 => 0.002f, 1 => 0.02f, _ => 0.2f };
            DeviceManager.Instance.Logout();
            RunGame(2);
            TapKey(Key.Enter);
            RunGame(5);
            if (random.Next(3) > 0) MatchLauncher.Start(AnyMode());
            var visitEnd = elapsedSeconds + random.Next(MaxVisitSeconds);
            while (elapsedSeconds < visitEnd)
            {
                actions.Add(DoRandomAction());
                RunGame(random.Next(5) == 0 ? 2 : 0.3);
            }
            lies.Fraction = 0;
            LoseFocus();
            Screen.Resize(1280, 720);
            ReturnToLobby();
        }
    }

    /// <summary>Whatever a message contains, the player can return to the lobby from a match and from a team room.</summary>
    [Fact(Explicit = true)]
    public void No_message_keeps_the_player_from_the_lobby()
    {
        random = new Random(GetOption("SEED") ?? 1);
        var absurd = new FuzzSerializer(random);
        game.LogIn();
        foreach (var handler in HostileServerTests.Handlers)
        {
            HostileServerTests.Play(game);
            var type = HostileServerTests.GetRecordType(game, handler);
            HostileServerTests.Play(game);
            absurd.KnownIds = [MeManager.MainPlayer!.Id, MeManager.MainGame!.Id, .. MeManager.MainGame.EntityDict.Keys];
            SendAll(payload => HostileServerTests.Send(game, handler, payload));
            if (handler.Source == MessageSource.Game) continue;

            HostileServerTests.Play(game);
            var me = game.Server.Matches.Running.SelectMany(match => match.Seats.People).First().Session!;
            ReturnToLobby();
            OperPlayerTeamCreate.DoOperation(10, isPrivate: false, -1);
            game.Until(() => Scenes.Find<TeamPanel>() != null, "The room");
            absurd.KnownIds = [me.Player.Id, MeManager.MainTeam!.Id];
            SendAll(payload =>
            {
                me.Link?.Send(Frame.ToClient(handler.MsgType, 0, payload));
                RunGame(0.1);
            });

            void SendAll(Action<byte[]> send)
            {
                actions.Add($"{handler.MsgType} {type.Name}");
                for (var i = 0; i < 4; i++)
                    if (HostileServerTests.CreatePayload(absurd, type) is { } payload) send(payload);
                RunGame(random.Next(10));
                ReturnToLobby();
            }
        }
    }

    /// <summary>Logs in as a player who has played for long, and logs in a friend.</summary>
    void LogInWithFriend()
    {
        game.LogIn();
        OperDebugAward.DoOperation(new()
        {
            [PlayerItemType.Exp] = 10000, [PlayerItemType.Medal] = 300, [PlayerItemType.Money] = 5000, [PlayerItemType.Score] = 20,
        });
        friend = game.NewPlayer("ben", File.ReadAllText(Path.Combine(data, "accounts", "ben.password"))).LogIn().UnlockModes();
    }

    void MeasureFrame()
    {
        if (lastFrameEnd > 0) slowestFrame = Math.Max(slowestFrame, Stopwatch.GetElapsedTime(lastFrameEnd).TotalSeconds);
        lastFrameEnd = Stopwatch.GetTimestamp();
    }

    void RunGame(double time, int stepsPerFrame = 1)
    {
        game.Run(time, stepsPerFrame);
        elapsedSeconds += time;
        // Lost connections and refused requests are logged as errors, but are expected here.
        var errors = game.Errors.Where(static error => !error.Contains("overTime") && !error.Contains("errcode")).Distinct();
        collectedErrors.AddRange(errors.Select(error => $"{error}\n{RecentActions}"));
        game.Errors.Clear();
    }

    string RecentActions => $"after {elapsedSeconds:0} s: {string.Join(", ", actions.TakeLast(20))}";

    /// <summary>The scene, its windows and the state of the connections, for error messages.</summary>
    static string ScreenState
    {
        get
        {
            var windows = string.Join(", ", Scenes.All<PopupWindow>().Select(static window => window.Obj.Name));
            var screen = UserOperateBlockManager.Instance.Block ? "blocked" : "free";
            return $"{Scenes.Current} with {windows} ({screen}, {ConnectManager.Instance.Status}, {ConnectManager.Instance.GameStatus})";
        }
    }

    // ---- goals of the player

    GameInfo AnyMode()
    {
        GameInfo[] modes = [.. GameManager.Instance.GameInfoDict.Values.Where(static mode => WindowManager.HasWindow(mode.UI))];
        return modes[random.Next(modes.Length)];
    }

    void StartMode(GameInfo mode)
    {
        actions.Add($"\n{mode.Name}");
        MatchLauncher.Start(mode);
        if (random.Next(3) == 0) return;
        for (var wait = 0; MeManager.MainGame == null; wait++)
        {
            Assert.True(wait < 30, $"{mode.Name} didn't start within 30 s. Screen: {ScreenState}");
            // A player whose last match still runs is asked whether to return to it.
            if (wait > 2) TapKey(Key.Enter);
            RunGame(1);
        }
    }

    /// <summary>Checks that the player's toy can move, if there is a match.</summary>
    void CheckWalking()
    {
        RunGame(1);
        for (var tries = 0; WindowManager.Instance.HasWindowPopup() && tries < 10; tries++)
        {
            TapKey(Key.Escape);
            RunGame(0.7);
        }
        var from = MeManager.MainCharacter?.Obj.Position;
        for (var tries = 0; CanWalk() && MeManager.MainCharacter!.Obj.Position == from; tries++)
        {
            Assert.True(tries < 50, $"The player's toy can't move. Screen: {ScreenState}");
            RunningGame.Press(matchKeys[tries % 4], true);
            RunGame(0.7);
            RunningGame.Press(matchKeys[tries % 4], false);
        }
    }

    static bool CanWalk()
    {
        if (WindowManager.Instance.HasWindowPopup() || ConnectManager.Instance.GameStatus != GameConnectStatus.Success) return false;
        return MeManager.MainGame is { Started: true, End: false } && MeManager.MainCharacter is { myCharacterEntity.Health: > 0 };
    }

    /// <summary>Goes back to the lobby by keys and clicks until no window covers it. Fails if that takes too long.</summary>
    void ReturnToLobby()
    {
        actions.Add("\nhome");
        for (var tries = 0; !Scenes.All<RobotSign>(includeInactive: true).Any(static sign => sign.myKey is { Enabled: true }); tries++)
        {
            Assert.True(tries < 150, $"The player can't return to the lobby. Screen: {ScreenState}");
            TryToReturn(tries);
            RunGame(1);
        }
    }

    void TryToReturn(int tries)
    {
        var channel = ChannelManager.Instance;
        var isElsewhere = Scenes.Find<LoginPanel>() != null && channel.CurrentServer != channel.ServerList.list[0];
        if (isElsewhere && PressObject("Grid/Server(Clone)"))
        {
            TapKey(Key.Escape);
            return;
        }
        // Discard a drawing that can't be saved.
        if (tries > 50 && PressObject("Button3Dialog/Buttons/No")) return;
        if (PressObject("MatchMenu/Buttons/Leave")) return;
        if (isElsewhere && PressObject("Ready/Server")) return;
        TapKey(random.Next(2) == 0 ? Key.Escape : Key.Enter);
    }

    // ---- disturbances

    void Disturb()
    {
        restoreAt = elapsedSeconds + random.Next(1, 45);
        switch (random.Next(8))
        {
            case 0:
                actions.Add("(server stopped)");
                game.StopServer(silently: random.Next(2) == 0);
                hasServer = false;
                break;
            case 1:
                actions.Add("(no UDP)");
                game.Udp.IsClosed = true;
                break;
            case 2 or 3 or 4:
                actions.Add("(network down)");
                game.Network.IsDown = true;
                break;
            default:
                actions.Add("(bad connection)");
                game.Network.SetConditions(random.Next(400), random.Next(200), random.NextDouble() / 4);
                break;
        }
    }

    void Restore()
    {
        actions.Add("(restored)");
        restoreAt = double.MaxValue;
        game.Network.IsDown = game.Udp.IsClosed = false;
        game.Network.SetConditions(0);
        if (!hasServer) game.StartServer();
        hasServer = true;
        LoseFocus();
        Screen.Resize(1280, 720);
    }

    /// <summary>Lets the friend send a random request, which often concerns the player.</summary>
    string LetFriendAct()
    {
        if (friend.HasLostConnection) friend.LogIn();
        var me = MeManager.Instance.PlayerId;
        var mode = AnyMode().ClassId;
        (int Kind, RequestData Data)[] requests =
        [
            (ReqType.PLAYER_TEAM_CREATE, new PlayerTeamCreateRequest { GameClassId = mode, IsPrivate = random.Next(2) == 0 }),
            (ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest { TargetPlayerId = me }),
            (ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest { TargetPlayerId = me }),
            (ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = MeManager.MainTeam?.Id ?? 0 }),
            (ReqType.PLAYER_TEAM_ASK_SIT, new PlayerTeamSitRequest { Faction = random.Next(2), Index = random.Next(4) }),
            (ReqType.PLAYER_TEAM_TRANSFER, new PlayerTeamTransferRequest { GameClassId = mode }),
            (ReqType.PLAYER_TEAM_KICK, new PlayerTeamKickRequest { TargetPlayerId = me }),
            (ReqType.PLAYER_TEAM_START_GAME, new()),
            (ReqType.PLAYER_TEAM_LEAVE, new()),
            (ReqType.PLAYER_ADD_FOLLOW, new PlayerFollowRequest { PlayerId = me }),
            (ReqType.PLAYER_REMOVE_FOLLOW, new PlayerFollowRequest { PlayerId = me }),
            (ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { Content = texts[random.Next(texts.Length)] }),
        ];
        var (kind, data) = requests[random.Next(requests.Length)];
        friend.Send(friend.Handle, kind, data);
        return $"(friend: {kind})";
    }

    // ---- random actions of the player

    string DoRandomAction() => random.Next(20) switch
    {
        0 => TapKey(random.Next(2) == 0 ? Key.Escape : Key.Enter),
        1 => TapKey(keys[random.Next(keys.Length)]),
        2 or 3 or 4 => HoldOrRelease(matchKeys[random.Next(matchKeys.Length)]),
        5 => TypeText(texts[random.Next(texts.Length)]),
        6 => random.Next(2) == 0 ? PressOrLiftFinger() : "drag" + Drag(RandomPoint(), RandomPoint(), random.Next(3)),
        7 => TurnWheel(),
        8 => ChangeWindow(),
        9 => LetOthersAct(),
        _ => PressLeastUsed(),
    };

    string HoldOrRelease(Key key)
    {
        if (!heldKeys.Add(key)) heldKeys.Remove(key);
        RunningGame.Press(key, heldKeys.Contains(key));
        return $"{key} {(heldKeys.Contains(key) ? "down" : "up")}";
    }

    string TypeText(string text)
    {
        Input.Push(new(InputKind.Composition, Text: text));
        RunGame(0.1);
        Input.Push(new(InputKind.Text, Text: text));
        return $"\"{text[..Math.Min(text.Length, 20)]}\"";
    }

    /// <summary>Presses or lifts a finger that doesn't move.</summary>
    string PressOrLiftFinger()
    {
        isFingerDown = !isFingerDown;
        Input.Push(new(isFingerDown ? InputKind.PointerDown : InputKind.PointerUp, 1, RandomPoint()));
        return $"finger {(isFingerDown ? "down" : "up")}";
    }

    string TurnWheel()
    {
        Input.Push(new(InputKind.PointerMove, 0, RandomPoint()));
        Input.Push(new(InputKind.Wheel, 0, new(0, random.Next(-5, 6))));
        return "wheel";
    }

    /// <summary>Resizes the window, lets the machine sleep or takes the focus from the window.</summary>
    string ChangeWindow()
    {
        if (random.Next(4) == 0)
        {
            var (width, height) = windowSizes[random.Next(windowSizes.Length)];
            Screen.Resize(width, height);
            return $"{width}x{height}";
        }
        if (random.Next(4) > 0) return LoseFocus();
        var sleep = random.Next(2, 1000);
        RunGame(sleep / 30.0, sleep);
        return $"a frame of {sleep / 30.0:0.0} s";
    }

    /// <summary>Lets the player win, a robot take over or the friend act, since a player alone would see little of a match.</summary>
    string LetOthersAct()
    {
        if (restoreAt < double.MaxValue) return "nothing";
        if (MeManager.MainGame is not { Started: true }) return LetFriendAct();
        switch (random.Next(4))
        {
            case 0:
                game.Server.Win(MeManager.Instance.PlayerId);
                return "(wins)";
            case < 3:
                game.Server.HandOverToRobot(MeManager.Instance.PlayerId);
                return "(a robot takes over)";
            default: return LetFriendAct();
        }
    }

    string PressLeastUsed()
    {
        if (FindLeastUsed() is not var (obj, at)) return "nothing";
        return GetPath(obj) + Drag(at, at, random.Next(10) == 0 ? 1 : 0);
    }

    Vector2 RandomPoint() => new(random.Next((int)Screen.Width), random.Next((int)Screen.Height));

    /// <summary>Finds one of the pressable objects that have been pressed least.</summary>
    (SceneObject Obj, Vector2 At)? FindLeastUsed()
    {
        var all = new List<(SceneObject Obj, Vector2 At)>();
        foreach (var obj in Scenes.All())
            if (FindPressPoint(obj) is { } at) all.Add((obj, at));
        if (all.Count == 0) return null;
        var least = all.MinBy(found => pressCounts.GetValueOrDefault(GetPath(found.Obj)) + 3 * random.NextDouble());
        pressCounts[GetPath(least.Obj)] = pressCounts.GetValueOrDefault(GetPath(least.Obj)) + 1;
        return least;
    }

    /// <summary>Returns where a pointer can press an object, or null if the object can't be pressed or is covered.</summary>
    static Vector2? FindPressPoint(SceneObject obj)
    {
        if (!obj.ActiveInTree) return null;
        foreach (var component in obj.Components)
        {
            if (!component.Enabled) continue;
            if (component is ModelButton { enableButton: true } && FindScreenPoint(obj) is { } place) return place;
            if (component is not (Control or IPointerClick or IPointerDown or IDrag) || obj.Area is not { } area) continue;
            var at = Canvas.ToScreen(obj.ToWorld(new(area.Rect.Centre, 0)));
            var isOnScreen = at is { X: >= 0, Y: >= 0 } && at.X <= Screen.Width && at.Y <= Screen.Height;
            if (isOnScreen && Canvas.Hit(at)?.IsWithin(obj) == true) return at;
        }
        return null;
    }

    /// <summary>Returns where an object of the world is on the screen, or null if the interface covers it.</summary>
    static Vector2? FindScreenPoint(SceneObject obj)
    {
        if (Camera.Main?.ToScreen(obj.Position) is not { Z: > 0 } seen) return null;
        var at = new Vector2(seen.X, seen.Y);
        return Canvas.Hit(at) == null ? at : null;
    }

    static string GetPath(SceneObject obj) => $"{obj.FindInParents<PopupWindow>()?.Obj.Name}/{obj.Parent?.Name}/{obj.Name}";

    /// <returns>Whether the object could be pressed.</returns>
    bool PressObject(string path)
    {
        if (Scenes.Find(path) is not { } obj || FindPressPoint(obj) is not { } at) return false;
        Drag(at, at);
        return true;
    }

    string TapKey(Key key)
    {
        RunningGame.Press(key, true);
        RunGame(0.1);
        RunningGame.Press(key, false);
        return $"{key}";
    }

    string Drag(Vector2 from, Vector2 to, int button = 0)
    {
        Point(InputKind.PointerMove, from);
        Point(InputKind.PointerDown, from);
        Point(InputKind.PointerMove, (from + to) / 2);
        Point(InputKind.PointerMove, to);
        Point(InputKind.PointerUp, to);
        return "";

        void Point(InputKind kind, Vector2 at)
        {
            Input.Push(new(kind, 0, at, button));
            RunGame(0.05);
        }
    }

    /// <summary>Releases all keys and lets the mouse leave the window.</summary>
    string LoseFocus()
    {
        foreach (var key in heldKeys) RunningGame.Press(key, false);
        heldKeys.Clear();
        Input.Push(new(InputKind.PointerLeave));
        return "loses focus";
    }
}
