using Client;
using Engine;

namespace ClientTests.Framework;

/// <summary>Stands for what a window plays when it is shown.</summary>
public sealed class Noise : Component
{
    public static int Made;

    protected override void WhenEnabled() => Made++;
}

public sealed class WindowTests : InterfaceTest
{
    readonly List<string> log = [];

    public WindowTests()
    {
        foreach (var name in (string[])["A", "B", "C"])
            Write("NewUI/" + name, """<Object width="300" height="200"> <PopupWindow myMaskType="Mask"/> </Object>""");
        Write("UI/A", """<Object width="1" height="1"> <PopupWindow/> </Object>""");
        Write("NewUI/Full", """<Object left="0" right="0" top="0" bottom="0"> <PopupWindow myFullscreen="true"/> </Object>""");
        Write("NewUI/NoWindow", "<Object/>");
        manager.OnWindowClosed += window => log.Add("closed " + window.Name);
    }

    SceneObject Open(string name) => manager.Popup(name)!;

    bool[] Shown(params string[] names)
    {
        Loop.Step(0.02);
        return [.. names.Select(manager.IsWindowPopup)];
    }

    [Fact]
    public void A_window_is_built_once_and_comes_to_the_top_when_it_is_opened_again()
    {
        var a = Open("A");
        Assert.Equal(300, a.Area!.Width);
        Open("B");
        Assert.Same(a, Open("A"));
        Assert.Same(a, manager.GetTopWindow()!.Obj);
        Loop.Step(0.02);
        Assert.Same(topLayer, a.Parent);
        Assert.Equal(["B"], normalLayer.Children.Select(child => child.Name));
        manager.CloseLast();
        Assert.Equal([false, true], Shown("A", "B"));
        Assert.Empty(log);
        manager.Close("B");
        Assert.Equal(["closed B"], log);
        Assert.False(manager.HasWindowPopup());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Waiting_windows_open_one_by_one_and_the_most_important_first()
    {
        Open("A");
        manager.PopupQueue("B", OrderedPopupPriority.Low);
        manager.PopupQueue("C", OrderedPopupPriority.High);
        Assert.Equal([true, false, false], Shown("A", "B", "C"));
        manager.Close("A");
        Assert.Equal([false, false, true], Shown("A", "B", "C"));
        Open("B");
        manager.PopupQueue("C", OrderedPopupPriority.Normal);
        Assert.Equal([true, false], Shown("B", "C"));
        // Of the same priority whoever came first.
        manager.PopupQueue("A", OrderedPopupPriority.Normal);
        manager.Close("B");
        Assert.Equal([false, true], Shown("A", "C"));
        manager.CloseAll();
        Assert.Equal([false, false, false], Shown("A", "B", "C"));
        Assert.Equal(["closed A", "closed B"], log);
    }

    [Fact]
    public void A_window_that_is_built_ahead_or_waits_does_nothing_until_it_opens()
    {
        Write("NewUI/Noisy", "<Object> <PopupWindow/> <Noise/> </Object>");
        Noise.Made = 0;
        Open("A");
        manager.Preload("Noisy");
        manager.PopupQueue("Noisy", OrderedPopupPriority.Low);
        Assert.Equal([true, false], Shown("A", "Noisy"));
        Assert.Equal(0, Noise.Made);
        manager.Close("A");
        Assert.Equal([false, true], Shown("A", "Noisy"));
        Assert.Equal(1, Noise.Made);
    }

    [Fact]
    public void A_full_screen_window_hides_those_under_it()
    {
        Open("A");
        var full = Open("Full");
        Assert.Equal(1280, full.Area!.Width);
        Open("B");
        Assert.Equal([false, true, true], Shown("A", "Full", "B"));
        Assert.True(manager.HasFullscreenWindow());
        manager.Close(full);
        Assert.Equal([true, false, true], Shown("A", "Full", "B"));
    }

    [Fact]
    public void The_mask_lies_under_the_topmost_window_of_its_kind_and_closes_what_allows_it()
    {
        manager.myLayerTop = null;
        var mask = Box("mask", normalLayer, 0, 0, 1280, 720).Add<WindowMask>();
        mask.myMaskType = WinMaskType.Mask;
        manager.myMaskList = [mask];
        Open("A");
        var b = Open("B");
        Loop.Step(0.02);
        Assert.Equal(["A", "mask", "B"], normalLayer.Children.Select(child => child.Name));
        Click(400, 0);
        Assert.Equal([true, true], Shown("A", "B"));
        b.Get<PopupWindow>()!.myAutoClose = true;
        Click(400, 0);
        Assert.Equal([true, false], Shown("A", "B"));
        Assert.Equal(["mask", "A", "B"], normalLayer.Children.Select(child => child.Name));
        manager.CloseAll();
        Loop.Step(0.02);
        Assert.False(mask.Obj.Active);
    }

    [Fact]
    public void Changes_are_told_once_a_frame_and_a_failing_listener_stops_nothing()
    {
        var told = 0;
        manager.OnWindowChanged += () =>
        {
            told++;
            throw new InvalidOperationException("broken");
        };
        Open("A");
        Open("B");
        manager.Close("A");
        Loop.Step(0.02);
        Loop.Step(0.02);
        Assert.Equal(1, told);
        Assert.Contains("OnWindowChangeError:", Assert.Single(Errors));
    }

    [Fact]
    public void What_is_no_window_is_told_and_changes_nothing()
    {
        Assert.Null(manager.Popup("Missing"));
        Assert.Null(manager.Popup("NoWindow"));
        manager.Close(canvas);
        Assert.Equal(
        [
            "Window Asset not exist:Missing", "WindowName has not prefab:Missing", "Window has not PopupWindow component:NoWindow",
            "Close Window Not Exist:canvas",
        ], Errors);
        Assert.False(manager.HasWindowPopup());
    }

    [Fact]
    public void A_new_scene_begins_without_windows()
    {
        Write("Scene/Next", "<Object/>");
        manager.Obj.KeepAcrossScenes();
        canvas.KeepAcrossScenes();
        var old = Open("A");
        manager.PopupQueue("B", OrderedPopupPriority.High);
        Scenes.Load("Next");
        Loop.Step(0.02);
        Assert.False(old.IsAlive() || manager.HasWindowPopup());
        Assert.NotSame(old, Open("A"));
        Assert.Empty(Errors);
    }
}
