using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace MatchTests;

/// <summary>The way into matches and out of them again.</summary>
public class EntranceTests
{
    [Fact]
    public void Who_waits_sees_who_has_come_and_can_leave_a_match_and_start_another()
    {
        using var game = new RunningGame();
        game.LogIn();
        // As long as others might come, they are waited for.
        game.NewPlayer("ben").LogIn();
        for (var i = 0; i < 2; i++)
        {
            OperStartGame.DoOperation(10, 0, 0);
            game.Until(() => Scenes.Find<GamePrepareUI>() != null, "The waiting room", lookEvery: 0.2);
            game.Run(0.2);
            var prepare = Scenes.Find<GamePrepareUI>()!;
            Assert.Equal(("1", "/8"), (prepare.myCurrentPlayerText.Content, prepare.myMaxPlayerText.Content));
            Assert.Single(prepare.mySeatList, seat => seat.Obj.Active);
            // Once it counts down, nobody leaves.
            Assert.Equal((true, false), (prepare.myCountdownObj.Active, prepare.myExitBtn.Active));
            MeManager.MainGame!.FireWaitCountdownEnd();
            Assert.Equal((false, true), (prepare.myCountdownObj.Active, prepare.myExitBtn.Active));

            game.Until(() => Scenes.Find<GameTeamNormalUI>() != null, "The match");
            game.Run(1);
            Assert.Null(Scenes.Find<GamePrepareUI>());
            var terrain = MeManager.MainGame!.GridTerrain!;
            Assert.NotEmpty(terrain.GridTerrainDict);
            Assert.Equal(terrain.Info.GridTerrainIds.Count, terrain.GridTerrainDict.Count);
            Assert.Equal(8, Scenes.All<AttachNameUI>(inactiveToo: true).Count());

            // Whoever loses his link comes back into the running match.
            game.Cut(8);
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

    [Fact]
    public void Whoever_changes_his_mind_at_once_gets_the_toy_that_he_has_chosen_last()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Money] = 500 });
        game.Run(1);
        OperPlayerCollectionActive.DoOperation(120);
        game.Network.SetConditions(150);
        OperStartGame.DoOperation(15, 0, 0);
        game.Until(() => Scenes.Find<ChangeCharacterPanel>() != null, "The choice");
        game.Run(1);
        var own = game.Match.Seats.People.Single().Info;
        var before = own.CharacterClassId;
        Click(before == 110 ? 120 : 110);
        Click(before);
        game.Run(1);
        Assert.Equal(before, own.CharacterClassId);

        void Click(int toy)
        {
            Scenes.All<CharacterUnit>().Single(unit => unit.CharacterInfo.ClassId == toy).myBtn.Click();
            game.Run(0.1);
        }
    }

    [Fact]
    public void When_play_begins_its_interface_weapons_and_effects_are_loaded()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.NewPlayer("ben").LogIn();
        Templates.Reset();
        OperStartGame.DoOperation(10, 0, 0);
        game.Until(() => Scenes.Find<GamePrepareUI>() != null, "The waiting room", lookEvery: 0.2);
        game.Run(4.5);
        Assert.False(MeManager.MainGame!.Started);
        Assert.NotNull(Scenes.Find<GameTeamNormalUI>(inactiveToo: true));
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
    public void Whoever_plays_to_the_end_has_his_award_at_once()
    {
        using var game = new RunningGame();
        game.LogIn();
        var before = new Dictionary<PlayerItemType, int>(MeManager.MainPlayer!.ItemDict);
        game.Play(10);
        for (var minute = 0; minute < 6 && Scenes.Find<GameCompleteUI>() == null; minute++) game.Run(60);
        game.SeeResult();
        var player = MeManager.MainPlayer!;
        var award = AwardManager.Instance.AwardDictOnGameComplete!;
        Assert.True(award[PlayerItemType.Exp] > 0);
        foreach (var (item, gain) in award) Assert.Equal(before.GetValueOrDefault(item) + gain, player.ItemDict.GetValueOrDefault(item));

        // The server has noted the same.
        DeviceManager.Instance.Logout();
        game.LogIn();
        Assert.NotSame(player, MeManager.MainPlayer);
        Assert.Equal(MeManager.MainPlayer!.ItemDict, player.ItemDict);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Escape_leads_from_a_match_that_is_over_to_its_result_at_once()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        game.Match.Complete(winner: 0);
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.GAME_END_PANEL), "The end", lookEvery: 0.1);
        game.Run(0.5);
        game.Tap(Key.Escape, 0.2);
        Assert.False(WindowManager.Instance.IsWindowPopup("MatchMenu"));
        Assert.Null(MeManager.MainGame);
        game.SeeResult();
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Two_quick_presses_lead_to_the_result_and_not_past_it()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Network.SetConditions(delay: 100);
        game.Run(2);
        game.Play(17);
        game.Match.Scheduler.Post(() => game.Match.Complete(winner: 0));
        game.Until(() => Scenes.Find<GameEndPanel>()?.myBtn is { Obj.ActiveInTree: true }, "The way out");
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
    public void Whoever_loses_his_links_at_the_end_of_a_match_sees_his_result_and_has_his_award(double seconds)
    {
        using var game = new RunningGame();
        game.LogIn();
        // The first rank is full.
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
        game.SeeResult();
        game.Run(1);
        Assert.Equal(award, MeManager.MainPlayer!.Exp);
        game.KnowsWhatNewcomersKnow();
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Whoever_stays_in_the_lobby_while_his_match_ends_sees_his_award()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        DeviceManager.Instance.Logout();
        game.Run(1);
        game.LogIn();
        game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question");
        WindowManager.Instance.CloseAll();
        game.Run(1);
        game.Match.Complete(winner: 0);
        game.Run(1);
        Assert.InRange(MeManager.MainPlayer!.Exp, 1, int.MaxValue);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_toy_of_the_last_match_waits_in_the_lobby_and_for_the_next_match()
    {
        const int toy = 130;
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Money] = 1000 });
        game.Run(0.5);
        OperPlayerCollectionActive.DoOperation(toy);
        OperStartGame.DoOperation(10, 0, 0);
        game.Until(() => Scenes.Find<GamePrepareUI>() != null, "The match", lookEvery: 0.2);
        OperChangeCharacterStart.DoOperation();
        OperChangeCharacter.DoOperation(toy);
        OperChangeCharacterEnd.DoOperation(true);
        game.Until(() => MeManager.MainGame is { Started: true }, "The fight");

        game.Match.Complete(winner: 0);
        game.SeeResult();
        Assert.Equal(toy, Scenes.Find<CharacterSelector>()!.GetCurrentCharacterId());
        game.KnowsWhatNewcomersKnow();
        game.Play(10);
        Assert.Equal(toy, MeManager.MainCharacterEntity!.Info.ClassId);
        Assert.Empty(game.Errors);
    }

    /// <summary>A window more on the way, or one that is slow to answer, would be noticed by nobody but the players.</summary>
    [Fact]
    public void From_the_end_of_a_match_Enter_leads_into_the_next()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperPlayerChangeName.DoOperation("Pip");
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 40 });
        game.Run(0.5);
        game.Play(10);
        var match = game.Match;
        var me = match.Seats.People.Single().Character!;
        game.Until(() =>
        {
            var enemy = match.Game.GetEntities<CharacterEntity>().First(toy => toy.Faction != me.Faction);
            match.Scheduler.Post(() => match.Damage.ApplyDamage(enemy, me, 500));
            return match.Rules.Best().Contains(me.Id);
        }, "A deed that makes him the best");
        match.Complete(me.Faction);
        game.Until(() => MeManager.MainGame is { End: true }, "The end", lookEvery: 0.1);

        var presses = new List<string>();
        var seconds = 0.0;
        for (; MeManager.MainGame is null or { End: true }; seconds += 0.1)
        {
            Assert.True(seconds < 30, string.Join(", ", presses));
            var answer = Scenes.All<ButtonHotkey>().FirstOrDefault(HearsEnter);
            if (answer != null) presses.Add($"{answer.Obj.Name} after {seconds:0.0} s");
            RunningGame.Press(Key.Enter, answer != null);
            game.Run(0.1);
            RunningGame.Press(Key.Enter, false);
        }
        Assert.True(presses.Count <= 5 && seconds < 11.5, $"{seconds:0.0} s: {string.Join(", ", presses)}");

        static bool HearsEnter(ButtonHotkey key)
        {
            if (!key.IsEnabledInTree() || !key.myKeys.Contains(Key.Enter)) return false;
            if (key.Obj.FindInParents<PopupWindow>() != WindowManager.Instance.GetTopWindow()) return false;
            return key is { Enabled: true, myButton: { Enabled: true, IsUsable: true } };
        }
    }

    [Fact(Explicit = true)]
    public void A_hundred_matches_leave_nothing_behind()
    {
        using var game = new RunningGame();
        game.LogIn();
        var left = new List<(int Objects, long Memory)>();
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
            left.Add((Scenes.All().Count(), GC.GetTotalMemory(true)));
        }
        Assert.Empty(game.Errors);
        Assert.InRange(left[^1].Objects, 0, left[1].Objects);
        Assert.True(left[^1].Memory < left[1].Memory + 2_000_000, string.Join(", ", left));
    }
}
