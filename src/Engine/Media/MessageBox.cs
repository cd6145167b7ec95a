using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>A message box of the system, for errors that occur before the game has a window.</summary>
public static unsafe class MessageBox
{
    /// <summary>Shows an error message until the player closes it. Does nothing without a display.</summary>
    public static void Show(string title, string message) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);
}
