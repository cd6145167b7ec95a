using System.Runtime.InteropServices;
using System.Text;

namespace App;

/// <summary>Setup that only Windows needs.</summary>
static class WindowsPlatform
{
    /// <summary>
    /// Lets the console show all languages. Closes a console that opened only because the game was started from its icon.
    /// </summary>
    /// <param name="isNeeded">Whether to keep the console in any case, because somebody wants to read it.</param>
    public static void PrepareConsole(bool isNeeded)
    {
        if (!OperatingSystem.IsWindows()) return;
        Console.OutputEncoding = Encoding.UTF8;
        if (isNeeded || GetConsoleProcessList(new uint[2], 2) != 1) return;
        Console.SetOut(TextWriter.Null);
        Console.SetError(TextWriter.Null);
        FreeConsole();
    }

    /// <summary>
    /// Lets sleeping threads wake up on time. Otherwise they wake up only every 16 ms. The window library does this automatically, so only
    /// a server without a window has to call it.
    /// </summary>
    public static void RaiseTimerResolution()
    {
        if (OperatingSystem.IsWindows()) timeBeginPeriod(1);
    }

    [DllImport("kernel32")]
    static extern uint GetConsoleProcessList(uint[] processes, uint count);

    [DllImport("kernel32")]
    static extern bool FreeConsole();

    [DllImport("winmm")]
    static extern uint timeBeginPeriod(uint milliseconds);
}
