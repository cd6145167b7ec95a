using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The letters that Linux knows while somebody composes Chinese. Where the player's language isn't installed it knows none of them, and
/// the window's library falls over the first.
/// </summary>
static unsafe partial class SystemLocale
{
    /// <summary>The C library's number for what it knows of letters.</summary>
    const int CharacterCategory = 0;

    /// <summary>Before the window's library starts.</summary>
    internal static void EnsureUtf8()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            var language = Marshal.PtrToStringUTF8(SetLocale(CharacterCategory, "")) ?? "";
            if (!language.Contains("utf", StringComparison.OrdinalIgnoreCase)) SDL_setenv_unsafe("LC_ALL"u8, "C.UTF-8"u8, 1);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Other C libraries know every letter.
        }
    }

    [LibraryImport("libc.so.6", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int kind, string name);
}
