using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Makes the C library on Linux use UTF-8. Otherwise, if the player's locale isn't installed, the library would know no Chinese characters,
/// and SDL would crash on the first one that is composed with an input method.
/// </summary>
static unsafe partial class SystemLocale
{
    /// <summary>LC_CTYPE, the C library's locale category for characters.</summary>
    const int CharacterCategory = 0;

    /// <summary>Must be called before SDL starts.</summary>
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
            // Other C libraries always support UTF-8.
        }
    }

    [LibraryImport("libc.so.6", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int kind, string name);
}
