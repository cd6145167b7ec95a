using Engine;

namespace Client;

/// <summary>Button that closes the topmost window, no matter which window it belongs to.</summary>
public sealed class CloseWindowBtn : Component
{
    protected override void WhenCreated() => Obj.WhenClicked(() => WindowManager.Instance.CloseLast());
}
