/*
 * Runs a client and a server together and checks where attacks go when they are aimed with keys or
 * dragged buttons. Each test calls Enter first: it logs in, prepares a scripted match on the
 * server, waits until the client has joined, and fills match, me and enemies. Press and Release
 * change a key and then let the game run, so their seconds decide whether a key counts as tapped
 * or held. Outcomes are read from two sides: the server's entities (me, enemies, CastSkill) and
 * the client's scene (Indicators, SkillPanel, MeManager).
 */
using System.Numerics;
using Base;
using Client;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>
/// A keyboard player, who can't drag buttons to aim, hits the enemy nearby. An indicator on the ground shows the range of the held button.
/// </summary>
public sealed class TargetingTests : IDisposable
{
    const int Mop = 110, Ember = 170;
    /// <summary>
    /// Place of the player's toy, from which the offsets of the enemies are counted. A test that
    /// needs another place must set it before Enter.
    /// </summary>
    Vector3 start = new(0, 0, 1.2f);

    readonly RunningGame game = new();
    ScriptedMatch match = null!;
    CharacterEntity me = null!;
    CharacterEntity[] enemies = [];

    public void Dispose() => game.Dispose();

    /// <summary>Enters a match in which the player's toy faces right and has a full gauge.</summary>
    /// <param name="offsets">From the toy to each enemy.</param>
    void Enter(int toy, int weapon = 0, int level = 1, bool isNew = false, params Vector3[] offsets)
    {
        game.LogIn();
        // Without this experience the player is a beginner, who lacks some of the buttons, as the
        // last test shows.
        if (!isNew) OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(1);
        match = game.Server.StartScriptedMatch(10, MeManager.MainPlayer!.Id);
        me = match.AddToy(new GamePlayerInfo { CharacterClassId = toy, Faction = 0 }, start, Space.LookAlong(Space.Right));
        enemies = [.. offsets.Select(Enemy)];
        me.SetExp(NumericalManager.Instance.GetLevelExp(level, match.Game.Info.LevelCfgKey));
        // Comes after the level is set, so the gauge is filled to the maximum that applies then.
        me.Anger = me.GetProp(PropType.MaxAnger);
        if (weapon > 0) match.Equip(me, weapon);
        // The client is invited only when the toys, level, gauge and weapon are in place. It joins
        // while the game runs, so the next line waits for both the match and the player's
        // character.
        match.InvitePlayer();
        game.Until(() => MeManager.MainGame is { Applyed: true } && MeManager.MainCharacter != null, "The match");
        game.Run(0.5);

        CharacterEntity Enemy(Vector3 offset, int i)
        {
            // Negative ids, -1, -2 and so on, keep the enemies apart from each other. Faction 1
            // makes them opponents of the player, who is in faction 0.
            var player = new GamePlayerInfo { PlayerId = -1 - i, Name = $"Enemy {i}", CharacterClassId = 130, Faction = 1 };
            return match.AddToy(player, start + offset, Quaternion.Identity);
        }
    }

    /// <summary>
    /// The key stays down after this returns, until Release is called for it. That is how tests
    /// hold several keys at once.
    /// </summary>
    void Press(Key key, double seconds = 0.05)
    {
        RunningGame.Press(key, true);
        game.Run(seconds);
    }

    void Release(Key key, double seconds = 0.05)
    {
        RunningGame.Press(key, false);
        game.Run(seconds);
    }

    /// <summary>A pointer pressed at x = 1100 and now at <paramref name="x"/>.</summary>
    static PointerEvent PointerAt(float x) => new() { PressPosition = new(1100, 300), Position = new(x, 300) };

    /// <summary>
    /// Includes inactive ones, so an empty list means that the indicators are gone and not just
    /// hidden.
    /// </summary>
    static List<SkillIndicate> Indicators => [.. Scenes.All<SkillIndicate>(includeInactive: true)];

    /// <summary>Position that the indicator shows on the ground.</summary>
    static Vector3 IndicatorPos => Indicators[0].Obj.Position;

    /// <summary>
    /// The first skill that exists on the server, or null. Such an entity doesn't last long: in the
    /// test that uses a weapon while a trick is held, the strike has made way for the trick after a
    /// second. So look at it soon after the attack.
    /// </summary>
    SkillEntity? CastSkill => match.Game.GetEntities<SkillEntity>().FirstOrDefault();

    bool IsGaugeFull => me.Anger == me.GetProp(PropType.MaxAnger);

    [Theory]
    [InlineData(Mop, 1, 3, 0, 0.05)]
    [InlineData(Mop, 8, -3, 0, 0.5)]
    [InlineData(Ember, 1, 0, 4, 0.5)]
    [InlineData(Ember, 8, 7, 0, 0.05)]
    public void The_trick_lands_on_the_enemy_whether_its_key_is_tapped_or_held(int toy, int level, float x, float z, double held)
    {
        Enter(toy, level: level, offsets: new Vector3(x, 0, z));
        Press(Key.H, held);
        // A tap of 0.05 seconds is over before anything is shown; a hold of 0.5 seconds brings up
        // the three indicators of the trick.
        Assert.Equal(held > 0.2 ? 3 : 0, Indicators.Count);
        Release(Key.H, 0.1);
        Assert.InRange(Vector3.Distance(enemies[0].Pos, CastSkill!.TargetPos), 0, 0.4f);
        game.Run(0.5);
        Assert.Empty(Indicators);
        Assert.Empty(game.Errors);
    }

    /// <summary>Over a typical network, while the player runs.</summary>
    [Theory]
    [InlineData(0.05)]
    [InlineData(0.5)]
    public void A_throw_hits_an_enemy_a_little_beside_its_direction_but_none_far_aside(double held)
    {
        // The first enemy is 6.7 away but only 13 degrees off the direction of the run; the second
        // is just 3.2 away but 72 degrees off. The throw must prefer the direction to the
        // nearness.
        Enter(Mop, 301, offsets: [new(6.5f, 0, 1.5f), new(1, 0, -3)]);
        game.Network.SetConditions(40);
        Press(Key.D, 0.2);
        Press(Key.J, held);
        Release(Key.J, 0.5);
        Assert.Empty(Indicators);
        game.Run(0.7);
        Assert.Equal([true, false], enemies.Select(enemy => enemy.Hp < CharacterEntity.FullHp));
        Assert.Empty(game.Errors);
    }

    /// <summary>By the time of the shot the player has run on, but it still goes to the intended enemy.</summary>
    [Theory]
    [InlineData(305, 0.05)]
    [InlineData(305, 0.4)]
    [InlineData(307, 0.05)]
    [InlineData(307, 0.4)]
    public void A_shot_in_passing_hits_the_enemy_beside_the_path(int weapon, double held)
    {
        Enter(Mop, weapon, offsets: new Vector3(4, 0, -2.2f));
        game.Network.SetConditions(30);
        // The two runs add up to 0.8 seconds whatever the hold, so the toy lets go of the key
        // after the same distance in both cases.
        Press(Key.D, 0.8 - held);
        Press(Key.K, held);
        Release(Key.K, 1);
        Assert.True(enemies[0].Hp < CharacterEntity.FullHp);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Shots_never_target_an_enemy_behind_a_wall()
    {
        // The first enemy then stands straight ahead at (-2, 0, 4), the second at a right angle to
        // the toy's view at (-7, 0, 1.4). Only the second may be hit, although the toy faces the
        // first.
        start = new(-7, 0, 4);
        Enter(Mop, 305, offsets: [new(5, 0, 0), new(0, 0, -2.6f)]);
        Press(Key.K, 0.3);
        Release(Key.K, 1);
        Assert.Equal([false, true], enemies.Select(enemy => enemy.Hp < CharacterEntity.FullHp));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void While_a_trick_is_held_the_toy_can_turn_to_another_enemy()
    {
        Enter(Mop, offsets: [new(3, 0, 0), new(-3, 0, 0)]);
        Press(Key.H, 0.3);
        // Both enemies are equally far from the start, so it is this step to the left, with the
        // trick still held, that has to change the target.
        Press(Key.A, 0.2);
        Assert.True(me.Pos.X < start.X - 0.3f);
        Release(Key.H, 0.1);
        Assert.InRange(Vector3.Distance(enemies[1].Pos, CastSkill!.TargetPos), 0, 0.1f);
        Assert.Empty(game.Errors);
    }

    /// <summary>No weapon of the game has such an attack yet.</summary>
    [Fact]
    public void A_weapon_with_an_aimed_attack_strikes_at_the_target()
    {
        Enter(Mop, 301, offsets: new Vector3(2.5f, 0, 0));
        // Find returns data that is shared beyond this test. The finally block therefore puts the
        // values back even if an assertion fails, or later tests would get a changed weapon.
        var swing = SkillInfo.Find(13010)!;
        swing.NeedAim = true;
        swing.MaxAimDist = 3;
        swing.MaxRange = 3;
        try
        {
            Press(Key.K, 0.3);
            Release(Key.K, 0.1);
            Assert.InRange(Vector3.Distance(enemies[0].Pos, CastSkill!.TargetPos), 0, 0.1f);
        }
        finally
        {
            swing.NeedAim = false;
            swing.MaxAimDist = 0;
            swing.MaxRange = 1.45f;
        }
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_indicator_stays_within_the_range_of_the_trick_however_far_it_is_dragged()
    {
        Enter(Ember);
        var (_, maxRange) = CombatStats.GetAimRange(SkillInfo.Find(me.CharacterInfo.SkillList[0])!, me);
        var button = SkillPanel.Instance!.myCharacterSkillBtn.mySkillBtn.myButton;
        button.PointerPressed(PointerAt(1100));
        // Drags 1000 to the left, far more than the range needs, so the indicator must stop at
        // maxRange.
        button.Dragged(PointerAt(100));
        game.Run(0.3);
        var shown = IndicatorPos;
        Assert.Equal(maxRange, Vector3.Distance(me.Pos, shown), 0.05f);
        // The release carries no position of its own. The trick must still land where the
        // indicator was last shown.
        button.PointerReleased(new PointerEvent());
        game.Run(0.1);
        Assert.InRange(Vector3.Distance(shown, CastSkill!.TargetPos), 0, 0.05f);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_weapon_can_be_used_while_a_trick_is_held()
    {
        Enter(Mop, 301, offsets: new Vector3(4, 0, 0));
        Press(Key.H, 0.3);
        Press(Key.K, 0.3);
        Release(Key.K, 0.1);
        // 13010 is the strike of weapon 301. The trick, 11101, has to survive it and is cast when
        // its own key is released a second later.
        Assert.Equal(13010, CastSkill!.Info.ClassId);
        game.Run(1);
        Release(Key.H, 0.1);
        Assert.Equal(11101, CastSkill!.Info.ClassId);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_indicator_of_a_shield_is_visible_while_the_shield_is_up()
    {
        Enter(Mop, 309, offsets: new Vector3(1, 0, 0));
        match.Start(0, me, new StatusActionEntity { ActionType = MyActionType.Stun, Time = 0.5f });
        game.Run(0.1);
        // The stun lasts 0.5 seconds and 0.4 have passed after this, so the shield can't be up
        // yet. After the next wait it is, without a new press, because the key was held all along.
        Press(Key.K, 0.3);
        Assert.Empty(Indicators);
        game.Run(0.5);
        Assert.Single(Indicators);
        Release(Key.K, 0.1);
        Assert.Empty(Indicators);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_indicator_of_a_weapon_disappears_when_the_player_switches_to_the_other_one()
    {
        Enter(Mop, 301);
        match.Equip(me, 305);
        game.Run(0.5);
        Press(Key.K, 0.3);
        Assert.Single(Indicators);
        Press(Key.I);
        Release(Key.I, 0.5);
        Assert.Empty(Indicators);
        Release(Key.K, 0.1);
        // The attack key was pressed before the switch but released after it, so the strike is
        // that of the weapon now in hand, 301.
        Assert.Equal(13010, CastSkill!.Info.ClassId);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_key_shows_its_indicator_although_the_previous_key_is_released_later()
    {
        Enter(Mop, 301);
        Press(Key.K, 0.3);
        // The indicators of the throw appear while the attack key is still down. Its later release
        // may only clear up after its own attack.
        Press(Key.J);
        Release(Key.K, 0.5);
        // A throw shows its path and where the weapon lands.
        Assert.Equal(2, Indicators.Count);
        Assert.Empty(game.Errors);
    }

    /// <summary>In the hands of a grown toy, a weapon grows for a moment after it was picked up.</summary>
    [Fact]
    public void The_indicator_of_a_throw_stays_where_the_weapon_will_land_while_the_weapon_grows()
    {
        Enter(Mop, level: 8);
        // Equipped after Enter and not through its weapon parameter, because Enter lets half a
        // second pass after joining and would use up part of the growth. The short checkInterval
        // below catches the weapon early for the same reason.
        match.Equip(me, 301);
        game.Until(() => MeManager.MainCharacter!.myEquipAgent.myWeapon != null, "The weapon", checkInterval: 0.05);
        Press(Key.J, 0.25);
        var (landing, scale) = (Indicators[0].myRoot.Position, Indicators[0].Obj.LocalScale.X);
        game.Run(0.7);
        // Makes sure that the weapon did grow in the meantime; otherwise an unchanged landing
        // place would prove nothing.
        Assert.True(Indicators[0].Obj.LocalScale.X > scale + 0.05f);
        Assert.InRange(Vector3.Distance(landing, Indicators[0].myRoot.Position), 0, 0.05f);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_indicator_of_a_full_juice_pump_shows_how_far_it_heals()
    {
        Enter(Mop, 312, offsets: new Vector3(1, 0, 0));
        // The first use fills the pump, which takes part of the two seconds that follow. Only the
        // second press shows the range of the healing, and the scale of myRoot is that range
        // itself.
        Press(Key.K);
        Release(Key.K, 2);
        Press(Key.K, 0.3);
        var heal = SkillInfo.Find(match.Game.Find<WeaponSyringeEntity>(me.Weapon)!.SyringeInfo.SyringeCureSkillId)!;
        Assert.Equal(heal.MaxRange, Indicators[0].myRoot.LocalScale.X);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_bow_raised_while_running_moves_its_target_at_once()
    {
        Enter(Mop, 306);
        Press(Key.D, 0.2);
        Press(Key.K, 0.7);
        var bow = (WeaponAim)MeManager.MainCharacter!.myEquipAgent.myWeapon!;
        var first = bow.myAimPos;
        game.Run(0.3);
        // The target moves along while the toy runs, and has to stay exactly where it is once the
        // running key is released. The shot then goes to that place.
        Assert.True(bow.myAimPos.X > first.X + 0.5f);
        Release(Key.D);
        first = bow.myAimPos;
        game.Run(0.3);
        Assert.Equal(first, bow.myAimPos);
        Release(Key.K, 0.2);
        Assert.InRange(Vector3.Distance(first, CastSkill!.TargetPos), 0, 0.2f);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_bow_aimed_too_far_is_refused_by_its_button_and_shoots_at_its_full_range_by_key()
    {
        Enter(Mop, 306);
        Press(Key.K, 0.5);
        // Moves the target away for so long that it ends more than 1 beyond the range.
        Press(Key.D, 1.6);
        Release(Key.D);
        var bow = match.Game.Find<WeaponAimEntity>(me.Weapon)!;
        var maxRange = CombatStats.GetAimRange(bow, me).Most;
        var aim = SkillPanel.Instance!.myAimHandler;
        Assert.True(Vector3.Distance(me.Pos, aim.myAimCenter.Position) > maxRange + 1);
        Assert.True(aim.myOutOfRangeEffect.ActiveInTree);
        // The button is tried first, while the attack key is still down, because releasing that
        // key ends the aiming. The button refuses and casts nothing; the key shoots in the same
        // direction, but only as far as maxRange.
        aim.myAimBtnAttack!.PointerPressed(new());
        aim.myAimBtnAttack.PointerReleased(new());
        game.Run(0.1);
        Assert.Null(CastSkill);
        Release(Key.K);
        game.Run(0.1);
        Assert.Equal(maxRange, Vector3.Distance(me.Pos, CastSkill!.TargetPos), 0.1f);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_throw_key_ends_aiming_with_neither_a_throw_nor_a_shot()
    {
        Enter(Mop, 306);
        var bow = me.Weapon;
        Press(Key.K, 0.5);
        Assert.True(SkillPanel.Instance!.myAimBtnParent.Active);
        Press(Key.J);
        Release(Key.J, 0.2);
        Assert.False(SkillPanel.Instance.myAimBtnParent.Active);
        // Releasing the attack key would normally shoot. As aiming has been ended, the toy must
        // keep its bow and cast nothing.
        Release(Key.K, 0.5);
        Assert.Equal((bow, null), (me.Weapon, CastSkill));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_bow_button_never_appears_without_its_icon()
    {
        Enter(Mop, 306);
        var buttons = SkillPanel.Instance!.myAimBtnParent;
        // No time passes in Press, so that Until can stop as soon as the buttons appear. At that
        // moment the icon may be switched off, but not visible without a picture; a little later
        // it must be complete.
        Press(Key.K, 0);
        game.Until(() => buttons.Active, "The aim buttons");
        var icon = buttons.FindInChildren<WeaponIcon>()!.myImage;
        Assert.False(icon is { Enabled: true, Sprite: null });
        game.Run(0.1);
        Assert.True(icon is { Enabled: true, Sprite: not null });
    }

    [Fact]
    public void Levelling_up_while_aiming_extends_the_range_at_once()
    {
        Enter(Mop, 306);
        Press(Key.K, 0.5);
        var tooFar = SkillPanel.Instance!.myAimHandler.myOutOfRangeEffect;
        Press(Key.D, 0);
        // Stops as soon as the target is out of range, so the longer range of level 8 reaches it
        // again.
        game.Until(() => tooFar.Active, "The out-of-range effect");
        Release(Key.D);
        var toy = MeManager.MainCharacterEntity!;
        // Changes the client's own entity and not me, which belongs to the server. No time passes
        // before the check, so the effect has to react to the level itself.
        toy.SetExp(NumericalManager.Instance.GetLevelExp(8, match.Game.Info.LevelCfgKey));
        Assert.False(tooFar.Active);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData("Escape")]
    [InlineData("a window")]
    [InlineData("a knock-out")]
    [InlineData("the end")]
    public void An_interrupted_trick_is_cancelled_and_costs_nothing(string interruption)
    {
        Enter(Mop, offsets: new Vector3(3, 0, 0));
        // The trick is first held by key and then by dragging its button, as both ways of aiming
        // have to be cancelled.
        foreach (var isDragged in new[] { false, true })
        {
            var button = SkillPanel.Instance!.myCharacterSkillBtn.mySkillBtn.myButton;
            if (isDragged)
            {
                button.PointerPressed(PointerAt(1100));
                button.Dragged(PointerAt(1000));
                game.Run(0.1);
            }
            else Press(Key.H, 0.3);
            Assert.Equal(3, Indicators.Count);
            switch (interruption)
            {
                case "Escape":
                    Press(Key.Escape);
                    Release(Key.Escape);
                    // Escape is used up by cancelling the trick and must not open a window as
                    // well.
                    Assert.False(WindowManager.Instance.HasWindowPopup());
                    break;
                case "a window":
                    MessageDialog.Popup("news");
                    game.Run(0.3);
                    WindowManager.Instance.CloseAll();
                    break;
                case "a knock-out": match.Start(0, me, new DieActionEntity()); break;
                // The match was already completed in the first round, so the second one ends here.
                case "the end" when isDragged: return;
                case "the end": game.Match.Complete(0); break;
            }
            game.Run(0.3);
            // After a knock-out the indicators only have to be gone once the key is released, and
            // the gauge isn't checked. The toy is down then, so there is no second round.
            if (interruption != "a knock-out") Assert.Empty(Indicators);
            if (isDragged) button.PointerReleased(new PointerEvent());
            else Release(Key.H);
            game.Run(0.5);
            Assert.Empty(Indicators);
            if (interruption != "a knock-out") Assert.True(IsGaugeFull);
            Assert.Null(CastSkill);
            if (interruption == "a knock-out") return;
        }
    }

    [Fact]
    public void Opening_a_window_stops_the_toy_and_closing_it_lets_the_toy_run_on()
    {
        Enter(Mop);
        // The key stays down to the end of the test. The toy must run on after the window closes
        // without a new press.
        Press(Key.A, 0.3);
        Assert.True(MeManager.MainCharacter!.myMoveAgent.myMoving);
        MessageDialog.Popup("news");
        game.Run(0.2);
        Assert.False(MeManager.MainCharacter.myMoveAgent.myMoving);
        WindowManager.Instance.CloseAll();
        game.Run(0.2);
        Assert.True(MeManager.MainCharacter.myMoveAgent.myMoving);
    }

    [Fact]
    public void The_keys_of_buttons_that_a_beginner_lacks_do_nothing()
    {
        // Enter fills the gauge for beginners too, so a lack of energy can't be the reason why the
        // trick fails.
        Enter(Mop, isNew: true, offsets: new Vector3(3, 0, 0));
        Press(Key.H, 0.3);
        Assert.Empty(Indicators);
        Release(Key.H);
        Press(Key.U);
        Release(Key.U, 1);
        Assert.Equal((start, true), (me.Pos, IsGaugeFull));
        Assert.Empty(game.Errors);
    }
}
