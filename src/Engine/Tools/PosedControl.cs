using System.Numerics;

namespace Engine;

/// <summary>
/// Shows the control on its object as if it were being used, for pages of samples. It still reacts to real pointers.
/// </summary>
public sealed class PosedControl : Component
{
    public bool Over, Pressed, Refused;

    /// <summary>Gives an input field the focus, with the caret at the end.</summary>
    public bool Writing;

    protected internal override void WhenStarted()
    {
        if (Obj.Get<Control>() is not { } control) return;
        var right = new Vector3(Obj.Area!.Max.X, Obj.Area.Rect.Centre.Y, 0);
        var pointer = new PointerEvent { Position = Canvas.ToScreen(Obj.ToWorld(right)) };
        var value = (control as Slider)?.Value;
        if (Writing) Focus.Set(Obj);
        if (Over || Pressed) control.PointerEntered(pointer);
        if (Pressed || Writing) control.PointerPressed(pointer);
        if (Writing) control.PointerReleased(pointer);
        if (control is Slider slider) slider.Value = value!.Value;
        if (Refused) (control as InputField)?.Reject();
    }
}
