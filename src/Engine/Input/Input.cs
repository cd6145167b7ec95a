using System.Numerics;

namespace Engine;

public enum TouchPhase { Began, Moved, Still, Ended }

/// <summary>A finger on the screen, or the mouse while its main button is held.</summary>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Delta, TouchPhase Phase);

/// <summary>
/// State of keyboard, mouse and fingers in the current frame. A release that arrives in the same frame as its press is reported one
/// frame later, so that even the quickest tap is seen as a press and a release.
/// </summary>
public static class Input
{
    static readonly Queue<InputEvent> eventQueue = new();
    static readonly List<InputEvent> frameEvents = [];
    static readonly HashSet<(bool, int, int)> pressedSources = [];
    static readonly HashSet<int> postponedDevices = [];
    static readonly HashSet<Key> heldKeys = [], pressedKeys = [], releasedKeys = [];
    static readonly Dictionary<int, Touch> touches = [];
    static readonly HashSet<int> heldButtons = [];

    /// <summary>Position of the mouse or the last finger, in interface units from the lower left.</summary>
    public static Vector2 PointerPosition { get; private set; }

    /// <summary>The events of this frame, in order.</summary>
    public static IReadOnlyList<InputEvent> Events => frameEvents;

    /// <summary>Uses the concrete type, because enumerating an interface would allocate memory.</summary>
    public static Dictionary<int, Touch>.ValueCollection Touches => touches.Values;

    /// <summary>Whether the last press came from a finger, not from the mouse or the keyboard.</summary>
    public static bool LastInputWasTouch { get; private set; }

    /// <summary>Returns the label of a key on the player's keyboard. Set by the window.</summary>
    public static Func<Key, string> GetKeyLabel { get; set; } = static key => key.ToString();

    /// <summary>
    /// Whether the window lost the focus in this frame. It then reports all keys as released, even if the player still holds them.
    /// </summary>
    public static bool LostFocus { get; private set; }

    public static bool IsHeld(Key key) => heldKeys.Contains(key);
    public static bool WasPressed(Key key) => pressedKeys.Contains(key);
    public static bool WasReleased(Key key) => releasedKeys.Contains(key);

    /// <param name="button">0 for the main button, 1 for the right one, 2 for the middle one.</param>
    public static bool IsButtonHeld(int button) => heldButtons.Contains(button);

    public static bool Shift => IsHeld(Key.LeftShift) || IsHeld(Key.RightShift);

    /// <summary>The modifier for shortcuts: Ctrl, or Command on a Mac.</summary>
    public static bool Command =>
        IsHeld(Key.LeftControl) || IsHeld(Key.RightControl) || IsHeld(Key.LeftCommand) || IsHeld(Key.RightCommand);

    /// <summary>Queues an event, which is processed when the next frame begins.</summary>
    public static void Push(in InputEvent input) => eventQueue.Enqueue(input);

    internal static void BeginFrame()
    {
        frameEvents.Clear();
        pressedKeys.Clear();
        releasedKeys.Clear();
        LostFocus = false;
        foreach (var (finger, touch) in touches)
            if (touch.Phase == TouchPhase.Ended) touches.Remove(finger);
            else touches[finger] = touch with { Delta = default, Phase = TouchPhase.Still };

        pressedSources.Clear();
        postponedDevices.Clear();
        for (var count = eventQueue.Count; count > 0; count--)
        {
            var input = eventQueue.Dequeue();
            if (input.IsPress && !heldKeys.Contains(input.Key)) pressedSources.Add(input.Source);
            // Postpone later events of the same device as well. Otherwise a mouse that moves on immediately would drag what it clicked.
            if (postponedDevices.Contains(input.Device) || input.IsRelease && pressedSources.Contains(input.Source))
            {
                postponedDevices.Add(input.Device);
                eventQueue.Enqueue(input);
            }
            else Process(input);
        }
    }

    static void Process(in InputEvent input)
    {
        frameEvents.Add(input);
        switch (input.Kind)
        {
            case InputKind.KeyDown:
                // Keys that are held repeat this event.
                if (!heldKeys.Add(input.Key)) break;
                pressedKeys.Add(input.Key);
                LastInputWasTouch = false;
                break;
            case InputKind.KeyUp:
                if (heldKeys.Remove(input.Key)) releasedKeys.Add(input.Key);
                break;
            case InputKind.FocusLost: LostFocus = true; break;
            case InputKind.PointerDown:
                LastInputWasTouch = input.Pointer > 0;
                PointerPosition = input.Position;
                if (input.Pointer == 0) heldButtons.Add(input.Button);
                if (input.Button == 0) touches[input.Pointer] = new(input.Pointer, input.Position, default, TouchPhase.Began);
                break;
            case InputKind.PointerMove:
                PointerPosition = input.Position;
                // Ignore movements after the release, which can come in the same frame.
                if (touches.TryGetValue(input.Pointer, out var old) && old.Phase != TouchPhase.Ended)
                    touches[input.Pointer] = old with
                    {
                        Position = input.Position, Delta = old.Delta + input.Position - old.Position,
                        Phase = old.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
                    };
                break;
            case InputKind.PointerUp:
                PointerPosition = input.Position;
                if (input.Pointer == 0) heldButtons.Remove(input.Button);
                if (input.Button == 0 && touches.TryGetValue(input.Pointer, out var last))
                    touches[input.Pointer] = last with { Position = input.Position, Phase = TouchPhase.Ended };
                break;
        }
    }

    internal static void Reset()
    {
        eventQueue.Clear();
        BeginFrame();
        heldKeys.Clear();
        heldButtons.Clear();
        touches.Clear();
        PointerPosition = default;
        LastInputWasTouch = false;
    }
}
