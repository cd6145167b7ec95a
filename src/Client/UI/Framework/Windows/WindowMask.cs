using Engine;

namespace Client;

/// <summary>A mask that the windows share: it lies under the topmost visible window of its kind.</summary>
public sealed class WindowMask : Component
{
    public WinMaskType myMaskType;

    protected override void WhenStarted() =>
        UGUIEventListener.Get(Obj).onClick += _ => WindowManager.Instance.GetTopWindow()?.OnMaskClick();
}
