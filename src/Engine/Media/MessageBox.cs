using System.Text.RegularExpressions;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>A message box of the system, for errors that occur before the game has a window.</summary>
public static unsafe class MessageBox
{
    /// <summary>Shows an error message until the player closes it. Does nothing without a display.</summary>
    public static void Show(string title, string message) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, Wrap(message), null);

    /// <summary>
    /// Breaks lines of more than 80 characters, because on some systems the box is as wide as its longest line, even beyond the screen.
    /// </summary>
    internal static string Wrap(string message) => Regex.Replace(message, "(?=.{81})(.{1,80}) ", "$1\n");
}
