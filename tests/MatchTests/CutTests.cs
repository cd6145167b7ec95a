/*
 * Cuts the network at chosen or random moments and checks that the player gets back into play,
 * with the right clocks, texts and possessions. A test logs in, brings the game to some moment,
 * cuts the link and then calls GoOn, which presses what a willing player would press until he is
 * in a lobby or a match. The client and the server's match run in the same RunningGame, so tests
 * can compare both. Changes to the match itself are posted to its scheduler instead of being made
 * directly.
 */
using Base;
using Client;
using ClientTests.Services;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>The network may go at any moment. Afterwards the player is back or reads why not, and plays his next match.</summary>
public class CutTests
{
    /// <summary>
    /// Each entry brings a logged-in game from the lobby to the moment at which the cut comes. The
    /// keys serve as test data, and the test looks the action up again by its key.
    /// </summary>
    static readonly Dictionary<string, Action<RunningGame>> moments = new()
    {
        ["a fight"] = static game => game.Play(10),
        ["a knock-out"] = static game =>
        {
            game.Play(10);
            KnockOut(game);
        },
        ["the end"] = static game =>
        {
            game.Play(10);
            game.Match.Scheduler.Post(() => game.Match.Complete(winner: 0));
        },
        ["leaving"] = static game =>
        {
            game.Play(10);
            var menu = WindowManager.Instance.Popup("MatchMenu")!;
            game.Run(0.5);
            // The network goes before the click, so the wish to leave can't reach the server.
            game.Network.IsDown = true;
            menu.Find("Leave")!.Get<Button>()!.Click();
        },
        ["the choice of toys"] = static game =>
        {
            OperStartGame.DoOperation(15, 0, 0);
            game.Until(() => Scenes.Find<ChangeCharacterPanel>() != null, "The choice");
        },
        ["the plane"] = static game =>
        {
            OperStartGame.DoOperation(17, 0, 0);
            game.Until(() => IsInPlane, "The plane");
        },
        ["the lesson"] = static game =>
        {
            game.Play(34);
            game.Run(3);
        },
        ["a chest"] = static game =>
        {
            // Goes down before the chest is clicked, so the server doesn't hear of it until the
            // cut is over.
            game.Network.IsDown = true;
            PlayerChestModel.Instance!.myOpenBtn.FireClick();
        },
    };

    /// <summary>
    /// Every moment with a cut that nobody notices, one after which the links come back by themselves, and one that ends them.
    /// </summary>
    public static IEnumerable<TheoryDataRow<string, int>> Cuts =>
        from moment in moments.Keys
        from seconds in (int[])[5, 14, 40]
        let isTelling = moment is "a fight" or "the plane" ? seconds == 40 : moment is not "a knock-out" && seconds == 14
        select new TheoryDataRow<string, int>(moment, seconds) { Explicit = !isTelling };

    /// <summary>
    /// Of the 24 combinations, seven run by default: the fight and the plane with 40 seconds, and
    /// the others except the knock-out with 14. The rest are explicit and have to be asked for.
    /// </summary>
    [Theory, MemberData(nameof(Cuts))]
    public void After_a_cut_the_player_goes_on(string moment, int seconds)
    {
        using var game = new RunningGame(robots: RobotBehaviour.Fight);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Medal] = 10, [PlayerItemType.Score] = 20 });
        game.Network.SetConditions(delay: 150, loss: 0.1);
        game.Run(3);
        // Windows that popped up after the login would otherwise lie over the lobby when the
        // moment begins.
        CloseAll(game);
        moments[moment](game);
        game.Cut(seconds);
        // Only the cut of 40 seconds may tell the player that there is no connection. After 5 or
        // 14 he must not read it.
        Assert.Equal(seconds == 40, GoOn(game).Contains(LanguageManager.Instance.GetText("no_connection")));
        // GoOn may end in the lobby or back in the match, but the next match is started from the
        // lobby.
        if (Scenes.Current != "Lobby") LobbyManager.Instance.ReturnToLobby();
        game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
        game.Run(3);
        CloseAll(game);
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.AwaitMatch();
        // Errors that mention "overTime" are accepted, since a cut makes requests run out of time.
        Assert.DoesNotContain(game.Errors, error => !error.Contains("overTime"));
    }

    /// <summary>
    /// Sets the waiting time to 50 seconds, knocks the player out, cuts the link for 9 or 25
    /// seconds and compares the clock he then sees with the time that has really passed. The modes
    /// keep this time in different places, so each one present is overwritten and later restored.
    /// </summary>
    [Theory]
    [InlineData(10, true), InlineData(13, false), InlineData(18, true)]
    public void Who_comes_back_knocked_out_sees_how_long_he_has_to_wait(int mode, bool isShort)
    {
        const int wait = 50;
        using var game = new RunningGame(robots: RobotBehaviour.Rest);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Play(mode);
        game.Until(() => MeManager.MainCharacter != null && !game.Match.Rules.IsPeace, "The fight");
        var info = MeManager.MainGame!.Info;
        var delay = info.ReliveDelay;
        var day = (info as GameInfoFreeFight)?.ReliveTime;
        // A copy, because Array.Fill below overwrites the array in place, and the old values would
        // be lost.
        var bouts = (info as GameInfoTeamC4)?.ReliveTime.ToArray();
        try
        {
            info.ReliveDelay = wait;
            if (info is GameInfoFreeFight free) free.ReliveTime = wait;
            if (info is GameInfoTeamC4 bomb) Array.Fill(bomb.ReliveTime, wait);
            KnockOut(game);
            game.Run(2);
            Assert.InRange(Left(), wait - 4, wait - 1);
            // Null in a mode without this panel. The comparison after the cut then expects it to
            // be missing again.
            var words = Scenes.Find<MeRelivePanel>()?.myText.Content;
            game.Cut(isShort ? 9 : 25);
            GoOn(game);
            // Counted from the start of the fall, not from the return. If he fell 20 seconds ago,
            // 30 are left, and the clock may show 29 to 31.
            var left = wait - TimeManager.Instance.CalcTimeElapsed(MeManager.MainCharacter!.Fall!.StartTime);
            Assert.InRange(Left(), left - 1.5f, left + 1.5f);
            Assert.Equal(words, Scenes.Find<MeRelivePanel>()?.myText.Content);
        }
        finally
        {
            // Put back even if an assertion fails, so the changed times don't outlast the test.
            info.ReliveDelay = delay;
            if (info is GameInfoFreeFight free) free.ReliveTime = day!.Value;
            if (info is GameInfoTeamC4 bomb) bouts!.CopyTo(bomb.ReliveTime, 0);
        }

        static int Left()
        {
            // Without a MeRelivePanel, the number is read from the countdown in GameTeamC4UI.
            var clock = Scenes.Find<MeRelivePanel>()?.myTimeText ?? Scenes.Find<GameTeamC4UI>()!.myDieCountdown.myText;
            return int.Parse(clock.Content);
        }
    }

    [Fact]
    public void Who_comes_back_sees_what_is_sold_and_how_long_the_shops_are_open_and_a_bomb_ticks()
    {
        using var game = new RunningGame(robots: RobotBehaviour.Rest);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Play(18);
        var match = (GameTeamC4)game.Match.Game;
        var me = game.Match.Seats.People.Single().Character!;
        // Placing the player next to a shop is enough to open its menu, without walking there.
        game.Match.Scheduler.Post(() => game.Match.Movement.SetPos(me, match.GetEntities<ManualStoreEntity>().First().Pos + Space.Right));
        game.Until(() => Scenes.Find<StoreMenu>() != null, "The menu", lookEvery: 0.1);
        ComeBack();
        Assert.NotNull(Scenes.Find<StoreMenu>());
        Assert.NotEqual(0, match.ShopSecondsLeft);
        Assert.Equal($"{match.ShopSecondsLeft}", Scenes.Find<ShopClock>()!.mySeconds.Content);

        game.Until(() => match.IsStarted, "The bout");
        var bomb = match.GetEntities<AccessoryC4Entity>().Single();
        var carrier = match.Find<CharacterEntity>(bomb.OwnerId)!;
        // The carrier may be a robot at rest, so he is put into the region, where the bomb starts
        // to tick.
        game.Match.Scheduler.Post(() => game.Match.Movement.SetPos(carrier, match.GetEntities<C4RegionEntity>().First().Pos));
        game.Until(() => bomb.State == C4State.Start, "The ticking");
        game.Run(1);
        // Remembers the key of the objective, as the same one has to show after the return.
        var task = Task();
        ComeBack();
        var ticking = bomb.ActionHandler!.Find<CountDownActionEntity>()!;
        var left = ticking.Time - TimeManager.Instance.CalcTimeElapsed(ticking.StartTime);
        // The displayed whole number may be one off from the time computed from the bomb's own
        // countdown.
        Assert.InRange(int.Parse(Scenes.Find<GameTimePanel>()!.myCountdownUI.myText.Content), left - 1, left + 1);
        Assert.Equal(task, Task());
        Assert.Empty(game.Errors);

        static string Task() => Scenes.Find<BombObjectiveText>()!.myWords.myKey;

        // Logs out, logs in again and accepts the offer to return, so the interface has to be
        // built anew from what the server sends. The short steps of 0.1 seconds let the test look
        // soon after the match has appeared.
        void ComeBack()
        {
            DeviceManager.Instance.Logout();
            game.Run(0.5);
            game.PressPlay();
            game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question", lookEvery: 0.1);
            Scenes.Find<ReEnterGamePanel>()!.myReturnBtn.Click();
            game.Until(() => Scenes.Find<GameTimePanel>() != null, "The match", lookEvery: 0.1);
            game.Run(0.1);
        }
    }

    [Theory]
    [InlineData(9), InlineData(40)]
    public void What_was_in_a_chest_is_seen_even_if_the_link_broke_as_it_opened(int seconds)
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Medal] = 10 });
        game.Run(2);
        CloseAll(game);
        // Taken before the click, so that the end can show that exactly 10 medals went, and not 20
        // for a repeated request.
        var had = MeManager.MainPlayer!.Medal;
        game.Network.SetConditions(150);
        PlayerChestModel.Instance!.myOpenBtn.FireClick();
        // The request gets through, the answer doesn't.
        game.Run(0.1);
        game.Cut(seconds);
        GoOn(game);
        game.Until(() => Scenes.Find<ChestRewardPanel>() != null, "What was in the chest");
        Assert.Equal(had - 10, MeManager.MainPlayer.Medal);
    }

    [Fact]
    public void Who_comes_back_into_the_plane_only_sits_there()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(1);
        moments["the plane"](game);
        var before = MeManager.MainCharacter;
        // Closes the link from the server's side, without an outage of the network.
        game.Match.Seats.People.Single().Link!.Close();
        // The old character still exists right after the link closes, so the wait must insist on a
        // different one. Otherwise it would end at once.
        game.Until(() => MeManager.MainCharacter is { } me && me != before && IsInPlane, "The plane again", lookEvery: 0.1);
        game.Run(1);
        Assert.False(MeManager.MainCharacter!.myMoveAgent.GetMoveEnable());
        Assert.Empty(game.Errors);
        game.Until(() => !IsInPlane, "The end of the ride");
        game.Run(1);
        Assert.True(MeManager.MainCharacter!.myMoveAgent.GetMoveEnable());
    }

    /// <summary>
    /// Twenty seeds, each giving its own repeatable series of twelve visits.
    /// </summary>
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, 20)];

    /// <summary>At any time of any visit, again and again.</summary>
    [Theory(Explicit = true)]
    [MemberData(nameof(Seeds))]
    public void Whenever_the_network_goes_and_comes_the_player_gets_on(int seed)
    {
        using var game = new RunningGame(robots: RobotBehaviour.Fight);
        var random = new Random(seed);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Score] = 20 });
        game.Network.SetConditions(delay: 150, loss: 0.1);
        for (var visit = 0; visit < 12; visit++)
        {
            game.Run(2);
            CloseAll(game);
            var mode = MatchLauncher.Modes[random.Next(MatchLauncher.Modes.Count)];
            MatchLauncher.Start(mode);
            // The product of two random numbers favours short waits but allows nearly 59 seconds.
            // The cut is drawn in the same way.
            var wait = random.NextDouble() * random.Next(1, 60);
            var cut = random.NextDouble() * random.Next(5, 60);
            var ends = random.Next(3) == 0;
            game.Run(wait);
            // Only a match that has started can be completed here, and the wait may have ended
            // while it was still loading.
            if (ends && MeManager.MainGame is { Started: true }) game.Match.Scheduler.Post(() => game.Match.Complete(winner: 0));
            game.Cut(cut);
            // Notes the visit among the errors, so a failure shows what led up to it. The list is
            // therefore never empty, and the last line looks for "Exception" only.
            game.Errors.Add($"(visit {visit}, {mode.Name}, {wait:0.0} s, cut for {cut:0.0} s{(ends ? ", at the end" : "")})");
            GoOn(game);
            if (Scenes.Current == "Lobby") continue;
            LobbyManager.Instance.ReturnToLobby();
            game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
        }
        Assert.DoesNotContain(game.Errors, error => error.Contains("Exception"));
    }

    /// <summary>
    /// Repeats the deadly blow with each look, because one that comes too early has no effect. It
    /// ends when the client, not just the server, knows of the fall. The blow comes from a player
    /// of another side.
    /// </summary>
    static void KnockOut(RunningGame game)
    {
        var match = game.Match;
        var me = match.Seats.People.Single().Character!;
        var enemy = match.Seats.Players.First(player => player.Info.Faction != me.Faction).Character;
        game.Until(() =>
        {
            // Nobody can be hurt when he has just come.
            match.Scheduler.Post(() => match.Damage.ApplyDamage(me, enemy, 10000));
            return MeManager.MainCharacter is { Fall: not null };
        }, "The knock-out", lookEvery: 0.1);
    }

    static void CloseAll(RunningGame game)
    {
        // Closing one window may bring up the next, so it tries again after half a second, 20
        // times at most.
        for (var i = 0; i < 20 && WindowManager.Instance.HasWindowPopup(); i++)
        {
            WindowManager.Instance.CloseAll();
            game.Run(0.5);
        }
    }

    /// <summary>Does what somebody does who wants to play on, until he can.</summary>
    /// <returns>What he reads meanwhile.</returns>
    static List<string> GoOn(RunningGame game)
    {
        var told = new List<string>();
        // Gives up after 240 rounds of half a second, two minutes of game time. Each round does
        // one thing at most, and messages come first. Being in the lobby or a match counts only
        // from the twelfth round, after 6 seconds, since the client may not have noticed the cut
        // before.
        for (var i = 0; i < 240; i++)
        {
            game.Run(0.5);
            if (IsConnecting) continue;
            if (RunningGame.Message is { } message)
            {
                told.Add(message);
                WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
            }
            else if (Scenes.Find<ReEnterGamePanel>() is { } question)
            {
                told.Add(question.myText.Content);
                question.myReturnBtn.Click();
            }
            else if (Scenes.Find<LoginPanel>() is { } login)
            {
                // While an attempt to connect is under way or the button is hidden, a click would
                // be pointless, so it waits for another round.
                if (ConnectManager.Instance.Status != ConnectStatus.NoneLink || !login.myLoginBtn.Obj.ActiveInTree) continue;
                login.myLoginBtn.Click();
            }
            else if (Scenes.Find<AwardPanel>()?.myCloseBtn is { Obj.ActiveInTree: true } done) done.Click();
            else if (Scenes.Find<GameEndPanel>()?.myBtn is { Obj.ActiveInTree: true } end) end.Click();
            else if (i > 10 && (IsInLobby || IsInMatch)) return told;
        }
        Assert.Fail($"He doesn't get on. {Scenes.Current}: {string.Join(" | ", told)}\n{string.Join('\n', game.Errors)}");
        return told;
    }

    /// <summary>
    /// The drop button exists in other phases too, so its content has to be visible.
    /// </summary>
    static bool IsInPlane => Scenes.Find<PlaneDropBtn>() is { myContent.ActiveInTree: true };

    /// <summary>
    /// Either panel means that the client is still trying by itself, and GoOn leaves it alone
    /// meanwhile.
    /// </summary>
    static bool IsConnecting =>
        WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL) || WindowManager.Instance.IsWindowPopup(WindowName.CONNECT_PANEL);

    /// <summary>He can press everything there.</summary>
    static bool IsInLobby =>
        ConnectManager.Instance is { Status: ConnectStatus.Success, GameStatus: GameConnectStatus.Success or GameConnectStatus.NoneLink }
        && Scenes.Find<LobbyUIRoot>() is { Started: true } && !UserOperateBlockManager.Instance.Block;

    /// <summary>
    /// Unlike in the lobby, the link to the match must stand as well. A match that has ended
    /// doesn't count, as its closing panels still have to be clicked away.
    /// </summary>
    static bool IsInMatch =>
        ConnectManager.Instance is { Status: ConnectStatus.Success, GameStatus: GameConnectStatus.Success }
        && MeManager.MainGame is { End: false } && Scenes.Find<GameUIBase>() != null;
}
