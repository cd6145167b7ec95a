using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Discards mouse clicks that X11 reports twice. Many window managers hold back each click until they have focused its window. SDL then
/// receives the click first from the mouse and again from the window manager. If the button has already been released by then, SDL reports
/// a second click. Both have the same X11 time.
/// </summary>
sealed unsafe class RepeatedClickFilter : IDisposable
{
    /// <summary>How long a window manager can hold back a click, in milliseconds.</summary>
    const uint MaxDelayMs = 60_000;

    const int ButtonPress = 4, ButtonRelease = 5, GenericEvent = 35;

    readonly Dictionary<(int Button, bool IsPress), uint> lastTimes = [];
    readonly GCHandle selfHandle;

    /// <summary>X11 time of the event that SDL is handling, in milliseconds; 0 if unknown.</summary>
    uint currentTime;

    public RepeatedClickFilter()
    {
        selfHandle = GCHandle.Alloc(this);
        if (SDL_GetCurrentVideoDriver() != "x11") return;
        SDL_SetX11EventHook(&ReadTime, GCHandle.ToIntPtr(selfHandle));
        SDL_SetEventFilter(&Filter, GCHandle.ToIntPtr(selfHandle));
    }

    public void Dispose()
    {
        SDL_SetX11EventHook(null, 0);
        SDL_SetEventFilter(null, 0);
        selfHandle.Free();
    }

    /// <summary>Whether an event with this X11 time has already been reported.</summary>
    internal bool IsRepeated(int button, bool isPress, uint time)
    {
        // Events that a program has made up may have no time.
        if (time == 0) return false;
        // The time starts again at 0 after 49 days, so compare the difference.
        if (lastTimes.TryGetValue((button, isPress), out var last) && unchecked(last - time) < MaxDelayMs) return true;
        lastTimes[(button, isPress)] = time;
        return false;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool ReadTime(nint handle, nint e)
    {
        if (GCHandle.FromIntPtr(handle).Target is RepeatedClickFilter filter) filter.currentTime = GetTime(e);
        return true;
    }

    static uint GetTime(nint e) => *(int*)e switch
    {
        ButtonPress or ButtonRelease => (uint)((XButtonEvent*)e)->Time,
        GenericEvent when (XInputEvent*)((XGenericEvent*)e)->Data is var data && data != null
            && data->EventType is ButtonPress or ButtonRelease => (uint)data->Time,
        _ => 0,
    };

    /// <summary>Called by SDL for each new event, on any thread. Returns false to discard the event.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Filter(nint handle, SDL_Event* e)
    {
        if (e->Type is not (SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP)) return true;
        return GCHandle.FromIntPtr(handle).Target is not RepeatedClickFilter filter
            || !filter.IsRepeated((int)e->button.Button, e->Type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, filter.currentTime);
    }

    // The beginnings of the events of Xlib and its extension XInput.

    readonly record struct XButtonEvent(
        int Type, nuint Serial, int SendEvent, nint Display, nuint Window, nuint Root, nuint Subwindow, nuint Time);

    readonly record struct XGenericEvent(
        int Type, nuint Serial, int SendEvent, nint Display, int Extension, int EventType, uint Cookie, nint Data);

    readonly record struct XInputEvent(int Type, nuint Serial, int SendEvent, nint Display, int Extension, int EventType, nuint Time);
}
