using static SDL.SDL3;

namespace Engine;

/// <summary>Opens web pages in the player's browser.</summary>
public static class WebPage
{
    /// <summary>Returns null unless the address is http or https, because addresses also come from other players and servers.</summary>
    public static Uri? ParseUrl(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" ? uri : null;

    public static bool Open(string? address)
    {
        if (ParseUrl(address) is { } page) return SDL_OpenURL(page.AbsoluteUri);
        Loop.Log.Error($"\"{address}\" is not a web address.");
        return false;
    }
}
