using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine;

/// <summary>What the system tells of the machine and its user.</summary>
public static class Device
{
    /// <summary>The languages that the user reads, the best first, as two letters each ("zh").</summary>
    public static IReadOnlyList<string> Languages { get; } = FindLanguages();

    /// <summary>The graphics card, or what stands in for it; "" before the first window.</summary>
    public static string GraphicsName { get; internal set; } = "";

    /// <summary>How much memory that has, in megabytes; 0 before the first window, and where the driver doesn't tell.</summary>
    public static int GraphicsMemoryMegabytes { get; internal set; }

    /// <summary>What its shaders can do, by the version of OpenGL: 33 for 3.3; 0 before the first window.</summary>
    public static int OpenGlVersion { get; internal set; }

    static unsafe string[] FindLanguages()
    {
        using var locales = SDL_GetPreferredLocales();
        if (locales == null) return [];
        var languages = new string[locales.Count];
        for (var i = 0; i < languages.Length; i++) languages[i] = Marshal.PtrToStringUTF8((nint)locales[i].language) ?? "";
        return languages;
    }
}
