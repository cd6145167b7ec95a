using System.Numerics;

namespace Engine;

public enum TouchPhase { Began, Moved, Still, Ended }

/// <summary>A finger on the screen, or the mouse while its main button is held.</summary>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Delta, TouchPhase Phase);

/// <summary>
/// What keys, mouse and fingers do. Nothing is lost between frames: a release in the frame of its press is reported one frame
/// later, so that the quickest tap is a press and a release.
/// </summary>
public static class Input
{
    static readonly Queue<InputEvent> queue = new();
    static readonly List<InputEvent> frameEvents = [];
    static readonly HashSet<(bool, int, int)> pressedSources = [];
    static readonly HashSet<int> postponed = [];
    static readonly HashSet<Key> held = [], pressed = [], released = [];
    static readonly Dictionary<int, Touch> touches = [];
    static readonly HashSet<int> buttons = [], pressedButtons = [];

    /// <summary>Where the mouse is, or the last finger was, in interface units from the lower left.</summary>
    public static Vector2 PointerPosition { get; private set; }

    /// <summary>The events of this frame, in their order.</summary>
    public static IReadOnlyList<InputEvent> Events => frameEvents;

    /// <summary>Going through them makes no garbage, as it would behind an interface.</summary>
    public static Dictionary<int, Touch>.ValueCollection Touches => touches.Values;

    /// <summary>Whether the last thing used was a finger, not the mouse or the keyboard.</summary>
    public static bool LastInputWasTouch { get; private set; }

    /// <summary>What stands on a key of the player's keyboard; the window sets it.</summary>
    public static Func<Key, string> GetKeyLabel { get; set; } = static key => key.ToString();

    /// <summary>Whether the player has gone to another window. All keys go up with that, though he hasn't let go of them.</summary>
    public static bool LostFocus { get; private set; }

    public static bool IsHeld(Key key) => held.Contains(key);
    public static bool WasPressed(Key key) => pressed.Contains(key);
    public static bool WasReleased(Key key) => released.Contains(key);

    /// <param name="button">0 is the main one, 1 the right one, 2 the middle one.</param>
    public static bool IsButtonHeld(int button) => buttons.Contains(button);
    public static bool WasButtonPressed(int button) => pressedButtons.Contains(button);

    public static bool Shift => IsHeld(Key.LeftShift) || IsHeld(Key.RightShift);

    /// <summary>The key for commands: control, or command on a Mac.</summary>
    public static bool Command =>
        IsHeld(Key.LeftControl) || IsHeld(Key.RightControl) || IsHeld(Key.LeftCommand) || IsHeld(Key.RightCommand);

    /// <summary>Takes what the window tells; it counts from the next frame on.</summary>
    public static void Push(in InputEvent input) => queue.Enqueue(input);

    internal static void BeginFrame()
    {
        frameEvents.Clear();
        pressed.Clear();
        released.Clear();
        pressedButtons.Clear();
        LostFocus = false;
        foreach (var (finger, touch) in touches)
            if (touch.Phase == TouchPhase.Ended) touches.Remove(finger);
            else touches[finger] = touch with { Delta = default, Phase = TouchPhase.Still };

        pressedSources.Clear();
        postponed.Clear();
        for (var count = queue.Count; count > 0; count--)
        {
            var input = queue.Dequeue();
            if (input.IsPress && !held.Contains(input.Key)) pressedSources.Add(input.Source);
            // What came after it on the same device waits too: a mouse that moves on at once must not drag what it clicked.
            if (postponed.Contains(input.Device) || input.IsRelease && pressedSources.Contains(input.Source))
            {
                postponed.Add(input.Device);
                queue.Enqueue(input);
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
                if (held.Add(input.Key)) pressed.Add(input.Key);
                LastInputWasTouch = false;
                break;
            case InputKind.KeyUp:
                if (held.Remove(input.Key)) released.Add(input.Key);
                break;
            case InputKind.FocusLost: LostFocus = true; break;
            case InputKind.PointerDown:
                LastInputWasTouch = input.Pointer > 0;
                PointerPosition = input.Position;
                if (input.Pointer == 0 && buttons.Add(input.Button)) pressedButtons.Add(input.Button);
                if (input.Button == 0) touches[input.Pointer] = new(input.Pointer, input.Position, default, TouchPhase.Began);
                break;
            case InputKind.PointerMove:
                PointerPosition = input.Position;
                // A mouse may let go and move on within one frame.
                if (touches.TryGetValue(input.Pointer, out var old) && old.Phase != TouchPhase.Ended)
                    touches[input.Pointer] = old with
                    {
                        Position = input.Position, Delta = old.Delta + input.Position - old.Position,
                        Phase = old.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
                    };
                break;
            case InputKind.PointerUp:
                PointerPosition = input.Position;
                if (input.Pointer == 0) buttons.Remove(input.Button);
                if (input.Button == 0 && touches.TryGetValue(input.Pointer, out var last))
                    touches[input.Pointer] = last with { Position = input.Position, Phase = TouchPhase.Ended };
                break;
        }
    }

    internal static void Reset()
    {
        queue.Clear();
        BeginFrame();
        held.Clear();
        buttons.Clear();
        touches.Clear();
        PointerPosition = default;
        LastInputWasTouch = false;
    }
}
