using Client;
using Common;
using Engine;

namespace MatchTests;

/// <summary>Entering matches and leaving them again.</summary>
public class EntranceTests
{
    [Fact]
    public void A_player_sees_who_has_joined_and_can_leave_a_match_and_start_another()
    {
        using var game = new RunningGame();
        game.LogIn();
        // The server waits for others only while somebody else is online.
        game.NewPlayer("ben").LogIn();
        for (var i = 0; i < 2; i++)
        {
            OperStartGame.DoOperation(10, 0, 0);
            game.Until(() => Scenes.Find<GamePrepareUI>() != null, "The waiting room", checkInterval: 0.2);
            game.Run(0.2);
            var prepare = Scenes.Find<GamePrepareUI>()!;
            Assert.Equal(("1", "8"), (prepare.myCurrentPlayerText.Content, prepare.myMaxPlayerText.Content));
            Assert.Single(prepare.mySeatList, seat => seat.Obj.Active);
            // Nobody can leave during the countdown.
            Assert.Equal((true, false), (prepare.myCountdownObj.Active, prepare.myExitBtn.Active));
            MeManager.MainGame!.FireWaitCountdownEnd();
            Assert.Equal((false, true), (prepare.myCountdownObj.Active, prepare.myExitBtn.Active));

            game.Until(() => Scenes.Find<GameTeamNormalUI>() != null, "The match");
            game.Run(1);
            Assert.Null(Scenes.Find<GamePrepareUI>());
            var terrain = MeManager.MainGame!.GridTerrain!;
            Assert.NotEmpty(terrain.GridTerrainDict);
            Assert.Equal(terrain.Info.GridTerrainIds.Count, terrain.GridTerrainDict.Count);
            Assert.Equal(8, Scenes.All<AttachNameUI>(includeInactive: true).Count());

            // After an outage, the player returns to the running match.
            game.InterruptNetwork(8);
            game.Run(2);
            game.Until(() => MeManager.MainCharacter != null && Scenes.Find<GameTeamNormalUI>() != null, "The match again");
            Assert.Null(Scenes.Find<GamePrepareUI>());

            var menu = WindowManager.Instance.Popup("MatchMenu")!;
            game.Run(0.5);
            menu.Find("Leave")!.Get<Button>()!.Click();
            game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
            Assert.Null(MeManager.MainGame);
        }
        Assert.Empty(game.Errors);
    }

    /// <summary>Robots fill the match at once if nobody else is online.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_countdown_ends_with_one_and_not_with_zero(bool isAlone)
    {
        using var game = new RunningGame();
        game.LogIn();
        if (!isAlone) game.NewPlayer("ben").LogIn();
        var frames = new List<string>();
        game.Stepped += () =>
        {
            if (MeManager.MainGame is { Started: false } && Scenes.Find<GamePrepareUI>() is { myCountdownObj.Active: true } prepare)
                frames.Add(prepare.myCountdownUI.myText.Content);
        };
        game.Play(10);
        // Nobody sees a number that is visible for a few frames only.
        var numbers = frames.CountBy(static number => number).Where(static number => number.Value > 3).Select(static number => number.Key);
        Assert.Equal(["2", "1"], numbers.TakeLast(2));
    }

    [Fact]
    public void Of_two_quick_toy_choices_the_last_one_counts()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Money] = 500 });
        game.Run(1);
        OperPlayerCollectionActive.DoOperation(120);
        game.Network.SetConditions(150);
        OperStartGame.DoOperation(15, 0, 0);
        game.Until(() => Scenes.Find<ChangeCharacterPanel>() != null, "The character selection");
        game.Run(1);
        var info = game.Match.Seats.People.Single().Info;
        var before = info.CharacterClassId;
        Click(before == 110 ? 120 : 110);
        Click(before);
        game.Run(1);
        Assert.Equal(before, info.CharacterClassId);

        void Click(int toy)
        {
            Scenes.All<CharacterUnit>().Single(unit => unit.CharacterInfo.ClassId == toy).myBtn.Click();
            game.Run(0.1);
        }
    }

    [Fact]
    public void The_interface_weapons_and_effects_are_loaded_before_the_match_starts()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.NewPlayer("ben").LogIn();
        Templates.Reset();
        OperStartGame.DoOperation(10, 0, 0);
        game.Until(() => Scenes.Find<GamePrepareUI>() != null, "The waiting room", checkInterval: 0.2);
        game.Run(4.5);
        Assert.False(MeManager.MainGame!.Started);
        Assert.NotNull(Scenes.Find<GameTeamNormalUI>(includeInactive: true));
        var content = Resources.Files;
        Resources.Files = new(Path.GetTempPath());
        try
        {
            Assert.All((string[])["Weapon/312", "Trigger/33030"], name => Assert.NotNull(Templates.Find(name)));
        }
        finally
        {
            Resources.Files = content;
        }
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_player_who_finishes_a_match_gets_the_award_at_once()
    {
        using var game = new RunningGame();
        game.LogIn();
        var before = new Dictionary<PlayerItemType, int>(MeManager.MainPlayer!.ItemDict);
        game.Play(10);
        for (var minute = 0; minute < 6 && Scenes.Find<GameCompleteUI>() == null; minute++) game.Run(60);
        game.CloseResult();
        var player = MeManager.MainPlayer!;
        var award = AwardManager.Instance.AwardDictOnGameComplete!;
        Assert.True(award[PlayerItemType.Exp] > 0);
        foreach (var (item, gain) in award) Assert.Equal(before.GetValueOrDefault(item) + gain, player.ItemDict.GetValueOrDefault(item));

        // The server has stored the same.
        DeviceManager.Instance.Logout();
        game.LogIn();
        Assert.NotSame(player, MeManager.MainPlayer);
        Assert.Equal(MeManager.MainPlayer!.ItemDict, player.ItemDict);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Escape_leads_from_a_finished_match_straight_to_its_result()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        WindowManager.Instance.Popup("MatchMenu");
        game.Run(0.5);
        game.Match.Complete(winner: 0);
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.GAME_END_PANEL), "The end", checkInterval: 0.1);
        Assert.False(WindowManager.Instance.IsWindowPopup("MatchMenu"));
        game.Run(0.5);
        game.Tap(Key.Escape, 0.2);
        Assert.False(WindowManager.Instance.IsWindowPopup("MatchMenu"));
        Assert.Null(MeManager.MainGame);
        game.CloseResult();
        game.Run(1);
        // The player has seen the result, so the next login leads to the lobby and not to the old match.
        game.AssertMatchesFreshLogin();
        game.Run(2);
        Assert.Equal("Lobby", Scenes.Current);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_double_click_at_the_end_of_a_match_does_not_skip_the_result()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Network.SetConditions(delay: 100);
        game.Run(2);
        game.Play(17);
        game.Match.Scheduler.Post(() => game.Match.Complete(winner: 0));
        game.Until(() => Scenes.Find<GameEndPanel>()?.myBtn is { Obj.ActiveInTree: true }, "The exit button");
        for (var i = 0; i < 2; i++)
        {
            Scenes.Find<GameEndPanel>()!.myBtn.Click();
            game.Run(0.15);
        }
        game.Run(1);
        Assert.NotNull(Scenes.Find<GameIndividualCompletePanel>());
    }

    [Theory]
    [InlineData(7), InlineData(40)]
    public void A_player_disconnected_at_the_end_of_a_match_still_sees_the_result_and_gets_the_award(double seconds)
    {
        using var game = new RunningGame();
        game.LogIn();
        // Three stars fill the first rank, so one more leads to the second.
        OperDebugAward.DoOperation(new() { [PlayerItemType.Score] = 3 });
        game.Play(10);
        game.Network.IsDown = true;
        game.Run(1);
        game.Match.Complete(winner: 0);
        game.Run(seconds);
        game.Network.IsDown = false;
        if (seconds > 20)
        {
            WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
            game.PressPlay();
        }
        game.Until(() => AwardManager.Instance.AwardDictOnGameComplete != null, "The result");
        var award = AwardManager.Instance.AwardDictOnGameComplete![PlayerItemType.Exp];
        Assert.Equal((1, 2), (AwardManager.Instance.PreRank, MeManager.MainPlayer!.Rank));
        game.CloseResult();
        game.Run(1);
        Assert.Equal(award, MeManager.MainPlayer!.Exp);
        game.AssertMatchesFreshLogin();
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_player_who_stays_in_the_lobby_gets_the_award_when_the_match_ends()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        DeviceManager.Instance.Logout();
        game.Run(1);
        game.LogIn();
        game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question whether to return to the match");
        WindowManager.Instance.CloseAll();
        game.Run(1);
        game.Match.Complete(winner: 0);
        game.Run(1);
        Assert.InRange(MeManager.MainPlayer!.Exp, 1, int.MaxValue);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_toy_of_the_last_match_stays_selected_in_the_lobby_and_for_the_next_match()
    {
        const int toy = 130;
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Money] = 1000 });
        game.Run(0.5);
        OperPlayerCollectionActive.DoOperation(toy);
        OperStartGame.DoOperation(10, 0, 0);
        game.Until(() => Scenes.Find<GamePrepareUI>() != null, "The match", checkInterval: 0.2);
        OperChangeCharacterStart.DoOperation();
        OperChangeCharacter.DoOperation(toy);
        OperChangeCharacterEnd.DoOperation(true);
        game.Until(() => MeManager.MainGame is { Started: true }, "The fight");

        game.Match.Complete(winner: 0);
        game.CloseResult();
        Assert.Equal(toy, Scenes.Find<LobbyToys>()!.GetCurrentCharacterId());
        game.AssertMatchesFreshLogin();
        game.Play(10);
        Assert.Equal(toy, MeManager.MainCharacterEntity!.Info.ClassId);
        Assert.Empty(game.Errors);
    }

    /// <summary>Catches an additional window on the way, or one that reacts slowly. Otherwise only players would notice.</summary>
    [Fact]
    public void Enter_alone_leads_from_the_end_of_a_match_into_the_next()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperPlayerChangeName.DoOperation("Pip");
        // The match brings a new level.
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 40 });
        game.Run(0.5);
        game.Play(10);
        var match = game.Match;
        var me = match.Seats.People.Single().Character!;
        game.Until(() =>
        {
            var enemy = match.Game.GetEntities<CharacterEntity>().First(toy => toy.Faction != me.Faction);
            match.Scheduler.Post(() => match.Damage.ApplyDamage(enemy, me, 500));
            return match.Rules.FindBestToys().Contains(me.Id);
        }, "The player's first place");
        match.Complete(me.Faction);
        game.Until(() => MeManager.MainGame is { End: true }, "The end", checkInterval: 0.1);

        var presses = new List<string>();
        var seconds = 0.0;
        for (; MeManager.MainGame is null or { End: true }; seconds += 0.1)
        {
            Assert.True(seconds < 30, string.Join(", ", presses));
            var hotkey = Scenes.All<ButtonHotkey>().FirstOrDefault(RespondsToEnter);
            if (hotkey != null) presses.Add($"{hotkey.Obj.Name} after {seconds:0.0} s");
            RunningGame.Press(Key.Enter, hotkey != null);
            game.Run(0.1);
            RunningGame.Press(Key.Enter, false);
        }
        Assert.True(presses.Count <= 6 && seconds < 11.5, $"{seconds:0.0} s: {string.Join(", ", presses)}");

        static bool RespondsToEnter(ButtonHotkey key)
        {
            if (UserOperateBlockManager.Instance.Block || !key.IsEnabledInTree() || !key.myKeys.Contains(Key.Enter)) return false;
            var window = key.Obj.FindInParents<PopupWindow>();
            if (window != WindowManager.Instance.GetTopWindow() || window is { IgnoresKeys: true }) return false;
            return key is { Enabled: true, myButton: { Enabled: true, IsUsable: true } };
        }
    }

    [Fact(Explicit = true)]
    public void A_hundred_matches_leak_neither_objects_nor_memory()
    {
        using var game = new RunningGame();
        game.LogIn();
        var usage = new List<(int Objects, long Memory)>();
        for (var i = 0; i <= 100; i++)
        {
            game.Play(10);
            RunningGame.Press(Key.D, true);
            game.Run(1);
            RunningGame.Press(Key.D, false);
            LobbyManager.Instance.ExitGame((_, _) => MySceneManager.Instance.EnterLobbyScene());
            game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
            game.Run(3);
            if (i % 20 != 0) continue;
            GC.Collect();
            GC.WaitForPendingFinalizers();
            usage.Add((Scenes.All().Count(), GC.GetTotalMemory(true)));
        }
        Assert.Empty(game.Errors);
        Assert.InRange(usage[^1].Objects, 0, usage[1].Objects);
        Assert.True(usage[^1].Memory < usage[1].Memory + 2_000_000, string.Join(", ", usage));
    }
}
