using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>A box of the system's own, for what must be said before the game has a window.</summary>
public static unsafe class MessageBox
{
    /// <summary>Shows a message until the player has read it. Without a screen nothing happens.</summary>
    public static void Show(string title, string message) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);
}
