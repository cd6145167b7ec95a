namespace Engine;

/// <summary>Does something when it is clicked, or chosen by key.</summary>
public class Button : Control, IPointerClick, ISubmit
{
    public event Action? Clicked;

    public virtual void PointerClicked(PointerEvent pointer)
    {
        if (pointer.Button == 0) Click();
    }

    public virtual void Submitted() => Click();

    /// <summary>Does what a click does, if the button can be used.</summary>
    public void Click()
    {
        if (IsUsable && this.IsEnabledInTree()) Clicked?.Invoke();
    }
}
