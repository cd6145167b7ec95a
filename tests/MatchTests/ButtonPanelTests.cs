using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>The buttons of a match, and the aim indicators on the ground while one is held.</summary>
public class ButtonPanelTests : MatchTest
{
    static SkillPanel Panel => SkillPanel.Instance!;
    static PointerEvent PointerAt(float x, float y) => new() { PressPosition = new(1180, 624), Position = new(x, y) };

    [Fact]
    public void A_button_hidden_twice_must_be_shown_twice_to_appear()
    {
        Enter(Vector3.Zero);
        bool[] AfterEachOfTwo(Action step)
        {
            step();
            var first = Panel.myBtnA.Obj.Active;
            step();
            return [first, Panel.myBtnA.Obj.Active];
        }
        Assert.Equal([false, false], AfterEachOfTwo(Panel.IncreaseHideACount));
        Assert.Equal([false, true], AfterEachOfTwo(Panel.DecreaseHideACount));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_drag_shows_the_aim_indicator_until_it_is_cancelled_and_a_tap_shows_none()
    {
        EnterArmed();
        var cancellations = new List<bool>();
        Panel.OnBtnBUp += (_, canceled) => cancellations.Add(canceled);
        var button = Panel.myBtnB;

        button.PointerPressed(PointerAt(1180, 624));
        Run(0.05);
        button.PointerReleased(PointerAt(1180, 624));
        Run(1);
        Assert.Equal(0, CountIndicators());

        button.PointerPressed(PointerAt(1180, 624));
        button.Dragged(PointerAt(1080, 560));
        Assert.Equal(1, CountIndicators());
        Run(0.5);
        var region = Panel.myCancelRegion;
        region.Show();
        var inside = Canvas.ToScreen(region.Obj.Position);
        button.Dragged(PointerAt(inside.X, inside.Y));
        button.PointerReleased(PointerAt(inside.X, inside.Y));
        Run(Frame);
        Assert.Equal([false, true], cancellations);
        Assert.Equal(0, CountIndicators());
        Assert.False(Panel.mySkillCanceled);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Every_button_can_be_dragged_towards_all_edges_of_the_window()
    {
        EnterArmed();
        var trick = Panel.myCharacterSkillBtn.mySkillBtn.myButton;
        foreach (var button in new[] { Panel.myBtnA, Panel.myBtnB, trick, Panel.GetSkillButton(1)!.myButton })
        {
            var middle = Canvas.ToScreen(button.Obj.Position);
            Vector2[] edges = [new(0, middle.Y), new(Screen.Width, middle.Y), new(middle.X, 0), new(middle.X, Screen.Height)];
            foreach (var edge in edges)
            {
                button.PointerPressed(new() { PressPosition = middle, Position = middle });
                button.Dragged(new() { PressPosition = middle, Position = edge });
                Assert.True(button.IsDrag, $"{button.Obj.Name} at {middle} can't be dragged to {edge}.");
                button.PointerReleased(new());
            }
        }
    }

    [Fact]
    public void A_trick_that_became_ready_at_a_knock_out_sounds_after_the_respawn()
    {
        EnterArmed();
        var trick = Panel.myCharacterSkillBtn.mySkillBtn;
        Me.myCharacterEntity!.SetAnger(10000);
        Me.FireSkillReady();
        Do(Me, new DieActionEntity());
        Run(1);
        var readySound = Panel.myCharacterSkillBtn.myReadySound!;
        Assert.Equal((true, false), (trick.Obj.Active, readySound.IsPlaying));
        Receive<MsgGameCharacterRelive>(new CharacterReliveMsg { CharacterId = Me.myEntity!.Id, Rot = Quaternion.Identity });
        Run(Frame);
        Assert.Equal((true, true), (trick.Obj.Active, readySound.IsPlaying));

        // While the player aims, other buttons replace these. Their return makes no sound.
        Run(2);
        Panel.myNormalBtnParent!.Active = false;
        Run(Frame);
        Panel.myNormalBtnParent.Active = true;
        Run(Frame);
        Assert.False(readySound.IsPlaying);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Buttons_are_grey_during_a_knock_out_but_still_report_presses()
    {
        EnterArmed();
        var events = new List<string>();
        MyControlManager.Instance!.OnBtnBDown += _ => events.Add("pressed");
        MyControlManager.Instance.OnBtnBUp += (_, canceled) => events.Add(canceled ? "cancelled" : "released");
        Panel.myBtnB.PointerPressed(PointerAt(1180, 624));
        Do(Me, new DieActionEntity());
        Run(2 * Frame);
        Panel.myBtnB.PointerReleased(PointerAt(1180, 624));
        foreach (var isDown in new[] { true, false })
        {
            RunningGame.Press(Key.K, isDown);
            Run(Frame);
        }
        Assert.Equal(["pressed", "released", "pressed", "released"], events);
        Assert.Equal(GlobalUIManager.Instance!.myGrayMat, Panel.myGroup.Material);

        Receive<MsgGameCharacterRelive>(new CharacterReliveMsg { CharacterId = Me.myEntity!.Id, Rot = Quaternion.Identity });
        Run(2 * Frame);
        Assert.Null(Panel.myGroup.Material);
        Assert.Empty(Errors);
    }

    /// <summary>The buttons are attack, throw and dodge, in this order.</summary>
    [Theory]
    [InlineData(MyActionType.Stun, true, true, true)]
    [InlineData(MyActionType.InDeepWater, true, true, false)]
    [InlineData(MyActionType.Restriction, false, false, true)]
    [InlineData(MyActionType.MovableSkill, false, false, false)]
    public void Exactly_the_buttons_that_a_status_blocks_are_grey_until_it_ends(MyActionType type, params bool[] expected)
    {
        Enter(Vector3.Zero);
        DownUpButton[] buttons = [Panel.myBtnB, Panel.myBtnA, Panel.GetSkillButton(1)!.myButton];
        bool[] AreGrey() => [.. buttons.Select(button => button.Obj.Get<Group>()!.Material == GlobalUIManager.Instance!.myGrayMat)];
        Do(Me, new StatusActionEntity { ActionType = type, Time = 0.5f });
        Run(2 * Frame);
        Assert.Equal(expected, AreGrey());
        Run(1);
        Assert.Equal([false, false, false], AreGrey());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Enter_presses_the_device_button_once_while_it_is_shown()
    {
        Enter(Vector3.Zero);
        var events = new List<string>();
        MyControlManager.Instance!.OnBtnActionDown += _ => events.Add("down");
        MyControlManager.Instance.OnBtnActionUp += _ => events.Add("up");
        void PressEnter()
        {
            foreach (var down in new[] { true, false })
            {
                RunningGame.Press(Key.Enter, down);
                Run(Frame);
            }
        }
        PressEnter();
        Assert.Empty(events);
        Focus.Set(Panel.myBtnC.Obj);
        MyEventManager.FireShowActionBtn("Repair");
        Run(Frame);
        PressEnter();
        Assert.Equal(["down", "up"], events);
        // It does the same after Tab has focused the button.
        Focus.Set(Panel.myBtnAction.Obj);
        PressEnter();
        Assert.Equal(["down", "up", "down", "up"], events);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_new_press_hides_the_indicator_left_over_from_the_last_one()
    {
        EnterArmed();
        var button = Panel.myBtnB;
        var info = IndicateInfoManager.Instance.GetIndicateInfo(SkillInfo.Find(Me.myEquipAgent.myWeapon!.GetAttackSkill())!.IndicateId)!;
        info.DelayHide = 1;
        button.PointerPressed(PointerAt(1180, 624));
        button.Dragged(PointerAt(1080, 560));
        Run(Frame);
        button.PointerReleased(PointerAt(1080, 560));
        Run(0.1);
        var leftOver = CountIndicators();
        button.PointerPressed(PointerAt(1180, 624));
        Run(Frame);
        info.DelayHide = 0;
        Assert.Equal((1, 0), (leftOver, CountIndicators()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Buttons_unlocked_together_all_appear_once_the_window_is_closed()
    {
        Enter(Vector3.Zero);
        var buttons = new[] { Panel.myBtnC.Obj, Panel.myNormalBtnParent };
        bool[] AreActive() => [.. buttons.Select(obj => obj.Active)];
        var before = AreActive();
        FunctionOpenManager.Instance.NewGameFunctionList.AddRange([new(FunctionType.Switch, 0), new(FunctionType.Roll, 0)]);
        MessageDialog.Popup("news");
        Panel.MeUpdate(Me, Me);
        Run(1);
        var during = AreActive();
        WindowManager.Instance.CloseAll();
        Run(1);
        Assert.Equal([true, true, false, false, true, true], [.. before, .. during, .. AreActive()]);
        Assert.Empty(FunctionOpenManager.Instance.NewGameFunctionList);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Raising_the_bow_cancels_a_held_button_but_not_the_next_press()
    {
        EnterArmed(306);
        var cancellations = new List<bool>();
        Panel.OnBtnAUp += (_, canceled) => cancellations.Add(canceled);
        var button = Panel.myBtnA;
        var region = Panel.myCancelRegion;
        button.PointerPressed(PointerAt(1180, 624));
        region.Show();
        var inside = Canvas.ToScreen(region.Obj.Position);
        button.Dragged(PointerAt(inside.X, inside.Y));
        Do(Me, new AimActionEntity { WeaponId = Me.myEquipAgent.myWeapon!.myEntity!.Id });
        Me.myActionAgent.EndActionByType(MyActionType.Aim, isBreak: true);
        button.PointerPressed(PointerAt(1180, 624));
        button.PointerReleased(PointerAt(1180, 624));
        Assert.Equal([true, false], cancellations);
        Assert.Empty(Errors);
    }

    /// <summary>Enters with a weapon in hand, because bare fists show no indicator.</summary>
    void EnterArmed(int weapon = 301)
    {
        EnterSample(new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip", Weapon = weapon }] }, 1);
    }

    static int CountIndicators() => Scenes.All<SkillIndicate>(includeInactive: true).Count();

    /// <summary>Checks for each part of the indicator how far ahead it is, how wide and how long.</summary>
    [Theory]
    [InlineData("null", "")]
    [InlineData("{}", "0 1 1")]
    [InlineData("""{ "Type": "Custom", "IndicateName": "dryer" }""", "0 1 1")]
    [InlineData("""{ "Type": "Circle", "Radius": 2, "Offset": { "z": 1 } }""", "1 2 2")]
    [InlineData("""{ "Type": "ArrowAttack", "Size": { "x": 0.5, "y": 4 }, "RangeRadius": 5 }""", "0 0.5 4, 0 5 5")]
    [InlineData("""{ "Type": "CircleWithTrack", "Radius": 0.5, "Offset": { "z": 3 } }""", "3 0.5 0.5, 0 1 3")]
    [InlineData("""{ "Type": "CircleWithMove", "DragType": "Move", "RangeRadius": 5 }""", "0 2 2, 0 1 0, 0 6 6")]
    public void The_file_of_an_indicator_sets_its_shape(string file, string expected)
    {
        EnterArmed();
        var skill = SkillInfo.Find(Me.myEquipAgent.myWeapon!.GetAttackSkill())!;
        var indicators = IndicateInfoManager.Instance.InfoDict;
        var original = indicators[skill.IndicateId];
        indicators[skill.IndicateId] = JsonUtils.FromJson<SkillIndicateInfo>(file)!;
        (skill.AimHitRadius, skill.MaxAimDist) = (2, 6);
        Panel.myBtnB.PointerPressed(PointerAt(1180, 624));
        Run(0.5);
        (skill.AimHitRadius, skill.MaxAimDist) = (0, 0);
        indicators[skill.IndicateId] = original;
        var parts = Scenes.All<SkillIndicate>().Select(part => part.myRoot)
            .Select(root => $"{root.LocalPosition.Z:0.##} {root.LocalScale.X:0.##} {root.LocalScale.Z:0.##}");
        Assert.Equal(expected, string.Join(", ", parts));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(0.8f, 0, false, null)]
    [InlineData(5, 2, true, "3")]
    public void A_cooldown_shows_its_remaining_time_unless_it_is_under_a_second(float cd, float elapsed, bool isShown, string? seconds)
    {
        Enter(Vector3.Zero);
        var image = Panel.myBtnB.Obj.Get<CDImage>()!;
        var dial = (CDCircleImage)image.myCDBar;
        var skill = SkillInfo.Find(Me.myCharacterEntity!.CharacterInfo.SkillList[1])!;
        var originalCd = skill.Cd;
        skill.Cd = cd;
        Me.myCharacterEntity.LastSkillTimeDict[skill.ClassId] = TimeManager.Instance.GetTime() - (long)(elapsed * 1000);
        image.Init(Me, 1);
        skill.Cd = originalCd;
        Run(Frame);
        Assert.Equal(isShown, dial.Obj.Active);
        if (seconds != null) Assert.Equal(seconds, dial.myCdLabel.Content);
        Run(cd);
        Assert.False(dial.Obj.Active);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_charged_weapon_shows_its_charge_when_it_is_equipped_again()
    {
        EnterSample(new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip", Weapon = 311 }] }, 10);
        var gauge = Scenes.Find<EnegyUIMsg>()!;
        var weapon = Me.myEquipAgent.myWeapon;
        int CountLit() => gauge.mySlider.Obj.Children.Count(mark => mark.Active && mark.Name.StartsWith(gauge.myTagEnableObj.Name));
        var lit = CountLit();
        gauge.Init(null);
        gauge.Init(weapon);
        Run(2 * Frame);
        Assert.Equal((3, 3), (lit, CountLit()));
        Assert.Empty(Errors);
    }
}
