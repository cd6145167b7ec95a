using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL_EventType;
using static SDL.SDL3;

namespace Engine;

/// <summary>Passes the system's input events to <see cref="Input"/>, and handles resizing and closing of the window.</summary>
public sealed unsafe class WindowInput : IDisposable
{
    /// <summary>The end of the first Latin blocks of Unicode, which cover languages from Portuguese to Turkish.</summary>
    const char LastLatin = '\u024f';

    static readonly Key[] keysByScancode = MakeKeys();

    readonly GameWindow window;
    readonly MissedReleaseDetector missedRelease;
    readonly RepeatedClickFilter repeatedClicks = new();

    /// <summary>Null if the window is hidden, because scripts can click as soon as a scene is loaded.</summary>
    readonly EarlyClickFilter? earlyClicks;
    readonly Dictionary<ulong, int> fingerNumbers = [];
    readonly GCHandle selfHandle;
    Rect? inputArea;
    bool isPumpingEvents;
    int pollsUntilInputEnds;

    public WindowInput(GameWindow window)
    {
        this.window = window;
        missedRelease = new(window);
        if (window.IsOnScreen) earlyClicks = new();
        // Report touches only as fingers, not also as a mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        // Don't quit automatically when the window is closed, because the game may ask for confirmation first.
        SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0"u8);
        // Treat the click that brings the window to the front as input, too.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        TextInput.ReadClipboard = () => SDL_GetClipboardText() ?? "";
        TextInput.WriteClipboard = text => SDL_SetClipboardText(text);
        Input.GetKeyLabel = GetKeyLabel;
        Loop.Polling += Poll;
        selfHandle = GCHandle.Alloc(this);
        SDL_AddEventWatch(&Watch, GCHandle.ToIntPtr(selfHandle));
    }

    /// <summary>
    /// Raised repeatedly while the system blocks the event loop: on Windows and macOS, as long as the player drags an edge or the title
    /// bar of the window. The host can run a frame in its handler.
    /// </summary>
    public event Action? EventLoopBlocked;

    public void Dispose()
    {
        Loop.Polling -= Poll;
        SDL_RemoveEventWatch(&Watch, GCHandle.ToIntPtr(selfHandle));
        selfHandle.Free();
        repeatedClicks.Dispose();
        earlyClicks?.Dispose();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Watch(nint handle, SDL_Event* e)
    {
        // data1 is set only while the window is being resized or moved. Other events arrive here as well, some of them on other threads.
        if (e->Type != SDL_EVENT_WINDOW_EXPOSED || e->window.data1 == 0) return true;
        if (GCHandle.FromIntPtr(handle).Target is WindowInput { isPumpingEvents: true } input) input.EventLoopBlocked?.Invoke();
        return true;
    }

    void Poll()
    {
        // If this frame is run by EventLoopBlocked, SDL_PumpEvents is already running.
        if (!isPumpingEvents)
        {
            isPumpingEvents = true;
            SDL_PumpEvents();
            isPumpingEvents = false;
        }
        SDL_Event e;
        while (SDL_PeepEvents(&e, 1, SDL_EventAction.SDL_GETEVENT, (uint)SDL_EVENT_FIRST, (uint)SDL_EVENT_LAST) > 0)
            HandleEvent(e);
        earlyClicks?.Poll();
        missedRelease.Poll();
        UpdateTextInput();
    }

    void HandleEvent(in SDL_Event e)
    {
        // A finger that is ignored here gets no number, so its movements and its release are ignored as well.
        if (e.Type is SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EVENT_FINGER_DOWN && earlyClicks is { IsTooEarly: true }) return;
        switch (e.Type)
        {
            case SDL_EVENT_QUIT: Loop.Quit(); break;
            case SDL_EVENT_WINDOW_CLOSE_REQUESTED: Loop.Close(); break;
            case SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                window.UpdateSize();
                UpdateMousePosition();
                break;
            case SDL_EVENT_WINDOW_FOCUS_LOST: Input.Push(new(InputKind.FocusLost)); break;
            case SDL_EVENT_WINDOW_MOUSE_LEAVE: Input.Push(new(InputKind.PointerLeave)); break;
            case SDL_EVENT_MOUSE_MOTION: Input.Push(new(InputKind.PointerMove, 0, window.ToInterfaceUnits(e.motion.x, e.motion.y))); break;
            case SDL_EVENT_MOUSE_BUTTON_DOWN: PushButton(InputKind.PointerDown, e.button); break;
            case SDL_EVENT_MOUSE_BUTTON_UP: PushButton(InputKind.PointerUp, e.button); break;
            case SDL_EVENT_MOUSE_WHEEL: Input.Push(new(InputKind.Wheel, 0, new Vector2(e.wheel.x, e.wheel.y))); break;
            case SDL_EVENT_FINGER_DOWN:
                fingerNumbers[(ulong)e.tfinger.fingerID] = Enumerable.Range(1, 99).First(n => !fingerNumbers.ContainsValue(n));
                PushFinger(InputKind.PointerDown, e.tfinger);
                break;
            case SDL_EVENT_FINGER_MOTION: PushFinger(InputKind.PointerMove, e.tfinger); break;
            case SDL_EVENT_FINGER_UP:
            case SDL_EVENT_FINGER_CANCELED:
                PushFinger(InputKind.PointerUp, e.tfinger);
                fingerNumbers.Remove((ulong)e.tfinger.fingerID);
                break;
            case SDL_EVENT_KEY_DOWN: Input.Push(new(InputKind.KeyDown, Key: GetKey(e.key.scancode))); break;
            case SDL_EVENT_KEY_UP: Input.Push(new(InputKind.KeyUp, Key: GetKey(e.key.scancode))); break;
            case SDL_EVENT_TEXT_INPUT: Input.Push(new(InputKind.Text, Text: e.text.GetText() ?? "")); break;
            case SDL_EVENT_TEXT_EDITING: Input.Push(new(InputKind.Composition, Text: e.edit.GetText() ?? "")); break;
        }
    }

    /// <summary>
    /// Reports where the mouse is after the window has changed. SDL only does so once the mouse moves. Until then, a button that a
    /// player without a mouse never chose would look chosen.
    /// </summary>
    void UpdateMousePosition()
    {
        int left, top;
        float x, y;
        if (SDL_GetMouseFocus() != window.Handle || !SDL_GetWindowPosition(window.Handle, &left, &top)) return;
        SDL_GetGlobalMouseState(&x, &y);
        Input.Push(new(InputKind.PointerMove, 0, window.ToInterfaceUnits(x - left, y - top)));
    }

    void PushButton(InputKind kind, in SDL_MouseButtonEvent button)
    {
        var number = button.Button switch
        {
            SDLButton.SDL_BUTTON_LEFT => 0,
            SDLButton.SDL_BUTTON_RIGHT => 1,
            var other => (int)other,
        };
        Input.Push(new(kind, 0, window.ToInterfaceUnits(button.x, button.y), number));
    }

    void PushFinger(InputKind kind, in SDL_TouchFingerEvent finger)
    {
        if (fingerNumbers.TryGetValue((ulong)finger.fingerID, out var number))
            Input.Push(new(kind, number, Screen.FromPixels(finger.x * Screen.PixelWidth, finger.y * Screen.PixelHeight)));
    }

    /// <summary>Enables the input method only while text is edited, and opens its list of characters beside the text.</summary>
    void UpdateTextInput()
    {
        if (pollsUntilInputEnds > 0)
        {
            pollsUntilInputEnds--;
            if (pollsUntilInputEnds == 0) SDL_StopTextInput(window.Handle);
        }
        if (inputArea == TextInput.InputArea) return;
        inputArea = TextInput.InputArea;
        pollsUntilInputEnds = 0;
        if (inputArea is { } rect)
        {
            var corner = Screen.ToPixels(new(rect.X, rect.Top)) / window.PixelDensity;
            var size = rect.Size * Screen.Scale / window.PixelDensity;
            var area = new SDL_Rect { x = (int)corner.X, y = (int)corner.Y, w = (int)size.X, h = (int)size.Y };
            SDL_SetTextInputArea(window.Handle, &area, 0);
            SDL_StartTextInput(window.Handle);
            return;
        }
        SDL_StopTextInput(window.Handle);
        if (SDL_GetCurrentVideoDriver() != "x11") return;
        // On X11 a stopped input method still returns the last keys. Unless they are
        // received, the next character typed gets lost, so continue for a few polls.
        SDL_StartTextInput(window.Handle);
        pollsUntilInputEnds = 10;
    }

    /// <summary>
    /// Returns the label of a key. For keyboards with other scripts, returns the English letter, which is printed on the keys as well,
    /// because our fonts contain few other characters.
    /// </summary>
    static string GetKeyLabel(Key key) => HasLatinLayout() ? GetKeyName(key) : key.ToString();

    static bool HasLatinLayout()
    {
        for (var key = Key.A; key <= Key.Z; key++)
            if (GetKeyName(key)[0] > LastLatin) return false;
        return true;
    }

    static string GetKeyName(Key key)
    {
        var name = SDL_GetKeyName(SDL_GetKeyFromScancode(GetScancode(key), SDL_Keymod.SDL_KMOD_NONE, false));
        return string.IsNullOrEmpty(name) ? key.ToString() : name.ToUpperInvariant();
    }

    internal static Key GetKey(SDL_Scancode code) => (uint)code < keysByScancode.Length ? keysByScancode[(int)code] : Key.None;
    internal static SDL_Scancode GetScancode(Key key) => (SDL_Scancode)Array.IndexOf(keysByScancode, key);

    static Key[] MakeKeys()
    {
        var map = new Key[(int)SDL_Scancode.SDL_SCANCODE_COUNT];
        foreach (var key in Enum.GetValues<Key>())
        {
            var name = key switch
            {
                Key.None => "UNKNOWN",
                Key.Enter => "RETURN",
                Key.LeftShift => "LSHIFT", Key.RightShift => "RSHIFT",
                Key.LeftControl => "LCTRL", Key.RightControl => "RCTRL",
                Key.LeftAlt => "LALT", Key.RightAlt => "RALT",
                Key.LeftCommand => "LGUI", Key.RightCommand => "RGUI",
                Key.Quote => "APOSTROPHE", Key.Backquote => "GRAVE",
                >= Key.Digit0 and <= Key.Digit9 => key.ToString()[5..],
                _ => key.ToString().ToUpperInvariant(),
            };
            map[(int)Enum.Parse<SDL_Scancode>("SDL_SCANCODE_" + name)] = key;
        }
        map[(int)SDL_Scancode.SDL_SCANCODE_KP_ENTER] = Key.Enter;
        return map;
    }
}
