using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Configures how the C library allocates memory for software rendering. By default, after a large texture was freed, the C library of
/// Linux keeps memory of that size for good and places later textures among small blocks, so that hardly any memory returns to the system.
/// </summary>
public static partial class DriverMemory
{
    const int TrimThresholdOption = -1, MapThresholdOption = -3, LargeBlockBytes = 1 << 20;

    /// <summary>
    /// How much free memory the C library keeps, in bytes. Each frame allocates and frees several megabytes, more in a crowded
    /// scene. Requesting them from the system every time would take longer than drawing the frame.
    /// </summary>
    const int FrameMemoryBytes = 24 << 20;

    internal static void ConfigureAllocator() =>
        CallLibc(() => SetOption(MapThresholdOption, LargeBlockBytes), () => SetOption(TrimThresholdOption, FrameMemoryBytes));

    /// <summary>
    /// Returns the free memory between small blocks to the system, most of it left over from
    /// compiling shaders. Usually takes a millisecond or two.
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
            // Other C libraries don't need this.
        }
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc.so.6", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint rest);
}
