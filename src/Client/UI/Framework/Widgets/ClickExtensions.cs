using Engine;

namespace Client;

static class ClickExtensions
{
    /// <summary>Follows clicks of the button on an object, or on any other element.</summary>
    public static void WhenClicked(this SceneObject obj, Action handler)
    {
        if (obj.Get<Button>() is { } button) button.Clicked += handler;
        else UGUIEventListener.Get(obj).onClick += _ => handler();
    }
}
