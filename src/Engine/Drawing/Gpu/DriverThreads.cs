using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Limits the threads of a software renderer. With as many threads as cores, one thread
/// would share its core with the game, and all others would wait for it.
/// </summary>
static partial class DriverThreads
{
    /// <summary>The minimum number of cores for reserving one. With fewer, rendering needs them all.</summary>
    const int MinCoresToReserve = 8;

    /// <summary>
    /// Reserves a core for the game. Must be called before the driver starts. Keeps a number of threads that the user has set.
    /// </summary>
    public static void ReserveGameCore()
    {
        if (!OperatingSystem.IsLinux() || Environment.ProcessorCount < MinCoresToReserve) return;
        // The driver reads the native environment variables; .NET would only change its own copy.
        try { SetVariable("LP_NUM_THREADS", (Environment.ProcessorCount - 1).ToString(CultureInfo.InvariantCulture), overwrite: 0); }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [LibraryImport("libc.so.6", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
