using System.Text;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>A message box of the system, for errors that occur before the game has a window.</summary>
public static unsafe class MessageBox
{
    /// <summary>Shows an error message until the player closes it. Does nothing without a display.</summary>
    public static void Show(string title, string message) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, Wrap(message), null);

    /// <summary>Breaks long lines, because on some systems the box is as wide as its longest line, even beyond the screen.</summary>
    static string Wrap(string message)
    {
        const int MaxLineLength = 80;
        var text = new StringBuilder();
        var length = 0;
        foreach (var word in message.Split(' '))
        {
            if (length > 0) text.Append(length + word.Length < MaxLineLength ? ' ' : '\n');
            if (length + word.Length >= MaxLineLength) length = 0;
            text.Append(word);
            length = word.LastIndexOf('\n') is >= 0 and var lineEnd ? word.Length - lineEnd - 1 : length + word.Length + 1;
        }
        return text.ToString();
    }
}
