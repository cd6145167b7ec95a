namespace Engine;

/// <summary>A control that can be clicked or activated with the keyboard.</summary>
public class Button : Control, IPointerClick, ISubmit
{
    public event Action? Clicked;

    public virtual void PointerClicked(PointerEvent pointer)
    {
        if (pointer.Button == 0) Click();
    }

    public virtual void Submitted() => Click();

    /// <summary>Acts as if the button had been clicked, if it can be used.</summary>
    public void Click()
    {
        if (IsUsable && this.IsEnabledInTree()) Clicked?.Invoke();
    }
}
