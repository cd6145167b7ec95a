/*
 * Adds a click handler to its own object that closes the window called myWindowName.
 */
using Engine;

namespace Client;

public sealed class CloseWindowNamedBtn : Component
{
    [Window] public string myWindowName = "";

    protected override void WhenCreated() => UGUIEventListener.Get(Obj).onClick += _ => WindowManager.Instance.Close(myWindowName);
}
