using Common;
using Engine;

namespace Client;

/// <summary>
/// Catches all touches while the player has to wait, and soon shows that he does. Not for ever: a lost reply must not lock him out.
/// </summary>
public sealed class UserOperateBlocker : Component
{
    /// <summary>Seconds after which he sees that he waits, and after which he is let go.</summary>
    public float mySignTime = 0.5f, myOverTime = 5;

    /// <summary>The same on the way into a match, which may have to learn first that nothing gets through by UDP.</summary>
    public float myMatchOverTime = 12;

    /// <summary>What catches the touches, and what he sees.</summary>
    public SceneObject myBlocker, mySign;

    bool isWaitingLong;

    protected override void WhenEnabled()
    {
        var manager = UserOperateBlockManager.Instance;
        this.Listen(manager, nameof(manager.OnBlockerStart), HandleOnBlockerStart);
        this.Listen(manager, nameof(manager.OnBlockerEnd), HandleOnBlockerEnd);
        if (manager.Block) HandleOnBlockerStart();
        else HandleOnBlockerEnd();
    }

    // The login and the way back to a lost server tell by themselves what takes so long.
    protected override void EachFrame() =>
        mySign.Active = isWaitingLong && MeManager.MainPlayer != null && !WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL);

    void HandleOnBlockerStart()
    {
        myBlocker.Active = true;
        mySign.Active = isWaitingLong = false;
        this.StopRoutines();
        this.After(mySignTime, () => isWaitingLong = true);
        this.After(myOverTime, () =>
        {
            if (UserOperateBlockManager.IsEnteringMatch) this.After(myMatchOverTime - myOverTime, Unblock);
            else Unblock();
        });
    }

    void HandleOnBlockerEnd()
    {
        this.StopRoutines();
        myBlocker.Active = false;
    }

    void Unblock()
    {
        LogUtils.Error("UserOperateBlocker overTime");
        UserOperateBlockManager.Instance.ResetBlock();
    }
}
