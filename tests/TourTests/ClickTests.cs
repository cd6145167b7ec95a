using System.Runtime.InteropServices;

namespace TourTests;

/// <summary>Clicks in the game's window on X11 while this test acts as a window manager that holds back each click for a moment.</summary>
public sealed class ClickTests
{
    const string X11 = "libX11.so.6", XTest = "libXtst.so.6";
    const int MainButton = 1, AnyModifier = 1 << 15, ButtonPressMask = 1 << 2, Synchronous = 0, Asynchronous = 1, ReplayPointer = 2;

    [Fact(Explicit = true)]
    public void A_short_click_that_the_window_manager_holds_back_counts_once()
    {
        var canClick = Programs.IsInstalled("Xvfb") && NativeLibrary.TryLoad(X11, out _) && NativeLibrary.TryLoad(XTest, out _);
        Assert.SkipUnless(canClick, "This test needs Xvfb and the libraries X11 and Xtst.");
        // With -terminate, the X server stops as soon as no program is connected, so this also tests that the game stays connected.
        using var screen = Programs.Start("Xvfb", ["-terminate", "-displayfd", "1", "-nolisten", "tcp", "-screen", "0", "1280x800x24"]);
        var name = ":" + screen.StandardOutput.ReadLine();
        using var game = Programs.Start(Programs.Game, ["show", "LoginPanel"], new() { ["DISPLAY"] = name, ["SDL_EVENT_LOGGING"] = "1" });
        var counts = new Dictionary<string, int> { ["WINDOW_SHOWN"] = 0, ["BUTTON_DOWN"] = 0, ["BUTTON_UP"] = 0 };
        game.ErrorDataReceived += (_, line) =>
        {
            foreach (var input in counts.Keys)
                if (line.Data?.Contains($"{input} (") == true) counts[input]++;
        };
        game.BeginErrorReadLine();
        try
        {
            Assert.True(SpinWait.SpinUntil(() => counts["WINDOW_SHOWN"] > 0, TimeSpan.FromMinutes(1)));
            Click(XOpenDisplay(name), times: 3);
            SpinWait.SpinUntil(() => counts["BUTTON_UP"] >= 3, TimeSpan.FromMinutes(1));
            // A click that counts twice would follow soon.
            SpinWait.SpinUntil(() => counts["BUTTON_UP"] > 3, TimeSpan.FromSeconds(3));
            Assert.Equal((3, 3), (counts["BUTTON_DOWN"], counts["BUTTON_UP"]));
        }
        finally
        {
            game.Kill();
            screen.Kill();
        }
    }

    static void Click(nint display, int times)
    {
        var root = XDefaultRootWindow(display);
        XTestFakeMotionEvent(display, -1, 640, 400, 0);
        XQueryPointer(display, root, out _, out var window, out _, out _, out _, out _, out _);
        XSetInputFocus(display, window, 1, 0);
        XGrabButton(display, MainButton, AnyModifier, root, 0, ButtonPressMask, Synchronous, Asynchronous, 0, 0);
        Wait(1000);
        for (var i = 0; i < times; i++)
        {
            XTestFakeButtonEvent(display, MainButton, 1, 0);
            XTestFakeButtonEvent(display, MainButton, 0, 0);
            Wait(300);
            XAllowEvents(display, ReplayPointer, 0);
            Wait(300);
        }

        void Wait(int milliseconds)
        {
            XSync(display, 0);
            Thread.Sleep(milliseconds);
        }
    }

    [DllImport(X11)] static extern nint XOpenDisplay(string name);
    [DllImport(X11)] static extern nuint XDefaultRootWindow(nint display);
    [DllImport(X11)] static extern int XSync(nint display, int discard);
    [DllImport(X11)] static extern int XSetInputFocus(nint display, nuint window, int revertTo, nuint time);
    [DllImport(X11)] static extern int XAllowEvents(nint display, int mode, nuint time);

    [DllImport(X11)]
    static extern int XQueryPointer(
        nint display, nuint window, out nuint root, out nuint child, out int rootX, out int rootY, out int x, out int y, out uint buttons);

    [DllImport(X11)]
    static extern int XGrabButton(
        nint display, uint button, uint modifiers, nuint window, int ownerEvents, uint events, int pointerMode, int keyboardMode,
        nuint confineTo, nuint cursor);

    [DllImport(XTest)] static extern int XTestFakeMotionEvent(nint display, int screen, int x, int y, nuint delay);
    [DllImport(XTest)] static extern int XTestFakeButtonEvent(nint display, uint button, int isPress, nuint delay);
}
