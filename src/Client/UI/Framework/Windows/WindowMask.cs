using Engine;

namespace Client;

/// <summary>Mask that all windows of its type share. It lies below the topmost visible one.</summary>
public sealed class WindowMask : Component
{
    public WinMaskType myMaskType;

    protected override void WhenStarted() =>
        UGUIEventListener.Get(Obj).onClick += _ => WindowManager.Instance.GetTopWindow()?.OnMaskClick();
}
