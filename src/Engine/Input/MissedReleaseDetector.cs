using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Detects releases of the main mouse button that SDL misses: when the window disappears while the button is held, or when the button
/// is released over another window that has opened meanwhile. SDL then considers the button held and ignores the next press, so this
/// class asks the system for the real state.
/// </summary>
sealed unsafe class MissedReleaseDetector(GameWindow window)
{
    /// <summary>After this many polls, SDL would have reported a release that it noticed.</summary>
    const int PollsToConfirm = 10;

    /// <summary>
    /// Whether the system itself has reported the button as held. Some systems never do, which must not be mistaken for a release.
    /// </summary>
    bool systemKnowsPress;
    bool hasReportedRelease;
    int pollsReleased;

    /// <summary>Whether this window has both the keyboard and the mouse focus.</summary>
    bool HasInputFocus => SDL_GetKeyboardFocus() == window.Handle && SDL_GetMouseFocus() == window.Handle;

    public void Poll()
    {
        float x, y;
        if (!IsMainButtonHeld(SDL_GetMouseState(&x, &y)))
        {
            (systemKnowsPress, hasReportedRelease, pollsReleased) = (false, false, 0);
            return;
        }
        var isHeld = IsMainButtonHeld(SDL_GetGlobalMouseState(null, null));
        if (hasReportedRelease && isHeld && HasInputFocus)
        {
            hasReportedRelease = false;
            Input.Push(new(InputKind.PointerDown, 0, window.ToInterfaceUnits(x, y)));
        }
        if (hasReportedRelease) return;
        systemKnowsPress |= isHeld;
        pollsReleased = isHeld || !systemKnowsPress ? 0 : pollsReleased + 1;
        if (pollsReleased < PollsToConfirm) return;
        hasReportedRelease = true;
        Input.Push(new(InputKind.PointerUp, 0, Input.PointerPosition));
    }

    static bool IsMainButtonHeld(SDL_MouseButtonFlags buttons) => (buttons & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0;
}
