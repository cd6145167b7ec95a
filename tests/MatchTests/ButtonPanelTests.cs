using System.Numerics;
using Client;
using ClientTests.Services;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>The buttons of a match, and the marks on the floor while one is held.</summary>
public class ButtonPanelTests : MatchTest
{
    static SkillPanel Panel => SkillPanel.Instance!;
    static PointerEvent At(float x, float y) => new() { PressPosition = new(1180, 624), Position = new(x, y) };

    [Fact]
    public void A_button_is_there_until_all_who_hide_it_let_go()
    {
        Enter(Vector3.Zero);
        bool[] After(Action step)
        {
            step();
            var once = Panel.myBtnA.Obj.Active;
            step();
            return [once, Panel.myBtnA.Obj.Active];
        }
        Assert.Equal([false, false], After(Panel.IncreaseHideACount));
        Assert.Equal([false, true], After(Panel.DecreaseHideACount));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_tap_shows_no_mark_a_drag_shows_it_at_once_and_a_cancelled_one_takes_it_away()
    {
        EnterArmed();
        var told = new List<bool>();
        Panel.OnBtnBUp += (_, canceled) => told.Add(canceled);
        var button = Panel.myBtnB;

        button.PointerPressed(At(1180, 624));
        Run(0.05);
        button.PointerReleased(At(1180, 624));
        Run(1);
        Assert.Equal(0, Marks());

        button.PointerPressed(At(1180, 624));
        button.Dragged(At(1080, 560));
        Assert.Equal(1, Marks());
        Run(0.5);
        var region = Panel.myCancelRegion;
        region.Show();
        var inside = Canvas.ToScreen(region.Obj.Position);
        button.Dragged(At(inside.X, inside.Y));
        button.PointerReleased(At(inside.X, inside.Y));
        Run(Frame);
        Assert.Equal([false, true], told);
        Assert.Equal(0, Marks());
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
    public void Whom_the_last_hit_makes_angry_enough_hears_it_when_he_is_back()
    {
        EnterArmed();
        var trick = Panel.myCharacterSkillBtn.mySkillBtn;
        Me.myCharacterEntity!.SetAnger(10000);
        Me.FireSkillReady();
        Do(Me, new DieActionEntity());
        Run(1);
        var bells = Panel.myCharacterSkillBtn.myReadySound!;
        Assert.Equal((true, false), (trick.Obj.Active, bells.IsPlaying));
        Tell<MsgGameCharacterRelive>(new CharacterReliveMsg { CharacterId = Me.myEntity!.Id, Rot = Quaternion.Identity });
        Run(Frame);
        Assert.Equal((true, true), (trick.Obj.Active, bells.IsPlaying));

        // While he aims, other buttons take its place.
        Run(2);
        Panel.myNormalBtnParent!.Active = false;
        Run(Frame);
        Panel.myNormalBtnParent.Active = true;
        Run(Frame);
        Assert.False(bells.IsPlaying);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Enter_presses_the_button_of_a_device_once_while_it_is_there()
    {
        Enter(Vector3.Zero);
        var told = new List<string>();
        MyControlManager.Instance!.OnBtnActionDown += _ => told.Add("down");
        MyControlManager.Instance.OnBtnActionUp += _ => told.Add("up");
        void PressEnter()
        {
            foreach (var down in new[] { true, false })
            {
                RunningGame.Press(Key.Enter, down);
                Run(Frame);
            }
        }
        PressEnter();
        Assert.Empty(told);
        Focus.Set(Panel.myBtnC.Obj);
        MyEventManager.FireShowActionBtn("Repair");
        Run(Frame);
        PressEnter();
        Assert.Equal(["down", "up"], told);
        // Chosen by Tab it does the same.
        Focus.Set(Panel.myBtnAction.Obj);
        PressEnter();
        Assert.Equal(["down", "up", "down", "up"], told);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_new_press_takes_away_the_mark_that_waits_for_the_last_skill()
    {
        EnterArmed();
        var button = Panel.myBtnB;
        var info = IndicateInfoManager.Instance.FindForSkill(Me.myEquipAgent.myWeapon!.GetAttackSkill())!;
        info.DelayHide = 1;
        button.PointerPressed(At(1180, 624));
        button.Dragged(At(1080, 560));
        Run(Frame);
        button.PointerReleased(At(1080, 560));
        Run(0.1);
        var waiting = Marks();
        button.PointerPressed(At(1180, 624));
        Run(Frame);
        info.DelayHide = 0;
        Assert.Equal((1, 0), (waiting, Marks()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Buttons_that_open_together_wait_for_the_window_and_then_all_come()
    {
        Enter(Vector3.Zero);
        var shown = new[] { Panel.myBtnC.Obj, Panel.myNormalBtnParent };
        bool[] Seen() => [.. shown.Select(obj => obj.Active)];
        var before = Seen();
        FunctionOpenManager.Instance.NewGameFunctionList.AddRange([new(FunctionType.Switch, 0), new(FunctionType.Roll, 0)]);
        MessageDialog.Popup("news");
        Panel.MeUpdate(Me, Me);
        Run(1);
        var during = Seen();
        WindowManager.Instance.CloseAll();
        Run(1);
        Assert.Equal([true, true, false, false, true, true], [.. before, .. during, .. Seen()]);
        Assert.Empty(FunctionOpenManager.Instance.NewGameFunctionList);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_is_held_when_the_bow_goes_up_does_nothing_and_the_next_press_counts_again()
    {
        EnterArmed(306);
        var told = new List<bool>();
        Panel.OnBtnAUp += (_, canceled) => told.Add(canceled);
        var button = Panel.myBtnA;
        var region = Panel.myCancelRegion;
        button.PointerPressed(At(1180, 624));
        region.Show();
        var inside = Canvas.ToScreen(region.Obj.Position);
        button.Dragged(At(inside.X, inside.Y));
        Do(Me, new AimActionEntity { WeaponId = Me.myEquipAgent.myWeapon!.myEntity!.Id });
        Me.myActionAgent.EndActionByType(MyActionType.Aim, isBreak: true);
        button.PointerPressed(At(1180, 624));
        button.PointerReleased(At(1180, 624));
        Assert.Equal([true, false], told);
        Assert.Empty(Errors);
    }

    /// <summary>Fists need no mark.</summary>
    void EnterArmed(int weapon = 301)
    {
        EnterSample(new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip", Weapon = weapon }] }, 1);
    }

    static int Marks() => Scenes.All<SkillIndicate>(inactiveToo: true).Count();

    [Theory]
    [InlineData(0.8f, 0, false, null)]
    [InlineData(5, 2, true, "3")]
    public void A_cool_down_shows_its_true_rest_however_late_one_looks(float cd, float since, bool isShown, string? seconds)
    {
        Enter(Vector3.Zero);
        var image = Panel.myBtnB.Obj.Get<CDImage>()!;
        var dial = (CDCircleImage)image.myCDBar;
        var skill = SkillInfo.Find(Me.myCharacterEntity!.CharacterInfo.SkillList[1])!;
        var usual = skill.Cd;
        skill.Cd = cd;
        Me.myCharacterEntity.LastSkillTimeDict[skill.ClassId] = TimeManager.Instance.GetTime() - (long)(since * 1000);
        image.Init(Me, 1);
        skill.Cd = usual;
        Run(Frame);
        Assert.Equal(isShown, dial.Obj.Active);
        if (seconds != null) Assert.Equal(seconds, dial.myCdLabel.Content);
        Run(cd);
        Assert.False(dial.Obj.Active);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_charged_weapon_that_is_taken_again_shows_its_marks()
    {
        EnterSample(new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip", Weapon = 311 }] }, 10);
        var gauge = Scenes.Find<EnegyUIMsg>()!;
        var weapon = Me.myEquipAgent.myWeapon;
        int Lit() => gauge.mySlider.Obj.Children.Count(mark => mark.Active && mark.Name.StartsWith(gauge.myTagEnableObj.Name));
        var lit = Lit();
        gauge.Init(null);
        gauge.Init(weapon);
        Run(2 * Frame);
        Assert.Equal((3, 3), (lit, Lit()));
        Assert.Empty(Errors);
    }
}
