using static SDL.SDL3;

namespace Engine;

/// <summary>Opens pages in the player's own browser.</summary>
public static class WebPage
{
    /// <summary>
    /// Opens a whole http or https address; anything else is refused, since addresses also come from other players and servers.
    /// </summary>
    public static bool Open(string? address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            Loop.Log.Error($"\"{address}\" is no page that can be opened.");
            return false;
        }
        return SDL_OpenURL(uri.AbsoluteUri);
    }
}
