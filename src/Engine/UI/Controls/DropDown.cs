using System.Numerics;

namespace Engine;

/// <summary>Shows the selected option, and opens a list of all options when it is clicked.</summary>
public class DropDown : Button
{
    int value = -1;
    SceneObject? list;

    public Text Shown;

    /// <summary>
    /// An inactive object that is copied to open the list. It contains one <see cref="Row"/>, which is copied for each option. The open
    /// list is shown on top of all other elements.
    /// </summary>
    public SceneObject List;
    public Toggle Row;

    public List<string> Options = [];

    /// <summary>Index of the selected option, or -1 for none.</summary>
    [Setting] public int Value { get => value; set => Choose(value, notify: true); }

    public bool IsOpen => list.IsAlive();

    public event Action<int>? Changed;

    public void SetQuietly(int index) => Choose(index, notify: false);

    void Choose(int index, bool notify)
    {
        index = Math.Clamp(index, -1, Options.Count - 1);
        if (Obj != null && Shown != null) Shown.Content = index < 0 ? "" : Options[index];
        if (index == value) return;
        value = index;
        if (notify) Changed?.Invoke(index);
    }

    protected internal override void WhenStarted()
    {
        Clicked += () =>
        {
            if (IsOpen) Close();
            else Open();
        };
        Choose(value, notify: false);
    }

    protected internal override void WhenDisabled()
    {
        Close();
        base.WhenDisabled();
    }

    public void Open()
    {
        if (IsOpen || Options.Count == 0) return;
        ListOpening();
        list = List.Copy(List.Parent);
        list.Active = true;
        var row = list.FindInChildren<Toggle>(includeInactive: true)!;
        for (var i = 0; i < Options.Count; i++)
        {
            var choice = i;
            var toggle = row.Obj.Copy<Toggle>(row.Obj.Parent);
            toggle.Obj.Active = true;
            if (toggle.Obj.FindInChildren<Text>() is { } label) label.Content = Options[i];
            toggle.SetQuietly(i == value);
            toggle.Changed += _ =>
            {
                Value = choice;
                Close();
            };
        }
        row.Obj.DestroyNow();
        if (Obj.FindInParents<Canvas>() is { } canvas) BringToFront(list, canvas.Obj);
        list.Add<OpenList>().Owner = this;
        Focus.Set(list);
    }

    /// <summary>
    /// Holds the focus, so that Escape closes the list instead of the window behind it, and the arrow keys go through its rows.
    /// </summary>
    sealed class OpenList : Component, ICancel, IMove
    {
        public DropDown Owner;

        public void Cancelled() => Owner.Close();

        public void Moved(Vector2 direction)
        {
            if (Focus.Current == Obj) Focus.MoveToNext(1);
            else if (Focus.FindInDirection(direction, Obj) is { } row) Focus.Set(row);
        }
    }

    /// <summary>Moves the list on top of everything, and above the control if there is no room below it.</summary>
    void BringToFront(SceneObject list, SceneObject canvas)
    {
        Layout.ArrangeBelow(list);
        var area = list.Area!;
        var (size, position) = (area.Size, list.Position);
        list.SetParent(canvas, keepWorld: true);
        area.AnchorMin = area.AnchorMax = new(0.5f);
        area.SizeDelta = size;
        list.Position = position;
        if (position.Y + area.Min.Y >= -Screen.Height / 2) return;
        var centreY = Obj.ToWorld(new(0, Obj.Area!.Rect.Centre.Y, 0)).Y;
        list.Position = list.Position with { Y = 2 * centreY - list.Position.Y };
    }

    public void Close()
    {
        if (!IsOpen) return;
        ListClosing();
        // If the focus is in the list, it returns to the control.
        if (Focus.Current?.IsWithin(list!) == true) Focus.Set(Obj);
        list.OrNull()?.Destroy();
        list = null;
    }

    protected virtual void ListOpening() { }
    protected virtual void ListClosing() { }

    protected internal override void LateFrame()
    {
        base.LateFrame();
        // A press anywhere else closes the list.
        if (IsOpen && Input.Events.Any(IsPressOutside)) Close();
    }

    bool IsPressOutside(InputEvent input)
    {
        if (input is not { Kind: InputKind.PointerDown, Button: 0 }) return false;
        var hovered = Pointers.HoveredElement(input.Pointer);
        return hovered == null || !hovered.IsWithin(Obj) && !hovered.IsWithin(list!);
    }
}
