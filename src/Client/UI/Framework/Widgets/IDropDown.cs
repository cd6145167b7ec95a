using Engine;

namespace Client;

/// <summary>Drop-down that raises events when its list opens and closes.</summary>
public sealed class IDropDown : DropDown
{
    /// <summary>Raised when the list opens.</summary>
    public event Action? OnClick;

    /// <summary>Raised when the list closes, whether an option was chosen or not.</summary>
    public event Action? OnSelected;

    public void FireClick() => OnClick?.Invoke();
    public void FireSelect() => OnSelected?.Invoke();

    protected override void ListOpening() => FireClick();
    protected override void ListClosing() => FireSelect();
}
