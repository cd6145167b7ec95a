/*
 * Checks the window manager by writing small templates, opening, queueing and closing them by
 * name, and reading back which windows are open and how they are ordered in their layers. The
 * constructor writes the templates that the tests share and logs each window that OnWindowClosed
 * reports. Some changes take effect only in the next frame, so tests step the loop, directly or
 * through AreOpen, before they look.
 */
using Client;
using Engine;

namespace ClientTests.Framework;

/// <summary>Stands in for an effect that a window plays when it is shown.</summary>
public sealed class Noise : Component
{
    /// <summary>
    /// Static, because the test never holds the component that is created from the template. The
    /// count outlives a test, so it has to be set to zero before use.
    /// </summary>
    public static int PlayCount;

    protected override void WhenEnabled() => PlayCount++;
}

public sealed class WindowTests : InterfaceTest
{
    readonly List<string> log = [];

    public WindowTests()
    {
        foreach (var name in (string[])["A", "B", "C"])
            Write("NewUI/" + name, """<Object width="300" height="200"> <PopupWindow myMaskType="Mask"/> </Object>""");
        // Has the same name as a window in NewUI but a width of 1, so the width of an opened A
        // tells which of the two templates was used.
        Write("UI/A", """<Object width="1" height="1"> <PopupWindow/> </Object>""");
        Write("NewUI/Full", """<Object left="0" right="0" top="0" bottom="0"> <PopupWindow myFullscreen="true"/> </Object>""");
        Write("NewUI/NoWindow", "<Object/>");
        manager.OnWindowClosed += window => log.Add("closed " + window.Name);
    }

    SceneObject Open(string name) => manager.Popup(name)!;

    /// <summary>
    /// Runs one frame before asking, so that queued windows can open and pending changes apply.
    /// Each call therefore moves time on. The results are in the order of the names.
    /// </summary>
    bool[] AreOpen(params string[] names)
    {
        Loop.Step(0.02);
        return [.. names.Select(manager.IsWindowPopup)];
    }

    [Fact]
    public void A_window_is_created_once_and_moves_to_the_top_when_it_is_opened_again()
    {
        var a = Open("A");
        Assert.Equal(300, a.Area!.Width);
        Open("B");
        Assert.Same(a, Open("A"));
        Assert.Same(a, manager.GetTopWindow()!.Obj);
        // The move between layers is checked after a frame: the window opened last lies in the top
        // layer, the others in the normal one.
        Loop.Step(0.02);
        Assert.Same(topLayer, a.Parent);
        Assert.Equal(["B"], normalLayer.Children.Select(child => child.Name));
        manager.CloseLast();
        Assert.Equal([false, true], AreOpen("A", "B"));
        // Closing A with CloseLast has not raised OnWindowClosed, whereas Close does so for B
        // below.
        Assert.Empty(log);
        manager.Close("B");
        Assert.Equal(["closed B"], log);
        Assert.False(manager.HasWindowPopup());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Queued_windows_open_one_by_one_in_order_of_priority()
    {
        Open("A");
        manager.PopupQueue("B", OrderedPopupPriority.Low);
        manager.PopupQueue("C", OrderedPopupPriority.High);
        // Both queued windows wait as long as A is open. When it closes, C comes first because of
        // its higher priority, although B was queued earlier.
        Assert.Equal([true, false, false], AreOpen("A", "B", "C"));
        manager.Close("A");
        Assert.Equal([false, false, true], AreOpen("A", "B", "C"));
        Open("B");
        // C is open at this point. Queueing it again makes it wait until B is closed.
        manager.PopupQueue("C", OrderedPopupPriority.Normal);
        Assert.Equal([true, false], AreOpen("B", "C"));
        // Windows of equal priority open in the order in which they were queued.
        manager.PopupQueue("A", OrderedPopupPriority.Normal);
        manager.Close("B");
        Assert.Equal([false, true], AreOpen("A", "C"));
        // A is still waiting in the queue here. It must not open in the next frame, so CloseAll
        // has to drop waiting windows, too. It adds nothing to the log, which keeps only the two
        // windows closed by name.
        manager.CloseAll();
        Assert.Equal([false, false, false], AreOpen("A", "B", "C"));
        Assert.Equal(["closed A", "closed B"], log);
    }

    [Fact]
    public void A_preloaded_or_queued_window_does_nothing_until_it_opens()
    {
        Write("NewUI/Noisy", "<Object> <PopupWindow/> <Noise/> </Object>");
        Noise.PlayCount = 0;
        Open("A");
        manager.Preload("Noisy");
        manager.PopupQueue("Noisy", OrderedPopupPriority.Low);
        Assert.Equal([true, false], AreOpen("A", "Noisy"));
        // Neither preloading nor queueing may enable the components of the window. They are
        // enabled once, when A closes and the queue moves on.
        Assert.Equal(0, Noise.PlayCount);
        manager.Close("A");
        Assert.Equal([false, true], AreOpen("A", "Noisy"));
        Assert.Equal(1, Noise.PlayCount);
    }

    [Fact]
    public void A_full_screen_window_hides_those_under_it()
    {
        Open("A");
        var full = Open("Full");
        Assert.Equal(1280, full.Area!.Width);
        Open("B");
        // A counts as not open while Full covers it, but B, which lies above, is unaffected.
        // Closing Full brings A back without opening it again.
        Assert.Equal([false, true, true], AreOpen("A", "Full", "B"));
        Assert.True(manager.HasFullscreenWindow());
        manager.Close(full);
        Assert.Equal([true, false, true], AreOpen("A", "Full", "B"));
    }

    [Fact]
    public void The_mask_lies_under_the_topmost_window_of_its_type_and_closes_it_on_click_if_allowed()
    {
        // Without a top layer all windows stay in the normal layer, so one list of children shows
        // where the mask lies between them.
        manager.myLayerTop = null;
        var mask = AddBox("mask", normalLayer, 0, 0, 1280, 720).Add<WindowMask>();
        mask.myMaskType = WinMaskType.Mask;
        manager.myMaskList = [mask];
        Open("A");
        var b = Open("B");
        Loop.Step(0.02);
        Assert.Equal(["A", "mask", "B"], normalLayer.Children.Select(child => child.Name));
        // This point lies beside the windows, which are only 300 by 200, and so hits the mask. The
        // click closes B only once myAutoClose is set.
        Click(400, 0);
        Assert.Equal([true, true], AreOpen("A", "B"));
        b.Get<PopupWindow>()!.myAutoClose = true;
        Click(400, 0);
        Assert.Equal([true, false], AreOpen("A", "B"));
        // B stays in the layer after it is closed, and the mask moves down to lie directly under
        // A.
        Assert.Equal(["mask", "A", "B"], normalLayer.Children.Select(child => child.Name));
        manager.CloseAll();
        Loop.Step(0.02);
        Assert.False(mask.Obj.Active);
    }

    [Fact]
    public void Window_changes_are_reported_once_per_frame_and_a_failing_listener_stops_nothing()
    {
        var reports = 0;
        manager.OnWindowChanged += () =>
        {
            reports++;
            throw new InvalidOperationException("broken");
        };
        Open("A");
        Open("B");
        manager.Close("A");
        Loop.Step(0.02);
        Loop.Step(0.02);
        // Three changes in one frame make one report, and the second frame, without changes, makes
        // none. The exception of the listener ends up as a single logged error.
        Assert.Equal(1, reports);
        Assert.Contains("OnWindowChangeError:", Assert.Single(Errors));
    }

    [Fact]
    public void Opening_or_closing_something_that_is_no_window_logs_an_error_and_changes_nothing()
    {
        Assert.Null(manager.Popup("Missing"));
        Assert.Null(manager.Popup("NoWindow"));
        manager.Close(canvas);
        // Popup logs two errors for a missing template and one for a template without PopupWindow.
        // Close adds the fourth.
        Assert.Equal(
        [
            "Window Asset not exist:Missing", "WindowName has not prefab:Missing", "Window has not PopupWindow component:NoWindow",
            "Close Window Not Exist:canvas",
        ], Errors);
        Assert.False(manager.HasWindowPopup());
    }

    [Fact]
    public void A_new_scene_starts_without_windows()
    {
        Write("Scene/Next", "<Object/>");
        // Manager and canvas survive the change of scene, so the manager itself has to forget the
        // open A and the queued B.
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
