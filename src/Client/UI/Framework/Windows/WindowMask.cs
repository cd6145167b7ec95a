using Engine;

namespace Client;

/// <summary>Mask that is shared by all windows with its type, and placed below the topmost visible one.</summary>
public sealed class WindowMask : Component
{
    public WinMaskType myMaskType;

    protected override void WhenStarted() =>
        UGUIEventListener.Get(Obj).onClick += _ => WindowManager.Instance.GetTopWindow()?.OnMaskClick();
}
