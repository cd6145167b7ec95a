using static SDL.SDL3;

namespace Engine;

/// <summary>What the system tells of the machine and its user.</summary>
public static class Device
{
    /// <summary>The languages that the user reads, the best first, as two letters each ("zh").</summary>
    public static IReadOnlyList<string> Languages { get; } = FindLanguages();

    /// <summary>The graphics card, or what stands in for it; "" before the first window.</summary>
    public static string GraphicsName { get; internal set; } = "";

    static unsafe string[] FindLanguages()
    {
        using var locales = SDL_GetPreferredLocales();
        if (locales == null) return [];
        var languages = new string[locales.Count];
        for (var i = 0; i < languages.Length; i++) languages[i] = System.Runtime.InteropServices.Marshal.PtrToStringUTF8((nint)locales[i].language) ?? "";
        return languages;
    }
}
