using System.Runtime.InteropServices;
using System.Text;

namespace App;

/// <summary>What only Windows wants to be asked for.</summary>
static class WindowsPlatform
{
    /// <summary>Lets the console show every language. One that opened only because somebody clicked on the game's icon goes away.</summary>
    /// <param name="isNeeded">Whether somebody wants to read it in any case.</param>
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
    /// Lets sleepers wake at their time; otherwise they do so every 16 ms only. The window's library asks for it by itself.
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
