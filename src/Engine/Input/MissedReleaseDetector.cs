using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Who lets go of the mouse when his window has gone, or over one that has come up meanwhile, does so unseen. The window's library takes
/// the button for held from then on, and passes over the next press. The system knows better.
/// </summary>
sealed unsafe class MissedReleaseDetector(GameWindow window)
{
    /// <summary>Polls within which the library has told of a release that it has seen.</summary>
    const int PollsToConfirm = 10;

    /// <summary>Some systems don't tell of a button what the library doesn't know. They are believed once they have known of the press.</summary>
    bool systemKnowsPress;
    bool isReported;
    int pollsReleased;

    /// <summary>Whether the player has all his keys and his mouse for this window.</summary>
    bool HasInputFocus => SDL_GetKeyboardFocus() == window.Handle && SDL_GetMouseFocus() == window.Handle;

    public void Poll()
    {
        float x, y;
        if (!IsMainButtonHeld(SDL_GetMouseState(&x, &y)))
        {
            (systemKnowsPress, isReported, pollsReleased) = (false, false, 0);
            return;
        }
        var isHeld = IsMainButtonHeld(SDL_GetGlobalMouseState(null, null));
        if (isReported && isHeld && HasInputFocus)
        {
            isReported = false;
            Input.Push(new(InputKind.PointerDown, 0, window.ToInterfaceUnits(x, y)));
        }
        if (isReported) return;
        systemKnowsPress |= isHeld;
        pollsReleased = isHeld || !systemKnowsPress ? 0 : pollsReleased + 1;
        if (pollsReleased < PollsToConfirm) return;
        isReported = true;
        Input.Push(new(InputKind.PointerUp, 0, Input.PointerPosition));
    }

    static bool IsMainButtonHeld(SDL_MouseButtonFlags buttons) => (buttons & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0;
}
