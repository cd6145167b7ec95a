using Engine;

namespace Client;

static class ClickExtensions
{
    /// <summary>Calls a handler when the object is clicked, whether it has a button or not.</summary>
    public static void WhenClicked(this SceneObject obj, Action handler)
    {
        if (obj.Get<Button>() is { } button) button.Clicked += handler;
        else UGUIEventListener.Get(obj).onClick += _ => handler();
    }
}
