using Engine;

namespace Client;

/// <summary>Closes the topmost window, whichever window the button belongs to.</summary>
public sealed class CloseWindowBtn : Component
{
    protected override void WhenCreated() => Obj.WhenClicked(() => WindowManager.Instance.CloseLast());
}
