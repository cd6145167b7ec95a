using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine;

/// <summary>Information about the machine and its user.</summary>
public static class Device
{
    /// <summary>The user's preferred languages as two-letter codes ("zh"), the most preferred first.</summary>
    public static IReadOnlyList<string> Languages { get; } = FindLanguages();

    /// <summary>Name of the graphics card or software renderer; "" before the first window opens.</summary>
    public static string GraphicsName { get; internal set; } = "";

    /// <summary>Graphics memory in megabytes; 0 before the first window opens, and if the driver doesn't report it.</summary>
    public static int GraphicsMemoryMegabytes { get; internal set; }

    /// <summary>Version of OpenGL as a two-digit number, such as 33 for 3.3; 0 before the first window opens.</summary>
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
