using Engine;

namespace Client;

/// <summary>Button for one of the options of a <see cref="MyToggleGroup"/>.</summary>
public sealed class MyToggle : Component
{
    /// <summary>By default the nearest group among the parents.</summary>
    public MyToggleGroup? myGroup;
    public Button myBtn;

    public List<SceneObject> mySelectedObjs = [], myUnSelectedObjs = [];

    public bool Selected { get; private set; }

    public event Action<MyToggle>? OnSelectionUpdated;

    protected override void WhenCreated()
    {
        myBtn.Clicked += HandleOnClick;
        myGroup ??= Obj.FindInParents<MyToggleGroup>();
    }

    public void HandleOnClick()
    {
        myGroup?.CurrentToggle = this;
    }

    public void UpdateSelected()
    {
        Selected = myGroup?.CurrentToggle == this;
        foreach (var obj in mySelectedObjs) obj.Active = Selected;
        foreach (var obj in myUnSelectedObjs) obj.Active = !Selected;
        OnSelectionUpdated?.Invoke(this);
    }
}
