using Common;
using Engine;

namespace Client;

/// <summary>
/// Blocks all input while the player has to wait, and shows a waiting sign after a moment. The block has a time limit, because a lost reply
/// must not lock the player out.
/// </summary>
public sealed class UserOperateBlocker : Component
{
    /// <summary>
    /// In seconds. The waiting sign appears after <see cref="mySignTime"/>, and the block ends after <see cref="myOverTime"/>.
    /// </summary>
    public float mySignTime = 0.5f, myOverTime = 5;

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

    // No sign while the login or reconnect window is open, because it already shows what the player is waiting for.
    protected override void EachFrame() =>
        mySign.Active = isWaitingLong && MeManager.MainPlayer != null && !WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL);

    void HandleOnBlockerStart()
    {
        myBlocker.Active = true;
        mySign.Active = isWaitingLong = false;
        this.StopRoutines();
        this.After(mySignTime, () => isWaitingLong = true);
        this.After(myOverTime, Unblock);
    }

    void HandleOnBlockerEnd()
    {
        this.StopRoutines();
        myBlocker.Active = false;
    }

    static void Unblock()
    {
        LogUtils.Error("UserOperateBlocker overTime");
        UserOperateBlockManager.Instance.ResetBlock();
    }
}
