using System.Numerics;

namespace Engine;

/// <summary>Shows one of several choices and opens a list of them when it is clicked.</summary>
public class DropDown : Button
{
    int value = -1;
    SceneObject? list;

    public Text Shown;

    /// <summary>
    /// An inactive object that is copied for the open list, with one <see cref="Row"/> in it that is copied for each choice. The open
    /// list lies above all other elements.
    /// </summary>
    public SceneObject List;
    public Toggle Row;

    public List<string> Options = [];

    /// <summary>The chosen one, counted from 0; -1 for none.</summary>
    [Setting] public int Value { get => value; set => Choose(value, tell: true); }

    public bool IsOpen => list.IsAlive();

    public event Action<int>? Changed;

    public void SetQuietly(int to) => Choose(to, tell: false);

    void Choose(int to, bool tell)
    {
        to = Math.Clamp(to, -1, Options.Count - 1);
        if (Obj != null && Shown != null) Shown.Content = to < 0 ? "" : Options[to];
        if (to == value) return;
        value = to;
        if (tell) Changed?.Invoke(to);
    }

    protected internal override void WhenStarted()
    {
        Clicked += () =>
        {
            if (IsOpen) Close();
            else Open();
        };
        Choose(value, tell: false);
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
        var row = list.FindInChildren<Toggle>(inactiveToo: true)!;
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

    /// <summary>Has the focus, so that Escape closes the list and not the window behind it, and arrow keys go through its rows.</summary>
    sealed class OpenList : Component, ICancel, IMove
    {
        public DropDown Owner;

        public void Cancelled() => Owner.Close();

        public void Moved(Vector2 direction)
        {
            if (Focus.Current == Obj) Focus.Next(1);
            else if (Focus.FindInDirection(direction, Obj) is { } row) Focus.Set(row);
        }
    }

    /// <summary>Puts the list in front of everything, above the control if there is no room below it.</summary>
    void BringToFront(SceneObject list, SceneObject canvas)
    {
        Layout.ArrangeBelow(list);
        var area = list.Area!;
        var (size, place) = (area.Size, list.Position);
        list.SetParent(canvas, keepWorld: true);
        area.AnchorMin = area.AnchorMax = new(0.5f);
        area.SizeDelta = size;
        list.Position = place;
        if (place.Y + area.Min.Y >= -Screen.Height / 2) return;
        var own = Obj.ToWorld(new(0, Obj.Area!.Rect.Centre.Y, 0)).Y;
        list.Position = list.Position with { Y = 2 * own - list.Position.Y };
    }

    public void Close()
    {
        if (!IsOpen) return;
        ListClosing();
        // Whoever is in the list by keys goes on from here.
        if (Focus.Current?.IsWithin(list!) == true) Focus.Set(Obj);
        list.OrNull()?.Destroy();
        list = null;
    }

    protected virtual void ListOpening() { }
    protected virtual void ListClosing() { }

    protected internal override void LateFrame()
    {
        base.LateFrame();
        if (!IsOpen) return;
        // A press anywhere else closes the list.
        if (!Input.WasButtonPressed(0)) return;
        var over = Pointers.HoveredElement();
        if (over == null || !over.IsWithin(Obj) && !over.IsWithin(list!)) Close();
    }
}
