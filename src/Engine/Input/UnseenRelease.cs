using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Who lets go of the mouse when his window has gone, or over one that has come up meanwhile, does so unseen. The window's library takes
/// the button for held from then on, and passes over the next press. The system knows better.
/// </summary>
sealed unsafe class UnseenRelease(GameWindow window)
{
    /// <summary>Polls within which the library has told of a release that it has seen.</summary>
    const int Patience = 10;

    /// <summary>Some systems don't tell of a button what the library doesn't know. They are believed once they have known of the press.</summary>
    bool knowsPress;
    bool isFound;
    int pollsUp;

    /// <summary>Whether the player has all his keys and his mouse for this window.</summary>
    bool IsUsed => SDL_GetKeyboardFocus() == window.Handle && SDL_GetMouseFocus() == window.Handle;

    public void Poll()
    {
        float x, y;
        if (!IsMain(SDL_GetMouseState(&x, &y)))
        {
            (knowsPress, isFound, pollsUp) = (false, false, 0);
            return;
        }
        var isHeld = IsMain(SDL_GetGlobalMouseState(null, null));
        if (isFound && isHeld && IsUsed)
        {
            isFound = false;
            Input.Push(new(InputKind.PointerDown, 0, window.PointOf(x, y)));
        }
        if (isFound) return;
        knowsPress |= isHeld;
        pollsUp = isHeld || !knowsPress ? 0 : pollsUp + 1;
        if (pollsUp < Patience) return;
        isFound = true;
        Input.Push(new(InputKind.PointerUp, 0, Input.Pointer));
    }

    static bool IsMain(SDL_MouseButtonFlags buttons) => (buttons & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0;
}
