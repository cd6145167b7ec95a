using System.Numerics;
using Base;
using Client;
using ClientTests.Services;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>A player with a keyboard hits whom he means, and the mark on the floor says who that is.</summary>
public sealed class HandsTests : IDisposable
{
    const int Mop = 110, Ember = 170;
    Vector3 place = new(0, 0, 1.2f);

    readonly RunningGame game = new();
    ScriptedMatch match = null!;
    CharacterEntity me = null!;
    CharacterEntity[] enemies = [];

    public void Dispose() => game.Dispose();

    /// <summary>The own toy looks to the right, and its gauge is full.</summary>
    /// <param name="ways">From it to its enemies.</param>
    void Enter(int toy, int weapon = 0, int level = 1, bool isNew = false, params Vector3[] ways)
    {
        game.LogIn();
        if (!isNew) OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(1);
        match = game.Server.StartScriptedMatch(10, MeManager.MainPlayer!.Id);
        me = match.AddToy(new GamePlayerInfo { CharacterClassId = toy, Faction = 0 }, place, Space.LookAlong(Space.Right));
        enemies = [.. ways.Select(Enemy)];
        me.SetExp(NumericalManager.Instance.GetLevelExp(level, match.Game.Info.LevelCfgKey));
        me.Anger = me.GetProp(PropType.MaxAnger);
        if (weapon > 0) match.Equip(me, weapon);
        match.InvitePlayer();
        game.Until(() => MeManager.MainGame is { Applyed: true } && MeManager.MainCharacter != null, "The match");
        game.Run(0.5);

        CharacterEntity Enemy(Vector3 way, int i)
        {
            var player = new GamePlayerInfo { PlayerId = -1 - i, Name = $"Enemy {i}", CharacterClassId = 130, Faction = 1 };
            return match.AddToy(player, place + way, Quaternion.Identity);
        }
    }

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

    /// <summary>A finger that has touched the screen at 1100.</summary>
    static PointerEvent At(float x) => new() { PressPosition = new(1100, 300), Position = new(x, 300) };

    static List<SkillIndicate> Marks => [.. Scenes.All<SkillIndicate>(inactiveToo: true)];

    /// <summary>Where the place lies that shows on the floor.</summary>
    static Vector3 Shown => Marks[0].Obj.Position;

    SkillEntity? Trick => match.Game.GetEntities<SkillEntity>().FirstOrDefault();

    bool IsFull => me.Anger == me.GetProp(PropType.MaxAnger);

    [Theory]
    [InlineData(Mop, 1, 3, 0)]
    [InlineData(Mop, 8, -3, 0)]
    [InlineData(Ember, 1, 0, 4)]
    [InlineData(Ember, 8, 7, 0)]
    public void The_trick_lands_on_the_enemy_whether_its_key_is_tapped_or_held(int toy, int level, float x, float z)
    {
        Enter(toy, level: level, ways: new Vector3(x, 0, z));
        foreach (var held in new[] { 0.05, 0.5 })
        {
            me.Anger = me.GetProp(PropType.MaxAnger);
            Press(Key.H, held);
            Assert.Equal(held > 0.2, Marks.Count > 0);
            var shown = Marks.Count > 0 ? Shown : enemies[0].Pos;
            Release(Key.H, 0.1);
            Assert.InRange(Vector3.Distance(shown, Trick!.TargetPos), 0, 0.05f);
            Assert.InRange(Vector3.Distance(enemies[0].Pos, Trick.TargetPos), 0, 0.4f);
            Assert.Empty(Marks);
            game.Run(2);
        }
        Assert.Empty(game.Errors);
    }

    /// <summary>Over a usual network, and while he runs.</summary>
    [Theory]
    [InlineData(0.05)]
    [InlineData(0.5)]
    public void A_throw_meets_who_stands_there_and_the_nearest_a_little_aside_of_the_way(double held)
    {
        Enter(Mop, 301, ways: [new(6.5f, 0, 1.5f), new(1, 0, -3)]);
        game.Network.SetConditions(40);
        Press(Key.D, 0.2);
        Press(Key.J, held);
        Release(Key.J, 0.5);
        Assert.Empty(Marks);
        game.Run(0.7);
        Assert.Equal([true, false], enemies.Select(enemy => enemy.Hp < CharacterEntity.FullHp));
        Assert.Empty(game.Errors);
    }

    /// <summary>He is farther on when the shot comes, and it still goes to whom he meant.</summary>
    [Theory]
    [InlineData(305, 0.05)]
    [InlineData(305, 0.4)]
    [InlineData(307, 0.05)]
    [InlineData(307, 0.4)]
    public void A_shot_in_passing_meets_who_stands_beside_the_way(int weapon, double held)
    {
        Enter(Mop, weapon, ways: new Vector3(4, 0, -2.2f));
        game.Network.SetConditions(30);
        Press(Key.D, 0.8 - held);
        Press(Key.K, held);
        Release(Key.K, 1);
        Assert.True(enemies[0].Hp < CharacterEntity.FullHp);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_shot_ends_at_a_wall_and_nobody_means_who_stands_behind_it()
    {
        place = new(-7, 0, 4);
        Enter(Mop, 305, ways: [new(5, 0, 0), new(0, 0, -2.6f)]);
        Press(Key.K, 0.3);
        Assert.InRange(Marks[0].myRoot.LocalScale.Z, 3.2f, 3.8f);
        Release(Key.K, 1);
        Assert.Equal([false, true], enemies.Select(enemy => enemy.Hp < CharacterEntity.FullHp));
        game.Run(1);
        match.Start(0, enemies[1], new DieActionEntity());
        game.Run(0.2);
        MeManager.Instance.TryTurn(Space.Right);
        game.Run(0.5);
        Press(Key.K, 0.3);
        Assert.InRange(Marks[0].myRoot.LocalScale.Z, 1, 2);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void While_a_key_is_held_the_directions_choose_among_the_enemies_and_the_toy_walks_on()
    {
        Enter(Mop, ways: [new(3, 0, 0), new(-3, 0, 0)]);
        Press(Key.H, 0.3);
        Assert.InRange(Vector3.Distance(enemies[0].Pos, Shown), 0, 0.1f);
        Press(Key.A, 1 / 30.0);
        Assert.InRange(Vector3.Distance(enemies[1].Pos, Shown), 0, 0.1f);
        game.Run(0.2);
        Assert.True(me.Pos.X < place.X - 0.3f);
        Release(Key.H, 0.1);
        Assert.InRange(Vector3.Distance(enemies[1].Pos, Trick!.TargetPos), 0, 0.1f);
        Assert.Empty(game.Errors);
    }

    /// <summary>He lets go a moment after he has looked.</summary>
    [Fact]
    public void Whom_the_mark_has_shown_stays_marked_until_another_direction_is_pressed()
    {
        Enter(Mop, ways: [new(3, 0, 0), new(1.5f, 0, -4)]);
        Press(Key.H, 0.3);
        match.Run(enemies[1]);
        game.Until(() => Vector3.Distance(enemies[1].Pos, me.Pos) < 1.6f, "The other one", lookEvery: 0.1);
        match.Start(0, enemies[1], new StatusActionEntity { ActionType = MyActionType.Stun, Time = 5 });
        game.Run(0.1);
        Assert.InRange(Vector3.Distance(enemies[0].Pos, Shown), 0, 0.1f);
        Press(Key.D, 0.1);
        Assert.InRange(Vector3.Distance(enemies[1].Pos, Shown), 0, 0.1f);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_direction_chooses_who_stands_there_and_not_somebody_nearer_beside_it()
    {
        Enter(Mop, ways: [new(0, 0, 1.2f), new(4, 0, 0)]);
        Press(Key.H, 0.3);
        Assert.InRange(Vector3.Distance(enemies[0].Pos, Shown), 0, 0.1f);
        Press(Key.D, 1 / 30.0);
        Assert.InRange(Vector3.Distance(enemies[1].Pos, Shown), 0, 0.1f);
        Assert.Empty(game.Errors);
    }

    /// <summary>No weapon is made so yet.</summary>
    [Fact]
    public void A_weapon_whose_blow_is_aimed_strikes_at_the_place()
    {
        Enter(Mop, 301, ways: new Vector3(2.5f, 0, 0));
        var swing = SkillInfo.Find(13010)!;
        swing.NeedAim = true;
        swing.MaxAimDist = 3;
        swing.MaxRange = 3;
        try
        {
            Press(Key.K, 0.3);
            Release(Key.K, 0.1);
            Assert.InRange(Vector3.Distance(enemies[0].Pos, Trick!.TargetPos), 0, 0.1f);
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
    public void However_far_one_drags_the_mark_stays_within_reach_of_the_trick()
    {
        Enter(Ember);
        var (_, most) = CombatStats.GetAimRange(SkillInfo.Find(me.CharacterInfo.SkillList[0])!, me);
        var button = SkillPanel.Instance!.myCharacterSkillBtn.mySkillBtn.myButton;
        button.PointerPressed(At(1100));
        button.Dragged(At(100));
        game.Run(0.3);
        var shown = Shown;
        Assert.Equal(most, Vector3.Distance(me.Pos, shown), 0.05f);
        button.PointerReleased(new PointerEvent());
        game.Run(0.1);
        Assert.InRange(Vector3.Distance(shown, Trick!.TargetPos), 0, 0.05f);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_last_press_has_the_mark_and_gives_it_back()
    {
        Enter(Mop, 301, ways: new Vector3(4, 0, 0));
        Press(Key.H, 0.3);
        var trick = Marks.Count;
        Press(Key.K, 0.3);
        var pan = Marks.Count;
        Release(Key.K, 0.1);
        Assert.Equal((3, 1, 3), (trick, pan, Marks.Count));
        Assert.Equal(13010, Trick!.Info.ClassId);
        game.Run(1);
        Release(Key.H, 0.1);
        Assert.Equal(11101, Trick!.Info.ClassId);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_lid_that_stars_have_lowered_has_its_mark_again_when_it_goes_up()
    {
        Enter(Mop, 309, ways: new Vector3(1, 0, 0));
        Press(Key.K, 0.3);
        Assert.Single(Marks);
        match.Start(0, me, new StatusActionEntity { ActionType = MyActionType.Stun, Time = 0.5f });
        game.Run(0.3);
        Assert.Empty(Marks);
        game.Run(1);
        Assert.Single(Marks);
        Release(Key.K, 0.1);
        Assert.Empty(Marks);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Whoever_raises_the_bow_while_he_runs_moves_its_point_at_once()
    {
        Enter(Mop, 306);
        Press(Key.D, 0.2);
        Press(Key.K, 0.7);
        var bow = (WeaponAim)MeManager.MainCharacter!.myEquipAgent.myWeapon!;
        var first = bow.myAimPos;
        game.Run(0.3);
        Assert.True(bow.myAimPos.X > first.X + 0.5f);
        Release(Key.D);
        first = bow.myAimPos;
        game.Run(0.3);
        Assert.Equal(first, bow.myAimPos);
        Release(Key.K, 0.2);
        Assert.InRange(Vector3.Distance(first, Trick!.TargetPos), 0, 0.2f);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Who_aims_the_bow_too_far_shoots_as_far_as_it_reaches(bool byButton)
    {
        Enter(Mop, 306);
        Press(Key.K, 0.5);
        Press(Key.D, 2);
        Release(Key.D);
        var bow = match.Game.Find<WeaponAimEntity>(me.Weapon)!;
        var aim = SkillPanel.Instance!.myAimHandler;
        var point = aim.myAimCenter.Position;
        if (byButton)
        {
            aim.myAimBtnAttack!.PointerPressed(new());
            aim.myAimBtnAttack.PointerReleased(new());
        }
        else Release(Key.K);
        game.Run(0.1);
        Assert.Equal(CombatStats.GetAimRange(bow, me).Most, Vector3.Distance(me.Pos, Trick!.TargetPos), 0.1f);
        Assert.InRange(Vector3.Distance(point, Trick.TargetPos), 0, 0.05f);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_button_of_the_bow_shows_no_empty_picture_when_it_comes()
    {
        Enter(Mop, 306);
        var buttons = SkillPanel.Instance!.myAimBtnParent;
        Press(Key.K, 0);
        game.Until(() => buttons.Active, "The aiming");
        var picture = buttons.FindInChildren<WeaponIcon>()!.myImage;
        Assert.False(picture is { Enabled: true, Sprite: null });
        game.Run(0.1);
        Assert.True(picture is { Enabled: true, Sprite: not null });
    }

    [Fact]
    public void Who_grows_while_he_aims_reaches_what_was_too_far()
    {
        Enter(Mop, 306);
        Press(Key.K, 0.5);
        var tooFar = SkillPanel.Instance!.myAimHandler.myOutOfRangeEffect;
        Press(Key.D, 0);
        game.Until(() => tooFar.Active, "The end of the reach");
        Release(Key.D);
        var toy = MeManager.MainCharacterEntity!;
        toy.SetExp(NumericalManager.Instance.GetLevelExp(8, match.Game.Info.LevelCfgKey));
        Assert.False(tooFar.Active);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData("Escape")]
    [InlineData("a window")]
    [InlineData("a knock-out")]
    [InlineData("the end")]
    public void What_is_held_is_taken_back_and_costs_nothing(string by)
    {
        Enter(Mop, ways: new Vector3(3, 0, 0));
        foreach (var isDragged in new[] { false, true })
        {
            var button = SkillPanel.Instance!.myCharacterSkillBtn.mySkillBtn.myButton;
            if (isDragged)
            {
                button.PointerPressed(At(1100));
                button.Dragged(At(1000));
                game.Run(0.1);
            }
            else Press(Key.H, 0.3);
            Assert.Equal(3, Marks.Count);
            switch (by)
            {
                case "Escape":
                    Press(Key.Escape);
                    Release(Key.Escape);
                    Assert.False(WindowManager.Instance.HasWindowPopup());
                    break;
                case "a window":
                    MessageDialog.Popup("news");
                    game.Run(0.3);
                    WindowManager.Instance.CloseAll();
                    break;
                case "a knock-out": match.Start(0, me, new DieActionEntity()); break;
                case "the end" when isDragged: return;
                case "the end": game.Match.Complete(0); break;
            }
            game.Run(0.3);
            Assert.Empty(Marks);
            if (isDragged) button.PointerReleased(new PointerEvent());
            else Release(Key.H);
            game.Run(0.5);
            if (by != "a knock-out") Assert.True(IsFull);
            Assert.Null(Trick);
            if (by == "a knock-out") return;
        }
    }

    [Fact]
    public void Before_a_window_the_toy_stands_and_when_it_closes_it_runs_on()
    {
        Enter(Mop);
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
    public void A_beginners_keys_do_what_his_buttons_do()
    {
        Enter(Mop, isNew: true, ways: new Vector3(3, 0, 0));
        Press(Key.H, 0.3);
        Assert.Empty(Marks);
        Release(Key.H);
        Press(Key.U);
        Release(Key.U, 1);
        Assert.Equal((place, true), (me.Pos, IsFull));
        Assert.Empty(game.Errors);
    }
}
