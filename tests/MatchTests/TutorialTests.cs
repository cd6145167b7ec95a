/*
 * Plays the tutorial in a running game with client and server, and checks its steps, its prizes
 * and what happens when it is left or interrupted. PlayTutorial repeats Act until the match ends,
 * and Act calls the given action once every half second; FollowArrow is the action that plays
 * properly. Progress is read from the client's TutorialPanel through Step, while the toy, its
 * weapons and the enemies are mostly looked up in the server's match. Step and Panel need the
 * panel to exist, so code that may run without it checks TutorialPanel.Instance first.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests;

/// <summary>The tutorial, played the way beginners do.</summary>
public class TutorialTests
{
    const int Tutorial = 34, LastStep = 8;

    static TutorialPanel Panel => TutorialPanel.Instance!;
    /// <summary>
    /// Counts from 1: if the third dot has the colour of the current step, its index is 2 and the
    /// step is 3. Without such a dot the index is -1 and the step 0.
    /// </summary>
    static int Step => Panel.myDots.FindAllInChildren<Image>().FindIndex(dot => dot.Colour == Panel.myNow) + 1;
    static MyCharacter Me => MeManager.MainCharacter!;

    [Fact]
    public void A_slow_beginner_finishes_in_three_minutes_and_returns_to_the_lobby_with_the_prizes()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperPlayerChangeName.DoOperation("Pip");
        // The only throw of step 5 hits, so the player must not be asked to fetch another pan while it is flying.
        var wasAskedForPan = false;
        // Looks after every step of the game, as a short request could fall between two calls of
        // FollowArrow. The pattern comes first because Step can't be read without a panel.
        game.Stepped += () => wasAskedForPan |= TutorialPanel.Instance is { NeedsWeapon: true } && Step == 5;
        PlayTutorial(game, 180, FollowArrow);
        Assert.False(wasAskedForPan);
        game.CloseResult();
        AssertFinished();
        // The next match only starts when the player wants it.
        game.Run(5);
        Assert.Null(MeManager.MainGame);
        game.AssertMatchesFreshLogin();
    }

    [Fact]
    public void A_beginner_who_throws_weapons_away_is_led_to_the_next_one()
    {
        using var game = new RunningGame();
        game.LogIn();
        var wasted = new HashSet<int>();
        PlayTutorial(game, 180, match =>
        {
            // The first weapon of every step is thrown away from the target, as soon as the button for it works.
            var toy = match.Seats.People.Single().Character!;
            // wasted.Add comes last, so a step is only noted when its weapon is really thrown. It
            // returns false the second time, which leaves the next weapon of that step for
            // FollowArrow.
            if (Step is 5 or 6 or 7 && toy.Weapon > 0 && !Panel.NeedsWeapon && wasted.Add(Step))
            {
                var instruction = Panel.myWords.Content;
                match.Buttons.Throw(toy, Base.Space.LookAlong(-Vector3.UnitX), isAimed: true);
                game.Run(1);
                // The words must change, since the player now needs another weapon before the
                // earlier instruction makes sense again.
                Assert.NotEqual(instruction, Panel.myWords.Content);
            }
            FollowArrow(match);
        });
        Assert.Equal([5, 6, 7], wasted);
    }

    [Fact]
    public void A_player_who_has_thrown_the_pan_away_is_led_back_to_it_and_can_aim_again_on_a_bright_screen()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(Tutorial);
        var match = game.Match;
        while (Step < 5) Act(game, match, FollowArrow);
        // FollowArrow leaves the running keys down between its calls, so the toy would run on
        // during the throw.
        foreach (var (key, _) in RunningGame.MoveKeys) RunningGame.Press(key, false);
        var toy = match.Seats.People.Single().Character!;
        var pan = match.Holding.GetHeldWeapon(toy)!;
        match.Buttons.Throw(toy, Base.Space.LookAlong(-Vector3.UnitX), isAimed: true);
        game.Run(1.5);
        // Heights are set to 0 on both sides, because only the place on the ground matters and the
        // arrow needn't be at the height of the pan.
        Assert.InRange(Vector3.Distance(pan.Pos with { Y = 0 }, TutorialArrow.Latest!.Position with { Y = 0 }), 0, 0.5f);
        var wasDark = false;
        // Added only after the throw, so a dark screen during the first visit to this step doesn't
        // count.
        game.Stepped += () => wasDark |= Scenes.Find<FocusMask>() != null;
        while (Step < 6) Act(game, match, FollowArrow);
        Assert.False(wasDark);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Only_the_marked_enemy_can_be_hit()
    {
        using var game = new RunningGame();
        game.LogIn();
        PlayTutorial(game, 180, match =>
        {
            var enemies = match.Game.GetEntities<CharacterEntity>().Where(toy => !toy.IsPlayer && toy.Health > 0).ToList();
            // Checked only while the arrow marks somebody to attack. Assert.Single demands that
            // one living enemy is left in the match, and the arrow must belong to that one. An
            // arrow without a character gives null and fails.
            if (Step is 3 or 4 or 7 && TutorialArrow.Latest is { } arrow && !Panel.NeedsWeapon)
                Assert.Equal(arrow.FindInParents<MyCharacter>()?.myEntity!.Id, Assert.Single(enemies).Id);
            FollowArrow(match);
        });
    }

    /// <summary>Checks that the player has finished one match and has the prizes.</summary>
    static void AssertFinished()
    {
        var player = MeManager.MainPlayer!;
        Assert.Equal((1, 25, 10, 1), (player.Level, player.Money, player.Medal, player.DataEndCount));
    }

    [Fact]
    public void Every_step_can_be_skipped_and_the_prizes_are_given_only_once()
    {
        using var game = new RunningGame();
        game.LogIn();
        // Allows 21 seconds for each of the 8 steps, 168 in total. The button is clicked whenever
        // it is visible, and nothing else is done.
        PlayTutorial(game, 8 * 21, _ =>
        {
            if (Panel.myNextBtn.Obj.ActiveInTree) Panel.myNextBtn.Click();
        });
        game.CloseResult();
        var money = MeManager.MainPlayer!.Money;

        game.Play(Tutorial);
        game.Run(1);
        Scenes.Find<SkipGuideGameBtn>()!.myButton.Click();
        game.Until(() => Scenes.Find<GameGuideCompletePanel>() is { myCloseBtn.Obj.ActiveInTree: true }, "The end without prizes");
        Scenes.Find<GameGuideCompletePanel>()!.myCloseBtn.Click();
        game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
        // The second time brings no money, and the number of finished matches stays at 1.
        Assert.Equal((money, 1), (MeManager.MainPlayer.Money, MeManager.MainPlayer.DataEndCount));
    }

    [Fact]
    public void Players_who_close_the_game_or_leave_by_the_menu_are_offered_the_tutorial_again()
    {
        using var game = new RunningGame();
        game.LogIn();
        Assert.Null(Scenes.Find<ConfirmDialog>());
        // With a name, the player is asked about the tutorial at the next login. The restart test
        // below gives no name and expects no question.
        OperPlayerChangeName.DoOperation("Pip");
        game.Play(Tutorial);
        DeviceManager.Instance.Logout();
        game.Run(1);
        game.LogIn();
        game.Until(() => Scenes.Find<ConfirmDialog>() != null, "The question");
        Scenes.Find<ConfirmDialog>()!.myConfirmBtn!.Click();
        game.Until(() => TutorialPanel.Instance != null && MeManager.MainGame is { Started: true }, "The tutorial");
        WindowManager.Instance.Popup("MatchMenu");
        game.Run(0.5);
        Scenes.Find<ExitGameBtn>()!.myButton.Click();
        game.Until(() => Scenes.Find<LobbyUIRoot>() is { Started: true }, "The lobby");
        // Leaving by the menu brings no prize and doesn't count as a finished match, which is why
        // the question must come again.
        Assert.Equal((0, 0), (MeManager.MainPlayer!.Medal, MeManager.MainPlayer.DataEndCount));
        DeviceManager.Instance.Logout();
        game.Run(1);
        game.LogIn();
        game.Until(() => Scenes.Find<ConfirmDialog>() != null, "The question after leaving");
        Assert.Empty(game.Errors);
    }

    /// <summary>Otherwise players who only press the attack button would find nobody in front of them.</summary>
    [Fact]
    public void The_practice_target_returns_when_it_is_pushed_away_and_approaches_once_it_was_hit()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(Tutorial);
        game.Run(1);
        var match = game.Match;
        var toy = match.Game.GetEntities<CharacterEntity>().Single(toy => toy.Info.ClassId == 200);
        var post = toy.Pos;
        match.Movement.SetPos(toy, post + new Vector3(1.5f, 0, 0));
        game.Run(2);
        Assert.InRange(Vector3.Distance(post, toy.Pos), 0, 0.4f);
        var me = match.Seats.People.Single().Character!;
        // Puts the player 2 from the post. A target that stayed within 0.4 of it would be at least
        // 1.6 away, so a distance below 1 shows that it approached.
        match.Movement.SetPos(me, post + new Vector3(2, 0, 0));
        // The loss of a single point counts as the hit.
        toy.Hp--;
        game.Run(2);
        Assert.InRange(me.DistanceTo(toy), 0, 1);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(1), InlineData(2)]
    public void A_player_with_full_hands_still_gets_the_bomb_into_the_hand(int pans)
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(Tutorial);
        game.Run(1);
        var match = game.Match;
        var rules = (Server.GuideRules)match.Rules;
        var toy = match.Seats.People.Single().Character!;
        // The second pan is given after switching to the other place, so that it doesn't meet the
        // first one. With 1 the toy holds one pan; with 2 both places are taken.
        for (; pans > 0; pans--)
        {
            if (toy.Weapon > 0) match.Holding.Switch(toy);
            rules.Spawn(new GuideSpawnEntityRequest { SourceId = toy.Id, EntityClassId = 301, Rot = Quaternion.Identity, Arm = true });
        }
        rules.SetProgress((int)GuideGameProgressType.TakeWeapon2);
        // The bomb is dropped and not armed like the pans, but it still has to end up in the hand
        // within two seconds.
        rules.Spawn(new GuideSpawnEntityRequest { SourceId = toy.Id, EntityClassId = 308, Rot = Quaternion.Identity, Drop = true });
        game.Run(2);
        Assert.Equal(308, match.Holding.GetHeldWeapon(toy)?.Info.ClassId);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void After_a_restart_of_the_game_the_tutorial_begins_with_its_first_step()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(Tutorial);
        game.Run(3);
        DeviceManager.Instance.Logout();
        game.Run(1);
        game.LogIn();
        game.Run(2);
        Assert.Null(Scenes.Find<ConfirmDialog>());
        // Logging out must have ended the old match on the server, so that Play starts a new one
        // instead of returning to it.
        Assert.Empty(game.Server.Matches.Running);
        game.Play(Tutorial);
        game.Until(static () => Step == 1, "The first step");
    }

    /// <summary>The client's scene begins again with the first step, so the characters already met there must be back too.</summary>
    [Fact]
    public void A_disconnected_player_begins_the_tutorial_again_and_can_finish_it()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(Tutorial);
        var match = game.Match;
        // Act lasts half a second, which is what the loop adds to the time. A player who gets
        // stuck fails after 120 seconds with the number of the step.
        for (var time = 0.0; Step < 6; time += 0.5)
        {
            Assert.True(time < 120, $"The player is still at step {Step}.");
            Act(game, match, FollowArrow);
        }
        foreach (var (key, _) in RunningGame.MoveKeys) RunningGame.Press(key, false);
        game.Network.IsDown = true;
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL), "The reconnect window");
        game.Network.IsDown = false;
        game.Until(() => ConnectManager.Instance.GameStatus == GameConnectStatus.Success, "The connection");
        game.Until(() => TutorialPanel.Instance != null && Step == 1, "The first step");
        // The client is in the match again, so PlayTutorial goes on with it and starts no other.
        PlayTutorial(game, 180, FollowArrow);
        game.CloseResult();
        Assert.Equal(1, MeManager.MainPlayer!.DataEndCount);
    }

    /// <summary>Otherwise any player could end a match or remove others from it.</summary>
    [Fact]
    public void Other_matches_refuse_the_requests_of_the_tutorial()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        var match = game.Match;
        var before = match.Game.GetEntities<CharacterEntity>().ToList();
        OperGuideDestroyEntity.DoOperation(before.First(toy => toy != MeManager.MainCharacterEntity).Id, true);
        OperGuideSpawnEntity.DoOperation(-1, 210, Vector3.Zero, Quaternion.Identity, false, false);
        OperGuideEndGame.DoOperation();
        game.Run(1);
        Assert.False(match.Game.End);
        // The same characters in the same order: none was removed by the first request and none
        // added by the second.
        Assert.Equal(before, match.Game.GetEntities<CharacterEntity>());
    }

    /// <param name="act">Plays the tutorial; called every half second.</param>
    static void PlayTutorial(RunningGame game, int seconds, Action<Server.Match> act)
    {
        // The tutorial may be running already.
        if (MeManager.MainGame == null) game.Play(Tutorial);
        var match = game.Match;
        var reached = new List<string>();
        for (var time = 0.0; !match.Game.End; time += 0.5)
        {
            // Adds one entry whenever a higher step is seen, so the count is the highest step
            // reached so far. Going back to an earlier step adds nothing.
            if (Step > reached.Count) reached.Add($"{Step} after {time:0} s");
            var progress = $"Steps {string.Join(", ", reached)}; the toy is at {Me.Obj.Position}.";
            Assert.True(time < seconds, $"{progress} {string.Join('\n', game.Errors)}");
            Act(game, match, act);
        }
        foreach (var (key, _) in RunningGame.MoveKeys) RunningGame.Press(key, false);
        Assert.Equal(LastStep, reached.Count);
        Assert.Empty(game.Errors);
    }

    static void Act(RunningGame game, Server.Match match, Action<Server.Match> act)
    {
        act(match);
        game.Run(0.1);
        // The attack keys are released after 0.1 seconds, which makes each attack a tap. The
        // running keys stay down for the remaining 0.4, until the next call decides again.
        foreach (var key in (Key[])[Key.J, Key.K]) RunningGame.Press(key, false);
        game.Run(0.4);
    }

    /// <summary>Walks to where the arrow points, and presses the button that is highlighted.</summary>
    static void FollowArrow(Server.Match match)
    {
        var position = Me.Obj.Position;
        var isArmed = Me.myEquipAgent.myWeapon != null;
        // The key to attack with and the distance at which to stop. Without a weapon, steps 5 and
        // 6 fall to the last case: walk right up to the arrow, where the weapon is, and press
        // nothing.
        var (key, reach) = Step switch
        {
            3 or 4 or 7 => (Key.K, 1.1f),
            5 when isArmed => (Key.J, 2),
            6 when isArmed => (Key.J, 1.6f),
            _ => (Key.None, 0.2f),
        };
        var goal = TutorialArrow.Latest?.Position ?? position;
        // The target of this step stands behind the hole, so it can only be hit from this side, with something thrown.
        if (Step == 5 && isArmed) goal = goal with { Z = -1 };
        var hasArrived = ((goal - position) with { Y = 0 }).Length() < reach;
        // Attacks only when the toy stands still. On arrival it may still be moving; the running
        // keys are then released below, and a later call presses the attack key.
        if (hasArrived && key != Key.None && TutorialArrow.Latest != null && !Me.myMoveAgent.myMoving) RunningGame.Press(key, true);
        // Heads for the first corner of the path, or straight for the goal if the path is empty.
        var corner = match.PathFinder.FindPath(position, goal).DefaultIfEmpty(goal).First();
        var direction = hasArrived ? Vector3.Zero : corner - position;
        // Each key is judged by itself, so two can be down for a diagonal: (2, 0, 3) needs both
        // axes, (0.1, 0, 3) only one. After arrival the direction is zero, which releases them.
        foreach (var (moveKey, dir) in RunningGame.MoveKeys) RunningGame.Press(moveKey, Vector3.Dot(direction, dir) > 0.25f);
    }
}
