/*
 * Plays a client against a server by random input for a stretch of game time, and fails if the
 * player gets stuck on the way. One test disturbs the network, the server and the window, one puts
 * a Lies transport under the client, and one sends made-up payloads for a list of message
 * handlers. Deeds advance the game through Pass, which also moves the `seconds` clock that the
 * long loops are measured by and gathers errors into `faults`. The random choices come from one
 * seeded generator, so an added, dropped or reordered draw changes the run that a seed stands for.
 * `trail` keeps the deeds, and its last twenty go into failure messages.
 */
using System.Diagnostics;
using System.Numerics;
using Base;
using Client;
using ClientTests.Services;
using Common;
using Engine;
using KeelNetClient;
using KeelNetExt;
using NetTests;
using Server;

namespace ClientTests.Lobby;

/// <summary>
/// Somebody presses, drags and types whatever there is, and most gladly what he has pressed least, in the lobby and in every mode.
/// A friend wants something of him, the network comes and goes, and now and then the server starts anew. With MINUTES=60 SEED=7 before
/// the command he plays for an hour, each time alike.
/// </summary>
public sealed class CuriousTests : IDisposable
{
    /// <summary>So many seconds at most he does whatever he likes, before he wants to play on.</summary>
    const int LongestVisit = 150;

    /// <summary>In so many seconds the slowest machine has done the work of a frame.</summary>
    const double LongestFrame = 10;

    /// <summary>What has been played before, with a name, a friend, a drawing and a photo.</summary>
    static readonly string data = Path.Combine(ContentFolder.Root, "tests", "ClientTests", "PlayerData");

    /// <summary>
    /// Walk tries the first four of matchKeys in turn as its directions, so those have to stay the
    /// movement keys and stay in front.
    /// </summary>
    static readonly Key[] keys = Enum.GetValues<Key>(), matchKeys = [Key.W, Key.D, Key.S, Key.A, Key.K, Key.J, Key.I, Key.H, Key.U];
    /// <summary>
    /// Typed by the player and sent as chat by the friend. They try rich text tags, a format
    /// placeholder, reversed writing, stacked accents, joined emoji, blanks, numbers and a text of
    /// 300 characters.
    /// </summary>
    static readonly string[] words =
    [
        "Pip", "<b>Pip", "</size><size=900>", "{0}", "\u202Eabc", "e\u0301\u0301", "👩‍👧", "漢字", " ", "\n", "'; --", "-1", "99999999999",
        new('W', 300),
    ];
    /// <summary>
    /// 1280x720 stands here twice, so two of six draws bring back the usual size and the others are
    /// extremes, down to 64x64.
    /// </summary>
    static readonly (int Width, int Height)[] sizes = [(1280, 720), (1280, 720), (1920, 1080), (800, 1400), (2560, 600), (64, 64)];

    readonly RunningGame game = new(robots: RobotBehaviour.Fight, data: data);
    readonly List<string> trail = [], faults = [];
    /// <summary>
    /// Counts presses by NameOf, so things that share window, parent and name share one count.
    /// </summary>
    readonly Dictionary<string, int> pressed = [];
    /// <summary>
    /// Keys that HoldOrRelease has pressed and not yet released. It has to match what the game was
    /// told, or a later toggle would go the wrong way.
    /// </summary>
    readonly HashSet<Key> held = [];
    Random random = new();
    LinkPlayer friend = null!;
    /// <summary>
    /// `seconds` is game time that Pass has run, `slowestFrame` is real time. `restoreAt` is the
    /// game time at which a disturbance ends, and MaxValue means that nothing is disturbed.
    /// </summary>
    double seconds, restoreAt = double.MaxValue, slowestFrame;
    /// <summary>
    /// Stopwatch timestamp of the last step, 0 before the first one.
    /// </summary>
    long frameEnd;
    bool hasServer = true, hasFinger;

    /// <summary>
    /// SEED replaces the three usual runs by a single one with that number, to repeat a failure.
    /// </summary>
    public static TheoryData<int> Seeds => Asked("SEED") is { } seed ? [seed] : [1, 2, 3];

    /// <summary>
    /// Null if the variable is unset or no whole number, so callers can put their default after it.
    /// </summary>
    static int? Asked(string name) => int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : null;

    /// <summary>
    /// In seconds of game time: 240 without MINUTES, 3600 with MINUTES=60.
    /// </summary>
    static int Length => (Asked("MINUTES") ?? 4) * 60;

    public void Dispose()
    {
        // Written before the game is disposed, so the memory still includes what the game holds.
        // GetTotalMemory(true) collects garbage first, and the shift by 20 turns bytes into MB.
        TestContext.Current.TestOutputHelper?.WriteLine($"""
            {trail.Count} deeds, {pressed.Count} different things pressed, {slowestFrame:0.0} s for the slowest frame,
            {GC.GetTotalMemory(true) >> 20} MB in the end, which was {Trail}
            """);
        game.Dispose();
        // The screen is static and would hand its last size to the next test.
        Screen.Resize(1280, 720);
    }

    [Theory(Explicit = true), MemberData(nameof(Seeds))]
    public void Whatever_is_pressed_and_whenever_the_network_goes_the_player_gets_on(int seed)
    {
        random = new Random(seed);
        game.Stepped += TakeTime;
        Arrive();
        while (seconds < Length)
        {
            // In one round of three he stays in the lobby and does his deeds there.
            if (random.Next(3) > 0) Begin(AnyMode());
            // Half of the rounds are undisturbed, in the others each deed has a chance of 4% to
            // come with a disturbance.
            var disturbances = random.Next(2) * 0.04;
            var leave = seconds + random.Next(LongestVisit);
            while (seconds < leave)
            {
                if (random.NextDouble() < disturbances) Disturb();
                // Disturb sets the deadline, and Restore puts it back to MaxValue so that this
                // happens once for each disturbance.
                if (seconds > restoreAt) Restore();
                trail.Add(DoSomething());
                Pass(random.Next(5) == 0 ? 2 : 0.3);
            }
            // Walk and GetHome assert that he gets on, which is only fair with a working network
            // and server and the usual window, so everything is restored first, whether or not the
            // deadline has come.
            Restore();
            Walk();
            GetHome();
            // A match that he has left may still cost him something when it ends, and who has no spray gets one as he comes.
            var isInMatch = game.Server.Matches.Running.Any(static match => match.Seats.People.Any());
            if (!isInMatch && MeManager.MainPlayer!.SprayIndex > 0) game.KnowsWhatNewcomersKnow();
            GetHome();
        }
        // Errors don't stop the run. They are gathered and reported together, whereas a player who
        // is stuck fails at once in Begin, Walk or GetHome.
        Assert.True(faults.Count == 0, string.Join("\n\n", faults));
    }

    /// <summary>Nothing that a server says holds the game, or keeps the player where he is.</summary>
    [Theory(Explicit = true), MemberData(nameof(Seeds))]
    public void Whatever_the_server_says_the_player_gets_home(int seed)
    {
        random = new Random(seed);
        // Shares the generator with the deeds, so the seed settles both.
        var lies = new Lies(new KcpTransport(Host.Current.Time, game.Network), random);
        // Both references must point to the new runner before Arrive logs in, so that the
        // connection goes through `lies` from its start.
        Runner.Instance = Runner.KcpInstance = new Runner(lies);
        game.Stepped += () =>
        {
            TakeTime();
            // slowestFrame only grows, so the test fails in the first step that ends 10 s or more
            // after the one before, while the messages that led to it are still the last in
            // `Told`.
            if (slowestFrame < LongestFrame) return;
            Assert.Fail($"{slowestFrame:0.0} s for a frame. {string.Join(", ", lies.Told.TakeLast(30))}\n{Trail}");
        };
        Arrive();
        while (seconds < Length)
        {
            // Cleared each round, so a failure names messages of this round only.
            lies.Told.Clear();
            // A third of the rounds each get a share of 0.002, 0.02 and 0.2. It is set before he
            // logs out and in again, so that logging in falls under it too.
            lies.Share = random.Next(3) switch { 0 => 0.002f, 1 => 0.02f, _ => 0.2f };
            DeviceManager.Instance.Logout();
            Pass(2);
            Push(Key.Enter);
            Pass(5);
            if (random.Next(3) > 0) MatchLauncher.Start(AnyMode());
            var leave = seconds + random.Next(LongestVisit);
            while (seconds < leave)
            {
                trail.Add(DoSomething());
                Pass(random.Next(5) == 0 ? 2 : 0.3);
            }
            // The way home has to succeed, so the lies end before it. Nothing was disturbed here,
            // so keys and window size are all that needs putting back. This test doesn't assert
            // `faults`; it fails by a slow frame or by GetHome.
            lies.Share = 0;
            LookAway();
            Screen.Resize(1280, 720);
            GetHome();
        }
    }

    /// <summary>Whatever a message says in the middle of a match or in a room, he finds the way home by himself.</summary>
    [Fact(Explicit = true)]
    public void No_message_keeps_him_from_home()
    {
        random = new Random(Asked("SEED") ?? 1);
        var absurd = new Absurd(random);
        game.LogIn();
        // Each handler gets its payloads in a match. Those whose source isn't the game get them
        // once more in a room.
        foreach (var handler in HostileServerTests.Handlers)
        {
            HostileServerTests.Play(game);
            var type = HostileServerTests.KindOf(game, handler);
            HostileServerTests.Play(game);
            // Real ids of the player, the match and its entities, for the payloads to draw on.
            // Play comes right before, because MainGame has to exist here.
            absurd.Known = [MeManager.MainPlayer!.Id, MeManager.MainGame!.Id, .. MeManager.MainGame.EntityDict.Keys];
            Say(payload => HostileServerTests.Send(game, handler, payload));
            if (handler.Source == MessageSource.Game) continue;

            HostileServerTests.Play(game);
            // His session is looked up while he is still seated in a match, since the running
            // matches are where it is found. It is used later in the room.
            var me = game.Server.Matches.Running.SelectMany(match => match.Seats.People).First().Session!;
            GetHome();
            OperPlayerTeamCreate.DoOperation(10, isPrivate: false, -1);
            game.Until(() => Scenes.Find<TeamPanel>() != null, "The room");
            absurd.Known = [me.Player.Id, MeManager.MainTeam!.Id];
            Say(payload =>
            {
                // The link is read anew at each send, so the next payload takes the session's
                // current link, and none is sent while there is none.
                me.Link?.Send(Frame.ToClient(handler.MsgType, 0, payload));
                Pass(0.1);
            });

            // Sends up to four payloads, as Make may return null for some, lets 0 to 9 seconds
            // pass and then demands that he gets home. The trail entry comes first, so a failure
            // names the message that caused it.
            void Say(Action<byte[]> say)
            {
                trail.Add($"{handler.MsgType} {type.Name}");
                for (var i = 0; i < 4; i++)
                    if (HostileServerTests.Make(absurd, type) is { } payload) say(payload);
                Pass(random.Next(10));
                GetHome();
            }
        }
    }

    /// <summary>He logs in, has played for long, and knows somebody there.</summary>
    void Arrive()
    {
        game.LogIn();
        OperDebugAward.DoOperation(new()
        {
            [PlayerItemType.Exp] = 10000, [PlayerItemType.Medal] = 300, [PlayerItemType.Money] = 5000, [PlayerItemType.Score] = 20,
        });
        // The friend is an account within the copied data, so its password file has to fit the
        // rest of PlayerData.
        friend = game.NewPlayer("ben", File.ReadAllText(Path.Combine(data, "accounts", "ben.password"))).LogIn().Grow();
    }

    /// <summary>
    /// Measures real time from the end of one step to the end of the next, so it includes what the
    /// test itself does in between. The first call only sets the mark: steps that end at 3.0 s and
    /// 3.4 s give a frame of 0.4 s.
    /// </summary>
    void TakeTime()
    {
        if (frameEnd > 0) slowestFrame = Math.Max(slowestFrame, Stopwatch.GetElapsedTime(frameEnd).TotalSeconds);
        frameEnd = Stopwatch.GetTimestamp();
    }

    /// <summary>
    /// The one place where `seconds` grows. Time that the game runs elsewhere, as in LogIn or
    /// Until, doesn't count towards the length of the test.
    /// </summary>
    void Pass(double time, int stepsAFrame = 1)
    {
        game.Run(time, stepsAFrame);
        seconds += time;
        // Broken links and refusals are told, and belong to it.
        var errors = game.Errors.Where(static error => !error.Contains("overTime") && !error.Contains("errcode")).Distinct();
        // The query is lazy, so it has to be read here, before the list of errors is cleared. Each
        // error gets the trail as it is now.
        faults.AddRange(errors.Select(error => $"{error}\n{Trail}"));
        game.Errors.Clear();
    }

    string Trail => $"after {seconds:0} s: {string.Join(", ", trail.TakeLast(20))}";

    /// <summary>What lies before him, and what he waits for.</summary>
    static string View
    {
        get
        {
            var windows = string.Join(", ", Scenes.All<PopupWindow>().Select(static window => window.Obj.Name));
            var screen = UserOperateBlockManager.Instance.Block ? "blocked" : "free";
            return $"{Scenes.Current} with {windows} ({screen}, {ConnectManager.Instance.Status}, {ConnectManager.Instance.GameStatus})";
        }
    }

    // ---- what he wants

    GameInfo AnyMode()
    {
        // Modes without a window of their own can't be started from the lobby like the others and
        // are left out. At least one has to remain, or the index below fails.
        GameInfo[] modes = [.. GameManager.Instance.GameInfoDict.Values.Where(static mode => WindowManager.HasWindow(mode.UI))];
        return modes[random.Next(modes.Length)];
    }

    void Begin(GameInfo mode)
    {
        trail.Add($"\n{mode.Name}");
        MatchLauncher.Start(mode);
        // In one case of three he doesn't wait for the match, so that his next deeds fall into the
        // time before it begins.
        if (random.Next(3) == 0) return;
        for (var wait = 0; MeManager.MainGame == null; wait++)
        {
            // Each turn takes a good second. The first three only wait, from the fourth on he
            // confirms with Enter, and after thirty the test fails.
            Assert.True(wait < 30, $"{mode.Name} doesn't begin in {View}");
            // Whoever is in another match still is asked whether he goes back.
            if (wait > 2) Push(Key.Enter);
            Pass(1);
        }
    }

    /// <summary>If he is in a match, his toy gets somewhere.</summary>
    void Walk()
    {
        Pass(1);
        // A window would keep the keys from his toy. Ten tries bound the loop, and if one is still
        // open then, CanWalk says no and Walk asserts nothing.
        for (var tries = 0; WindowManager.Instance.HasWindowPopup() && tries < 10; tries++)
        {
            Push(Key.Escape);
            Pass(0.7);
        }
        var from = MeManager.MainCharacter?.Obj.Position;
        // Holds W, D, S and A in turn for 0.7 s each until the position differs from the one at
        // the start, since a single direction may be blocked. If CanWalk turns false on the way,
        // for instance because he dies or the match ends, the loop ends without a failure.
        for (var tries = 0; CanWalk() && MeManager.MainCharacter!.Obj.Position == from; tries++)
        {
            Assert.True(tries < 50, $"His toy can't walk in {View}");
            RunningGame.Press(matchKeys[tries % 4], true);
            Pass(0.7);
            RunningGame.Press(matchKeys[tries % 4], false);
        }
    }

    /// <summary>
    /// True in a match that has started and not ended, with a good connection, no window open and a
    /// toy that has health left. Otherwise standing still proves nothing.
    /// </summary>
    static bool CanWalk()
    {
        if (WindowManager.Instance.HasWindowPopup() || ConnectManager.Instance.GameStatus != GameConnectStatus.Success) return false;
        return MeManager.MainGame is { Started: true, End: false } && MeManager.MainCharacter is { myCharacterEntity.Health: > 0 };
    }

    /// <summary>By keys and mouse he comes into the lobby soon, and no window lies over it.</summary>
    void GetHome()
    {
        trail.Add("\nhome");
        // An enabled key on a robot sign is taken as proof that the lobby is there and uncovered.
        // Inactive signs are searched too, but don't count unless their key is enabled.
        for (var tries = 0; !Scenes.All<RobotSign>(inactiveToo: true).Any(static sign => sign.myKey is { Enabled: true }); tries++)
        {
            Assert.True(tries < 150, $"He doesn't get home from {View}");
            TryWayHome(tries);
            Pass(1);
        }
    }

    void TryWayHome(int tries)
    {
        var channel = ChannelManager.Instance;
        // Random presses may have chosen another server on the login panel. Home is the first in
        // the list, as his account and his friend are there.
        var isElsewhere = Scenes.Find<LoginPanel>() != null && channel.CurrentServer != channel.ServerList.list[0];
        // Works only while the list of servers is open. If it isn't, the press on Ready/Server
        // further down opens it, and a later try gets here.
        if (isElsewhere && Press("Grid/Server(Clone)"))
        {
            Push(Key.Escape);
            return;
        }
        // A drawing that can't be saved is left as it is.
        if (tries > 50 && Press("Button3Dialog/Buttons/No")) return;
        if (Press("MatchMenu/Buttons/Leave")) return;
        if (isElsewhere && Press("Ready/Server")) return;
        Push(random.Next(2) == 0 ? Key.Escape : Key.Enter);
    }

    // ---- what happens to him

    void Disturb()
    {
        // Ends 1 to 44 s from now. A second disturbance before that moves the deadline and adds to
        // the first, as Restore alone undoes them.
        restoreAt = seconds + random.Next(1, 45);
        // Of eight equal draws one stops the server, one closes UDP, three cut the network and
        // three, 5 to 7, make the line bad.
        switch (random.Next(8))
        {
            case 0:
                trail.Add("(the server ends)");
                game.StopServer(silently: random.Next(2) == 0);
                hasServer = false;
                break;
            case 1:
                trail.Add("(no UDP)");
                game.Udp.IsClosed = true;
                break;
            case 2 or 3 or 4:
                trail.Add("(cut)");
                game.Network.IsDown = true;
                break;
            default:
                trail.Add("(a bad line)");
                game.Network.SetConditions(random.Next(400), random.Next(200), random.NextDouble() / 4);
                break;
        }
    }

    /// <summary>
    /// Undoes each kind of disturbance without asking which one there was, and also lets go of the
    /// keys and resets the window. It does no harm if nothing was wrong: `hasServer` keeps a second
    /// server from being started.
    /// </summary>
    void Restore()
    {
        trail.Add("(all is well)");
        restoreAt = double.MaxValue;
        game.Network.IsDown = game.Udp.IsClosed = false;
        game.Network.SetConditions(0);
        if (!hasServer) game.StartServer();
        hasServer = true;
        LookAway();
        Screen.Resize(1280, 720);
    }

    /// <summary>His friend asks him for something, or does it.</summary>
    string Meet()
    {
        // A server that was stopped in between has thrown the friend out as well.
        if (friend.IsLost) friend.LogIn();
        var me = MeManager.Instance.PlayerId;
        var mode = AnyMode().ClassId;
        (int Kind, RequestData Wish)[] wishes =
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
            (ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { Content = words[random.Next(words.Length)] }),
        ];
        // One of twelve is sent, with the invitation listed twice to make it likelier. The whole
        // list is built first, so a call takes the same number of draws whichever wish it picks.
        var (kind, wish) = wishes[random.Next(wishes.Length)];
        friend.Send(friend.Handle, kind, wish);
        return $"(friend: {kind})";
    }

    // ---- what he does

    string DoSomething() => random.Next(20) switch
    {
        0 => Push(random.Next(2) == 0 ? Key.Escape : Key.Enter),
        1 => Push(keys[random.Next(keys.Length)]),
        2 or 3 or 4 => HoldOrRelease(matchKeys[random.Next(matchKeys.Length)]),
        5 => Write(words[random.Next(words.Length)]),
        6 => random.Next(2) == 0 ? PutOrLiftFinger() : "drag" + Drag(Anywhere(), Anywhere(), random.Next(3)),
        7 => TurnWheel(),
        8 => ChangeWindow(),
        9 => GetCompany(),
        _ => PressLeast(),
    };

    /// <summary>
    /// Toggles: Add returns false for a key that is already held, which is then released. The first
    /// W presses it down, the next one lets it go, and deeds in between happen with W held.
    /// </summary>
    string HoldOrRelease(Key key)
    {
        if (!held.Add(key)) held.Remove(key);
        RunningGame.Press(key, held.Contains(key));
        return $"{key} {(held.Contains(key) ? "down" : "up")}";
    }

    string Write(string text)
    {
        // As an input method does it: the text is first composed, then committed 0.1 s later, so
        // the game sees both states.
        Input.Push(new(InputKind.Composition, Text: text));
        Pass(0.1);
        Input.Push(new(InputKind.Text, Text: text));
        return $"\"{text[..Math.Min(text.Length, 20)]}\"";
    }

    /// <summary>One that stays where it is.</summary>
    string PutOrLiftFinger()
    {
        hasFinger = !hasFinger;
        // Pointer 1, as 0 is the mouse. It goes up at another random place than it went down, and
        // the mouse can act in between.
        Input.Push(new(hasFinger ? InputKind.PointerDown : InputKind.PointerUp, 1, Anywhere()));
        return $"finger {(hasFinger ? "down" : "up")}";
    }

    string TurnWheel()
    {
        // The wheel acts at the pointer, so that is moved first.
        Input.Push(new(InputKind.PointerMove, 0, Anywhere()));
        Input.Push(new(InputKind.Wheel, 0, new(0, random.Next(-5, 6))));
        return "wheel";
    }

    /// <summary>He gives his window another size, or puts the machine to sleep, or looks away.</summary>
    string ChangeWindow()
    {
        if (random.Next(4) == 0)
        {
            var (width, height) = sizes[random.Next(sizes.Length)];
            Screen.Resize(width, height);
            return $"{width}x{height}";
        }
        // One call in four resizes, nine in sixteen look away, and three in sixteen make a long
        // frame.
        if (random.Next(4) > 0) return LookAway();
        var sleep = random.Next(2, 1000);
        // All steps fall into one frame, at 30 steps a second: 999 of them make a frame of 33.3 s,
        // as after waking from sleep.
        Pass(sleep / 30.0, sleep);
        return $"a frame of {sleep / 30.0:0.0} s";
    }

    /// <summary>Alone he wouldn't see much of a match.</summary>
    string GetCompany()
    {
        // The friend and the direct calls below need a server that can be reached, so nobody comes
        // while something is disturbed.
        if (restoreAt < double.MaxValue) return "nothing";
        if (MeManager.MainGame is not { Started: true }) return Meet();
        switch (random.Next(4))
        {
            case 0:
                game.Server.Win(MeManager.Instance.PlayerId);
                return "(wins)";
            case < 3:
                game.Server.HandOverToRobot(MeManager.Instance.PlayerId);
                return "(is helped)";
            default: return Meet();
        }
    }

    string PressLeast()
    {
        // The pattern doesn't match null, which Least returns when nothing can be pressed.
        if (Least() is not var (thing, at)) return "nothing";
        return NameOf(thing) + Drag(at, at, random.Next(10) == 0 ? 1 : 0);
    }

    Vector2 Anywhere() => new(random.Next((int)Screen.Width), random.Next((int)Screen.Height));

    /// <summary>Of all that answers to a press where it is seen, one that he has pressed least.</summary>
    (SceneObject Thing, Vector2 At)? Least()
    {
        var all = new List<(SceneObject Thing, Vector2 At)>();
        foreach (var thing in Scenes.All())
            if (PlaceOf(thing) is { } at) all.Add((thing, at));
        if (all.Count == 0) return null;
        // The random part is below 3, so something never pressed always goes before something
        // pressed three times or more, but may lose to something pressed once or twice. That keeps
        // him from going through the screen in a fixed order.
        var least = all.MinBy(found => pressed.GetValueOrDefault(NameOf(found.Thing)) + 3 * random.NextDouble());
        pressed[NameOf(least.Thing)] = pressed.GetValueOrDefault(NameOf(least.Thing)) + 1;
        return least;
    }

    /// <summary>Where a pointer meets something that can be pressed; none if it can't, or if something else lies over it.</summary>
    static Vector2? PlaceOf(SceneObject thing)
    {
        if (!thing.ActiveInTree) return null;
        foreach (var component in thing.Components)
        {
            if (!component.Enabled) continue;
            // A button in the world has no area on the canvas, so its place comes from the camera.
            if (component is ModelButton { enableButton: true } && SeenAt(thing) is { } place) return place;
            if (component is not (Control or IPointerClick or IPointerDown or IDrag) || thing.Area is not { } area) continue;
            var at = Canvas.ToScreen(thing.ToWorld(new(area.Rect.Centre, 0)));
            var isOnScreen = at is { X: >= 0, Y: >= 0 } && at.X <= Screen.Width && at.Y <= Screen.Height;
            // The topmost element at the centre has to be the thing itself or lie within it,
            // otherwise a press would reach something else.
            if (isOnScreen && Canvas.Hit(at)?.IsWithin(thing) == true) return at;
        }
        return null;
    }

    /// <summary>Where something of the world lies on the screen; none if the interface covers it.</summary>
    static Vector2? SeenAt(SceneObject thing)
    {
        // Z above 0 means in front of the camera. Without a main camera there is no place either.
        if (Camera.Main?.ToScreen(thing.Position) is not { Z: > 0 } seen) return null;
        var at = new Vector2(seen.X, seen.Y);
        return Canvas.Hit(at) == null ? at : null;
    }

    /// <summary>
    /// Serves both as the key of `pressed` and as the entry in the trail.
    /// </summary>
    static string NameOf(SceneObject thing) => $"{thing.FindInParents<PopupWindow>()?.Obj.Name}/{thing.Parent?.Name}/{thing.Name}";

    /// <returns>Whether it lies free.</returns>
    bool Press(string path)
    {
        // Goes by the pointer like any other press, so a covered or inactive button gives false
        // and TryWayHome can try the next way.
        if (Scenes.Find(path) is not { } thing || PlaceOf(thing) is not { } at) return false;
        Drag(at, at);
        return true;
    }

    /// <summary>
    /// Down and up lie 0.1 s apart, so that the game sees the key held for at least a moment.
    /// </summary>
    string Push(Key key)
    {
        RunningGame.Press(key, true);
        Pass(0.1);
        RunningGame.Press(key, false);
        return $"{key}";
    }

    /// <summary>
    /// Five events with 0.05 s after each. With equal ends it is a click, and the point halfway
    /// gives a real drag a movement in between. The empty text lets callers append the call to
    /// their trail entry.
    /// </summary>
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
            Pass(0.05);
        }
    }

    /// <summary>His window loses the keyboard and the mouse.</summary>
    string LookAway()
    {
        // The game has to be told of each release before the set is cleared, or the keys would
        // stay down with nobody left to lift them.
        foreach (var key in held) RunningGame.Press(key, false);
        held.Clear();
        Input.Push(new(InputKind.PointerLeave));
        return "looks away";
    }
}
