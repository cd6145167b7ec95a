using System.Numerics;

namespace Engine;

public enum InputKind { PointerMove, PointerDown, PointerUp, PointerLeave, Wheel, KeyDown, KeyUp, Text, Composition, FocusLost }

/// <summary>One thing that a person did, as the window tells it.</summary>
/// <param name="Pointer">0 for the mouse, else the number of the finger.</param>
/// <param name="Position">Where, in interface units from the lower left; for a wheel, how far it was turned.</param>
public readonly record struct InputEvent(
    InputKind Kind, int Pointer = 0, Vector2 Position = default, int Button = 0, Key Key = Key.None, string Text = "")
{
    /// <summary>What a press and its release have in common.</summary>
    internal (bool, int, int) Source => Kind is InputKind.KeyDown or InputKind.KeyUp ? (true, (int)Key, 0) : (false, Pointer, Button);

    /// <summary>The keyboard, the mouse or a finger.</summary>
    internal int Device => Kind switch
    {
        InputKind.KeyDown or InputKind.KeyUp or InputKind.Text or InputKind.Composition or InputKind.FocusLost => -1,
        _ => Pointer,
    };

    internal bool IsPress => Kind is InputKind.KeyDown or InputKind.PointerDown;
    internal bool IsRelease => Kind is InputKind.KeyUp or InputKind.PointerUp;
}
