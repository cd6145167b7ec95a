using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The memory that OpenGL takes where no graphics card has its own. Once a large picture has gone, the C library of Linux would keep
/// the room of such a one for ever, and mix large pictures with small things, so that hardly any of it is given back.
/// </summary>
public static partial class DriverMemory
{
    const int TrimThresholdOption = -1, MapThresholdOption = -3, LargeBlockBytes = 1 << 20;

    /// <summary>
    /// Each frame takes and gives back some megabytes, more where a crowd fights in a fire. To get them anew from the system takes longer
    /// than to draw it.
    /// </summary>
    const int FrameMemoryBytes = 24 << 20;

    internal static void ConfigureAllocator() => CallLibc(() => SetOption(MapThresholdOption, LargeBlockBytes), () => SetOption(TrimThresholdOption, FrameMemoryBytes));

    /// <summary>
    /// Gives back what is free between small things, above all what compiling programs took; mostly in a millisecond or two.
    /// </summary>
    public static void ReleaseFreeMemory() => CallLibc(() => Trim(0));

    static void CallLibc(params ReadOnlySpan<Func<int>> calls)
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            foreach (var call in calls) call();
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Other C libraries do better by themselves.
        }
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc.so.6", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint rest);
}
