using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The threads that draw where no graphics card does. As many as there are cores would take turns with the game, and all would wait
/// for the one that does.
/// </summary>
static partial class DriverThreads
{
    /// <summary>With fewer cores the drawing needs them all.</summary>
    const int MinCoresToReserve = 8;

    /// <summary>Leaves a core to the game, before the driver starts; whoever has set the number himself keeps it.</summary>
    public static void ReserveGameCore()
    {
        if (!OperatingSystem.IsLinux() || Environment.ProcessorCount < MinCoresToReserve) return;
        // The driver reads the variables of the system, of which .NET has a copy.
        try { SetVariable("LP_NUM_THREADS", (Environment.ProcessorCount - 1).ToString(CultureInfo.InvariantCulture), overwrite: 0); }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [LibraryImport("libc.so.6", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
