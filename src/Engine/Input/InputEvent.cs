using System.Numerics;

namespace Engine;

public enum InputKind { PointerMove, PointerDown, PointerUp, PointerLeave, Wheel, KeyDown, KeyUp, Text, Composition, FocusLost }

/// <summary>An input event, as reported by the window.</summary>
/// <param name="Pointer">0 for the mouse, otherwise the number of the finger.</param>
/// <param name="Position">In interface units from the lower left; for a wheel, how far it was turned.</param>
public readonly record struct InputEvent(
    InputKind Kind, int Pointer = 0, Vector2 Position = default, int Button = 0, Key Key = Key.None, string Text = "")
{
    /// <summary>Identifies the key or button, so that a release can be matched with its press.</summary>
    internal (bool, int, int) Source => Kind is InputKind.KeyDown or InputKind.KeyUp ? (true, (int)Key, 0) : (false, Pointer, Button);

    /// <summary>Number of the finger, 0 for the mouse, -1 for the keyboard.</summary>
    internal int Device => Kind switch
    {
        InputKind.KeyDown or InputKind.KeyUp or InputKind.Text or InputKind.Composition or InputKind.FocusLost => -1,
        _ => Pointer,
    };

    internal bool IsPress => Kind is InputKind.KeyDown or InputKind.PointerDown;
    internal bool IsRelease => Kind is InputKind.KeyUp or InputKind.PointerUp;
}
