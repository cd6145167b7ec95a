using Engine;

namespace Client;

/// <summary>Moves a window to the top layer and hides it, on every second click.</summary>
public sealed class TestWindow : Component
{
    int index;

    /// <summary>The button to click, or null to use this element.</summary>
    public Button? myButton;
    public SceneObject myTopLayer, w1;

    protected override void WhenCreated()
    {
        if (myButton != null) myButton.Clicked += Move;
        else UGUIEventListener.Get(Obj).onClick += _ => Move();
    }

    void Move()
    {
        index++;
        if (index % 2 != 0) return;
        w1.Parent = myTopLayer;
        w1.LocalPosition = default;
        w1.Active = false;
    }
}
