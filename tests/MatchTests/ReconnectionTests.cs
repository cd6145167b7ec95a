using Base;
using Client;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>
/// The network may fail at any moment. Afterwards the player is back in the match or reads why not, and can play the next one.
/// </summary>
public class ReconnectionTests
{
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
            game.Network.IsDown = true;
            menu.Find("Leave")!.Get<Button>()!.Click();
        },
        ["the choice of toys"] = static game =>
        {
            OperStartGame.DoOperation(15, 0, 0);
            game.Until(() => Scenes.Find<ChangeCharacterPanel>() != null, "The character selection");
        },
        ["the plane"] = static game =>
        {
            OperStartGame.DoOperation(17, 0, 0);
            game.Until(() => IsInPlane, "The plane");
        },
        ["the tutorial"] = static game =>
        {
            game.Play(34);
            game.Run(3);
        },
        ["a chest"] = static game =>
        {
            game.Network.IsDown = true;
            PlayerChestModel.Instance!.myOpenBtn.FireClick();
        },
    };

    /// <summary>
    /// Each moment with an outage that nobody notices, one after which the client reconnects automatically, and one that ends the
    /// connection. Only the most revealing combinations run by default.
    /// </summary>
    public static IEnumerable<TheoryDataRow<string, int>> Cuts =>
        from moment in moments.Keys
        from seconds in (int[])[5, 14, 40]
        let runsByDefault = moment is "a fight" or "the plane" ? seconds == 40 : moment is not "a knock-out" && seconds == 14
        select new TheoryDataRow<string, int>(moment, seconds) { Explicit = !runsByDefault };

    [Theory, MemberData(nameof(Cuts))]
    public void After_an_outage_the_player_can_play_on(string moment, int seconds)
    {
        using var game = new RunningGame(robots: RobotBehaviour.Fight);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Medal] = 10, [PlayerItemType.Score] = 20 });
        game.Network.SetConditions(delay: 150, loss: 0.1);
        game.Run(3);
        CloseAll(game);
        moments[moment](game);
        game.InterruptNetwork(seconds);
        Assert.Equal(seconds == 40, PlayOn(game).Contains(LanguageManager.Instance.GetText("no_connection")));
        if (Scenes.Current != "Lobby") LobbyManager.Instance.ReturnToLobby();
        game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
        game.Run(3);
        CloseAll(game);
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.WaitForMatch();
        Assert.DoesNotContain(game.Errors, error => !error.Contains("overTime"));
    }

    [Theory]
    [InlineData(10, true), InlineData(13, false), InlineData(18, true)]
    public void A_player_who_reconnects_while_knocked_out_sees_the_remaining_wait(int mode, bool isShort)
    {
        const int wait = 50;
        using var game = new RunningGame(robots: RobotBehaviour.Rest);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Play(mode);
        game.Until(() => MeManager.MainCharacter != null && !game.Match.Rules.IsPeace, "The fight");
        var info = MeManager.MainGame!.Info;
        var reliveDelay = info.ReliveDelay;
        var freeFightTime = (info as GameInfoFreeFight)?.ReliveTime;
        var bombTimes = (info as GameInfoTeamC4)?.ReliveTime.ToArray();
        try
        {
            info.ReliveDelay = wait;
            if (info is GameInfoFreeFight free) free.ReliveTime = wait;
            if (info is GameInfoTeamC4 bomb) Array.Fill(bomb.ReliveTime, wait);
            KnockOut(game);
            game.Run(2);
            Assert.InRange(ShownSeconds(), wait - 4, wait - 1);
            var text = Scenes.Find<MeRelivePanel>()?.myText.Content;
            game.InterruptNetwork(isShort ? 9 : 25);
            PlayOn(game);
            var remaining = wait - TimeManager.Instance.CalcTimeElapsed(MeManager.MainCharacter!.Fall!.StartTime);
            Assert.InRange(ShownSeconds(), remaining - 1.5f, remaining + 1.5f);
            Assert.Equal(text, Scenes.Find<MeRelivePanel>()?.myText.Content);
        }
        finally
        {
            info.ReliveDelay = reliveDelay;
            if (info is GameInfoFreeFight free) free.ReliveTime = freeFightTime!.Value;
            if (info is GameInfoTeamC4 bomb) bombTimes!.CopyTo(bomb.ReliveTime, 0);
        }

        static int ShownSeconds()
        {
            var clock = Scenes.Find<MeRelivePanel>()?.myTimeText ?? Scenes.Find<GameTeamC4UI>()!.myDieCountdown.myText;
            return int.Parse(clock.Content);
        }
    }

    [Fact]
    public void A_player_who_reconnects_sees_the_open_shop_its_clock_and_the_ticking_bomb()
    {
        using var game = new RunningGame(robots: RobotBehaviour.Rest);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Play(18);
        var match = (GameTeamC4)game.Match.Game;
        var me = game.Match.Seats.People.Single().Character!;
        game.Match.Scheduler.Post(() => game.Match.Movement.SetPos(me, match.GetEntities<ManualStoreEntity>().First().Pos + Space.Right));
        game.Until(() => Scenes.Find<StoreMenu>() != null, "The store menu", checkInterval: 0.1);
        Reconnect();
        Assert.NotNull(Scenes.Find<StoreMenu>());
        Assert.NotEqual(0, match.ShopSecondsLeft);
        Assert.Equal($"{match.ShopSecondsLeft}", Scenes.Find<ShopClock>()!.mySeconds.Content);

        game.Until(() => match.IsStarted, "The round");
        var bomb = match.GetEntities<AccessoryC4Entity>().Single();
        var carrier = match.Find<CharacterEntity>(bomb.OwnerId)!;
        game.Match.Scheduler.Post(() => game.Match.Movement.SetPos(carrier, match.GetEntities<C4RegionEntity>().First().Pos));
        game.Until(() => bomb.State == C4State.Start, "The bomb's countdown");
        game.Run(1);
        var objective = Objective();
        Reconnect();
        var countdown = bomb.ActionHandler!.Find<CountDownActionEntity>()!;
        var remaining = countdown.Time - TimeManager.Instance.CalcTimeElapsed(countdown.StartTime);
        Assert.InRange(int.Parse(Scenes.Find<GameTimePanel>()!.myCountdownUI.myText.Content), remaining - 1, remaining + 1);
        Assert.Equal(objective, Objective());
        Assert.Empty(game.Errors);

        static string Objective() => Scenes.Find<BombObjectiveText>()!.myWords.myKey;

        void Reconnect()
        {
            DeviceManager.Instance.Logout();
            game.Run(0.5);
            game.PressPlay();
            game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question whether to return to the match", checkInterval: 0.1);
            Scenes.Find<ReEnterGamePanel>()!.myReturnBtn.Click();
            game.Until(() => Scenes.Find<GameTimePanel>() != null, "The match", checkInterval: 0.1);
            game.Run(0.1);
        }
    }

    [Theory]
    [InlineData(9), InlineData(40)]
    public void The_contents_of_a_chest_are_shown_even_if_the_connection_broke_as_it_opened(int seconds)
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Medal] = 10 });
        game.Run(2);
        CloseAll(game);
        var medalsBefore = MeManager.MainPlayer!.Medal;
        game.Network.SetConditions(150);
        PlayerChestModel.Instance!.myOpenBtn.FireClick();
        // The request gets through, but the response doesn't.
        game.Run(0.1);
        game.InterruptNetwork(seconds);
        PlayOn(game);
        game.Until(() => Scenes.Find<ChestRewardPanel>() != null, "The reward window");
        Assert.Equal(medalsBefore - 10, MeManager.MainPlayer.Medal);
    }

    [Fact]
    public void A_player_who_reconnects_in_the_plane_cannot_move_until_the_ride_ends()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(1);
        moments["the plane"](game);
        var before = MeManager.MainCharacter;
        game.Match.Seats.People.Single().Link!.Close();
        game.Until(() => MeManager.MainCharacter is { } me && me != before && IsInPlane, "The plane again", checkInterval: 0.1);
        game.Run(1);
        Assert.False(MeManager.MainCharacter!.myMoveAgent.GetMoveEnable());
        Assert.Empty(game.Errors);
        game.Until(() => !IsInPlane, "The end of the ride");
        game.Run(1);
        Assert.True(MeManager.MainCharacter!.myMoveAgent.GetMoveEnable());
    }

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, 20)];

    /// <summary>Outages at random times, in one match after another.</summary>
    [Theory(Explicit = true)]
    [MemberData(nameof(Seeds))]
    public void After_outages_at_random_times_the_player_can_play_on(int seed)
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
            var wait = random.NextDouble() * random.Next(1, 60);
            var outage = random.NextDouble() * random.Next(5, 60);
            var endsMatch = random.Next(3) == 0;
            game.Run(wait);
            if (endsMatch && MeManager.MainGame is { Started: true }) game.Match.Scheduler.Post(() => game.Match.Complete(winner: 0));
            game.InterruptNetwork(outage);
            game.Errors.Add($"(visit {visit}, {mode.Name}, {wait:0.0} s, cut for {outage:0.0} s{(endsMatch ? ", at the end" : "")})");
            PlayOn(game);
            if (Scenes.Current == "Lobby") continue;
            LobbyManager.Instance.ReturnToLobby();
            game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
        }
        Assert.DoesNotContain(game.Errors, error => error.Contains("Exception"));
    }

    static void KnockOut(RunningGame game)
    {
        var match = game.Match;
        var me = match.Seats.People.Single().Character!;
        var enemy = match.Seats.Players.First(player => player.Info.Faction != me.Faction).Character;
        game.Until(() =>
        {
            // A toy can't be hurt right after it has spawned, so this is repeated until it works.
            match.Scheduler.Post(() => match.Damage.ApplyDamage(me, enemy, 10000));
            return MeManager.MainCharacter is { Fall: not null };
        }, "The knock-out", checkInterval: 0.1);
    }

    static void CloseAll(RunningGame game)
    {
        for (var i = 0; i < 20 && WindowManager.Instance.HasWindowPopup(); i++)
        {
            WindowManager.Instance.CloseAll();
            game.Run(0.5);
        }
    }

    /// <summary>Closes dialogs, logs in and returns to the match, as a player would, until they can play on.</summary>
    /// <returns>The messages shown meanwhile.</returns>
    static List<string> PlayOn(RunningGame game)
    {
        var messages = new List<string>();
        for (var i = 0; i < 240; i++)
        {
            game.Run(0.5);
            if (IsConnecting) continue;
            if (RunningGame.Message is { } message)
            {
                messages.Add(message);
                WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
            }
            else if (Scenes.Find<ReEnterGamePanel>() is { } question)
            {
                messages.Add(question.myText.Content);
                question.myReturnBtn.Click();
            }
            else if (Scenes.Find<LoginPanel>() is { } login)
            {
                if (ConnectManager.Instance.Status != ConnectStatus.NoneLink || !login.myLoginBtn.Obj.ActiveInTree) continue;
                login.myLoginBtn.Click();
            }
            else if (RunningGame.ShowPrizes()) Scenes.Find<AwardPanel>()!.myCloseBtn!.Click();
            else if (Scenes.Find<GameEndPanel>()?.myBtn is { Obj.ActiveInTree: true } end) end.Click();
            else if (i > 10 && (IsInLobby || IsInMatch)) return messages;
        }
        Assert.Fail($"The player can't play on. {Scenes.Current}: {string.Join(" | ", messages)}\n{string.Join('\n', game.Errors)}");
        return messages;
    }

    static bool IsInPlane => Scenes.Find<PlaneDropBtn>() is { myContent.ActiveInTree: true };

    static bool IsConnecting =>
        WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL) || WindowManager.Instance.IsWindowPopup(WindowName.CONNECT_PANEL);

    /// <summary>Whether the player is in the lobby and can use everything there.</summary>
    static bool IsInLobby =>
        ConnectManager.Instance is { Status: ConnectStatus.Success, GameStatus: GameConnectStatus.Success or GameConnectStatus.NoneLink }
        && Scenes.Find<LobbyUIRoot>() is { Started: true } && !UserOperateBlockManager.Instance.Block;

    static bool IsInMatch =>
        ConnectManager.Instance is { Status: ConnectStatus.Success, GameStatus: GameConnectStatus.Success }
        && MeManager.MainGame is { End: false } && Scenes.Find<GameUIBase>() != null;
}
