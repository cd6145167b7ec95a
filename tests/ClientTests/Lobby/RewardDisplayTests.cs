/*
 * Checks the lobby's reward windows, rank display, chest and hints against a running client and
 * server. xUnit creates a new instance for each test, so the constructor logs in a player and
 * Dispose ends that game. Tests usually grant something through Award, which goes to the server
 * and back, then look up the live panels with Scenes.Find and compare what they show. Time passes
 * only while the game is run, so the waits between clicks and assertions are part of what is
 * tested. Many tests end by asserting that the game has logged no errors.
 */
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>How the lobby shows the rewards of a match.</summary>
public sealed class RewardDisplayTests : IDisposable
{
    readonly RunningGame game = new();

    public RewardDisplayTests()
    {
        game.LogIn();
        // The lobby gets a second to settle before a test looks for its objects.
        game.Run(1);
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Sends the award as a request and runs half a second, so that the reply has arrived and its
    /// windows can open before the caller goes on. The amount is added to what the player has and
    /// may be negative.
    /// </summary>
    void Award(PlayerItemType type, int amount)
    {
        var request = new PlayerAwardRequest { AwardDict = new() { [type] = amount }, NotifyClient = true };
        GameNetUtils.PlayerRPC(ReqType.PLAYER_DEBUG_AWARD, request, null);
        game.Run(0.5);
    }

    [Fact]
    public void A_rank_change_ends_with_the_number_of_stars_that_the_player_has()
    {
        Award(PlayerItemType.Score, 2);
        var panel = Scenes.Find<RankChangePanel>()!;
        Assert.Equal((1, 1, 0, 2), (panel.PreRank, panel.CurRank, panel.PreScore, panel.CurScore));
        // The first click comes about 1.5 s after the award and must leave the panel open. The
        // same click a second later closes it.
        game.Run(1);
        panel.myCloseBtn.Click();
        Assert.True(panel.Obj.Active);
        game.Run(1);
        panel.myCloseBtn.Click();
        Assert.False(panel.Obj.Active);

        // Rank before and after, score before and after, lit stars, star slots, and the text beside the big star.
        (int, int, int, int, int, int, string)[] changes =
        [
            (1, 1, 0, 2, 2, 3, ""), (1, 2, 3, 4, 1, 3, ""), (2, 1, 4, 2, 2, 3, ""), (7, 7, 28, 26, 1, 5, ""),
            (12, 12, 55, 56, 0, 0, "x6"), (12, 12, 61, 62, 0, 0, "x12"), (12, 12, 62, 61, 0, 0, "x11"),
        ];
        // Stars are counted within the rank. Score 4 at rank 2 lights 1 of 3 because rank 1 took
        // the first 3. At rank 12 there are no slots, only a number: score 56 gives x6 and 62
        // gives x12, so 50 stars lie below it.
        foreach (var (preRank, rank, preScore, score, lit, slots, bigStarCount) in changes)
        {
            RankChangePanel.Popup(preRank, rank, preScore, score);
            // The stars move first, so they are counted only after the animation has had time to
            // end.
            game.Run(3.5);
            Assert.Equal((lit, slots), (Count(panel.myStars), Count(panel.myStarBgs)));
            // A hidden text counts as empty, since it may still hold the number of an earlier
            // case.
            Assert.Equal(bigStarCount, panel.myBigStarCount.Obj.ActiveInTree ? panel.myBigStarCount.Content : "");
            // After a loss, only the number is left.
            Assert.Equal(bigStarCount != "" && score > preScore, panel.myBigStar.ActiveInTree);
            Assert.Equal(LanguageManager.Instance.GetText($"rank_{rank}"), panel.RankName.Content);
            panel.myCloseBtn.Click();
        }
        Assert.Empty(game.Errors);

        static int Count(IEnumerable<SceneObject> stars) => stars.Count(star => star.ActiveInTree);
    }

    [Fact]
    public void The_rank_display_follows_every_star_immediately()
    {
        var plate = Scenes.Find<PlayerRank>()!;
        // The awards add up, so the totals are 4, 16 and 14 stars. The last step checks that the
        // display also falls back a grade.
        foreach (var (stars, grade, lit) in new[] { (4, 1, 1), (12, 3, 1), (-2, 2, 4) })
        {
            Award(PlayerItemType.Score, stars);
            Assert.Equal(LanguageManager.Instance.GetText($"grade_{grade}"), plate.myBadge.myTextGrade!.Content);
            // A place that is shown but tinted is an empty one. Only active and white places are
            // lit.
            Assert.Equal(lit, plate.myPlaces.Count(place => place.Obj.Active && place.Colour == Base.Colour.White));
        }
    }

    [Fact]
    public void The_result_panel_counts_up_its_rewards_and_starts_again_when_reopened()
    {
        // The player must already own the experience, because the panel counts towards the present
        // total: 160 now and 150 gained means that it starts at 10, on level 1.
        Award(PlayerItemType.Exp, 160);
        // The award itself may have opened windows such as the one for a new level, which don't
        // belong to this test.
        WindowManager.Instance.CloseAll();
        var canvas = new SceneObject("canvas");
        canvas.Add<Canvas>();
        var panel = Templates.Copy("Award/Panel", canvas)!.Get<AwardPanel>()!;
        panel.Init(
            new() { [PlayerItemType.Exp] = 150, [PlayerItemType.Money] = 15, [PlayerItemType.Medal] = 7 },
            new() { [MoneyReason.Win] = 10, [MoneyReason.Mvp] = 5 });
        var levels = new List<string>();
        // Runs 8 s in steps of 0.1 s and notes the level only when it changes. A level that was
        // skipped or shown twice would therefore alter the list.
        for (var i = 0; i < 80; i++)
        {
            game.Run(0.1);
            if (levels.LastOrDefault() != panel.myLevelText.Content) levels.Add(panel.myLevelText.Content);
            // After 36 steps, at 3.6 s, the panel is closed and reopened. The first count to 5
            // must be over by then, and the second must fit into the remaining 4.4 s.
            if (i != 35) continue;
            panel.Obj.Active = false;
            panel.Obj.Active = true;
        }
        Assert.Equal(["1", "2", "3", "4", "5", "1", "2", "3", "4", "5"], levels);
        // Level 5 reaches from 160 to 200, so with exactly 160 the bar stands at its lower end.
        Assert.Equal((160, 160, 200), (panel.myExpSlider!.Value, panel.myExpSlider.Min, panel.myExpSlider.Max));
        Assert.Equal(["10", "5"], panel.myMoneySlot.FindAllInChildren<AwardMoneyItem>().Select(line => line.myMoneyText.Content));
        Assert.Equal(4, panel.myMedals.Count(medal => medal.Active));
        Assert.True(panel.myCloseBtn!.Obj.Active);

        // A result without experience doesn't move the bar, and coins without reasons are shown in a single line.
        panel.Init(new() { [PlayerItemType.Money] = 7 }, null);
        // The same panel is used again, so this also shows that the coin lines and medals of the
        // first result are gone.
        game.Run(5);
        Assert.Equal(("0", "5", 160), (panel.myAwardExpText.Content, panel.myLevelText.Content, panel.myExpSlider.Value));
        Assert.Equal("7", Assert.Single(panel.myMoneySlot.FindAllInChildren<AwardMoneyItem>()).myMoneyText.Content);
        Assert.DoesNotContain(panel.myMedals, medal => medal.Active);

        // If the chests have no room for more medals, the panel says so.
        panel.Init(new() { [PlayerItemType.Medal] = 0 }, null);
        Assert.Equal(LanguageManager.Instance.GetText("result_medals_full"), panel.myMedalWords!.Obj.Get<Text>()!.Content);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_new_level_is_shown_immediately_and_then_what_it_unlocks()
    {
        // Level 4 unlocks a mode and the second weapon.
        Award(PlayerItemType.Exp, 120);
        Assert.Equal(["LevelUpPanel", "OpenSwitchPanel"], CloseAllWindows());

        // After a match, the new star comes first. Level 5 unlocks the dodge.
        game.Play(MatchLauncher.Modes[0].ClassId);
        // Level 5 starts at 160 and the player has 120, so this match has to bring at least 40
        // experience for the expected windows to appear.
        game.Match.Complete(winner: 0);
        game.CloseResult();
        game.Run(1.5);
        Assert.Equal(["LevelUpPanel", "RankChangePanel", "OpenRollPanel"], CloseAllWindows());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_player_who_leaves_just_as_a_match_ends_sees_the_right_rewards_and_the_next_hint()
    {
        game.Network.SetConditions(20);
        game.Play(MatchLauncher.Modes[0].ClassId);
        // The result arrives together with the confirmation that the player has left.
        game.Match.Complete(winner: 0);
        // The game isn't run between the end of the match and this call, so the player leaves
        // before the client has had a frame to show the result.
        LobbyManager.Instance.ReturnToLobby();
        game.Until(() => LobbyUIRoot.Instance is { Started: true }, "The lobby");
        game.Run(1);
        CloseAllWindows();
        // The hint is requested only after the reward windows are closed, so that the wait below
        // is for the hint alone.
        LobbyUIRoot.Instance!.FireRootUIReady();
        game.Until(() => Scenes.Find<BottomDialog>() != null, "The hint");
        game.AssertMatchesFreshLogin();
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Unlocks_that_were_missed_are_shown_at_the_next_start_and_only_once()
    {
        // Outside the lobby the award can't show its windows, which leaves the news for the next
        // login.
        Scenes.Load("gallery");
        game.Run(0.1);
        Award(PlayerItemType.Exp, 40);
        // One entry for each login: the first shows the new level and the unlock, the second
        // nothing, because the news has been seen.
        string[][] starts = [["LevelUpPanel", "OpenUniqueSkillPanel"], []];
        foreach (var news in starts)
        {
            DeviceManager.Instance.Logout();
            game.Run(1);
            game.LogIn();
            game.Run(5);
            Assert.Equal(news, CloseAllWindows());
        }
        Assert.Empty(game.Errors);
    }

    /// <summary>Closes all windows one by one and returns their names.</summary>
    List<string> CloseAllWindows()
    {
        var shown = new List<string>();
        // Half a second after each closing, the next waiting window must be open. One that comes
        // later ends the loop early and is missing from the list, so the names are in the order in
        // which the player meets them.
        while (WindowManager.Instance.GetTopWindow() is { } window)
        {
            shown.Add(window.Obj.Name);
            WindowManager.Instance.CloseLast();
            game.Run(0.5);
        }
        return shown;
    }

    [Fact]
    public void A_new_medal_does_not_restart_the_idle_animation_of_the_chest()
    {
        var chest = PlayerChestModel.Instance!.myAnimator;
        var idle = chest.GetCurrentState();
        Award(PlayerItemType.Medal, 1);
        Assert.Equal(idle.Name, chest.GetCurrentState().Name);
        // NormalizedTime counts in lengths of the animation. Award runs 0.5 s, so at a length of 2
        // s it should grow by 0.25, and more than 0.2 is required. A restart would make it drop
        // instead.
        Assert.True(chest.GetCurrentState().NormalizedTime > idle.NormalizedTime + 0.4f / idle.Length);
    }

    [Fact]
    public void A_full_chest_opens_and_shows_three_rewards_in_four_taps()
    {
        // A chest takes ten medals: 2 of these 12 are left after it has been opened, and the 8
        // awarded further down fill the next one.
        Award(PlayerItemType.Medal, 12);
        var chest = PlayerChestModel.Instance!;
        var chests = MeManager.MainPlayer!.Chest;
        Assert.True(chest.myShowOpen.Active);
        // The first time, a window leads the player to the chest and puts it on another layer. Afterwards it must be back on the old one.
        ForceClickChestPanel.Popup();
        game.Run(0.1);
        Scenes.Find<ForceClickChestPanel>()!.myChestBtn.Click();
        game.Run(0.5);
        Assert.All(chest.Obj.FindAllInChildren<Renderer>(), part => Assert.Equal("Default", part.Obj.Layer));
        var panel = ChestRewardPanel.Instance!;
        // The first tap only opens the chest. The three rewards need one tap each, and one more
        // closes the panel.
        panel.myBtn.Click();
        Assert.Empty(Shown());
        game.Run(0.7);
        for (var shown = 1; shown <= 3; shown++)
        {
            panel.myBtn.Click();
            // Further taps are ignored until the reward has fully appeared.
            panel.myBtn.Click();
            game.Run(3);
            // Although each round clicks twice, the row of past rewards grows by one, and a single
            // reward is on display.
            Assert.Equal((shown, 1), (panel.myPastSlot!.Children.Count, Shown().Length));
        }
        panel.myBtn.Click();
        game.Run(0.1);
        Assert.False(panel.Obj.Active);
        Assert.Equal((2, chests - 1), (MeManager.MainPlayer.Medal, MeManager.MainPlayer.Chest));
        Assert.True(chest.myShowProgress.Active);

        chest.myProgressBtn.FireClick();
        game.Run(0.1);
        var memo = chest.myMemoObj!.myMemoObj;
        Assert.True(memo.Active);
        // A key closes the explanation as well, because a player may have no mouse.
        game.Run(0.5);
        RunningGame.Press(Key.Tab, true);
        RunningGame.Press(Key.Tab, false);
        game.Run(0.5);
        Assert.False(memo.Active);
        // The display that counts the medals opens the chest, too.
        Award(PlayerItemType.Medal, 8);
        // Both clicks come without a frame between them. The second must neither close the panel
        // again nor bring up a message.
        for (var click = 0; click < 2; click++) Scenes.Find<PlayerChest>()!.Obj.Get<Button>()!.Click();
        game.Run(0.5);
        Assert.Equal((true, null), (panel.Obj.Active, RunningGame.Message));
        // No light may shine out of a closed chest.
        Assert.False(panel.Obj.Find("Stage/Light")!.Active);
        Assert.Empty(game.Errors);

        ChestRewardItem[] Shown() => [.. panel.mySlot.FindAllInChildren<ChestRewardItem>().Where(item => item.Obj.ActiveInTree)];
    }

    [Fact]
    public void The_first_chest_is_highlighted_in_its_place_at_any_aspect_ratio()
    {
        ForceClickChestPanel.Popup();
        var panel = Scenes.Find<ForceClickChestPanel>()!;
        // A point half a unit above the chest's origin, in world coordinates, which both cameras
        // are asked to project.
        var chest = PlayerChestModel.Instance!.Obj.ToWorld(new(0, 0.5f, 0));
        foreach (var (width, height) in new[] { (1280, 720), (960, 720), (2560, 1080) })
        {
            Screen.Resize(width, height);
            game.Run(0.1);
            // The window draws the chest with a camera of its own. Unless both cameras agree at
            // each aspect ratio, the highlighted chest would jump away from the one in the lobby.
            var (inLobby, highlighted) = (Camera.Main!.ToViewport(chest), panel.myTopCamera.ToViewport(chest));
            Assert.Equal((inLobby.X, inLobby.Y), (highlighted.X, highlighted.Y), AreNear);
            var (expected, button) = (UIUtils.WorldToUIPos(chest), panel.myChestBtn.Obj.Position);
            Assert.Equal((expected.X, expected.Y), (button.X, button.Y), AreNear);
        }
        // The screen size is static and would carry over into the next test.
        Screen.Resize(1280, 720);

        static bool AreNear((float X, float Y) a, (float X, float Y) b) => MathF.Abs(a.X - b.X) + MathF.Abs(a.Y - b.Y) < 0.01f;
    }

    [Fact]
    public void Hints_continue_after_the_first_chest_has_been_opened()
    {
        LobbyUIRoot.Instance!.FireRootUIReady();
        MeManager.Instance.SelectedGameInfo = MatchLauncher.Modes[1];
        Award(PlayerItemType.Medal, 12);
        foreach (var matches in (int[])[2, 3]) GuideWatcher.Instance.TryDoGuide(GuideEvent.GameCount, matches);
        game.Until(() => Scenes.Find<ForceClickChestPanel>() != null, "The window that leads to the chest");
        Scenes.Find<ForceClickChestPanel>()!.myChestBtn.Click();
        // Ten seconds are long enough for a hint to appear, but none may do so while the rewards
        // are open. It has to follow once they are closed.
        game.Run(10);
        Assert.Equal((true, null), (ChestRewardPanel.Instance!.Obj.ActiveInTree, Scenes.Find<BottomDialog>()));
        WindowManager.Instance.CloseLast();
        var next = LanguageManager.Instance.GetText(BottomDialogManager.Instance.GetTexts(24)[0].myText);
        game.Until(() => Scenes.Find<BottomDialog>()?.myText.Content == next, "The next hint");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void At_the_last_level_the_experience_bar_is_full_and_shows_no_goal()
    {
        // Far more than the last level needs, so the surplus must not show. A full bar has the
        // value 1 here, while the bar of the result panel counts in experience points.
        Award(PlayerItemType.Exp, 100000);
        var bar = Scenes.Find<PlayerExpSlider>()!;
        Assert.Equal((1, ""), (bar.mySlider.Value, bar.myText!.Content));
    }

    [Fact]
    public void New_medals_fly_into_the_chest_once_all_windows_are_closed()
    {
        MeManager.MainPlayer!.Name = "Pip";
        // The rewards are handed over outside the lobby, as after a match, and must wait until the
        // lobby has loaded.
        Scenes.Load("gallery");
        game.Run(0.1);
        AwardManager.Instance.AwardOnGameComplete(new() { [PlayerItemType.Medal] = 3, [PlayerItemType.Score] = 1 });
        Scenes.Load("Lobby");
        game.Run(4);
        var studs = PlayerChestModel.Instance!.myProgress.myProgress;
        // Even after 4 s no stud is lit, because the window for the new star is still open and
        // holds the medals back.
        Assert.Equal(0, Lit());
        Scenes.Find<RankChangePanel>()!.myCloseBtn.Click();
        var counted = new List<int>();
        for (var i = 0; i < 30; i++)
        {
            game.Run(0.1);
            // The default of -1 makes sure that the initial 0 is noted too. The list then proves
            // that the medals arrive one at a time.
            if (counted.LastOrDefault(-1) != Lit()) counted.Add(Lit());
        }
        Assert.Equal([0, 1, 2, 3], counted);
        Assert.Empty(game.Errors);

        int Lit() => studs.Count(stud => stud.Enabled);
    }

    [Fact]
    public void The_window_for_the_new_dodge_shows_that_of_the_players_toy()
    {
        // The toy is set directly on the client's player. Name, icon and model in the window must
        // all follow from it.
        MeManager.MainPlayer!.CharacterClassId = 120;
        WindowManager.Instance.Popup(WindowName.OPEN_ROLL_PANEL);
        game.Run(0.1);
        var dodge = Scenes.Find<DodgeDisplay>()!;
        Assert.Equal((LanguageManager.Instance.GetText("11202_name"), SpriteUtils.GetEntitySprite(11202)),
            (dodge.myName.Content, dodge.myIcon.Sprite));
        Assert.Equal(Resources.Find<ModelData>("Character/toastie"), dodge.myToy.File);
    }
}
