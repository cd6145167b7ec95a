using Common;
using Engine;

namespace Client;

/// <summary>Catches all touches while the player has to wait, but not for ever: a lost reply must not lock him out.</summary>
public sealed class UserOperateBlocker : Component
{
    /// <summary>Seconds after which he is let go.</summary>
    public float myOverTime = 5;

    /// <summary>What catches the touches.</summary>
    public SceneObject myBlocker;

    protected override void WhenEnabled()
    {
        var manager = UserOperateBlockManager.Instance;
        this.Listen(manager, nameof(manager.OnBlockerStart), HandleOnBlockerStart);
        this.Listen(manager, nameof(manager.OnBlockerEnd), HandleOnBlockerEnd);
        if (manager.Block) HandleOnBlockerStart();
        else HandleOnBlockerEnd();
    }

    void HandleOnBlockerStart()
    {
        myBlocker.Active = true;
        this.StopRoutines();
        this.After(myOverTime, LetGo);
    }

    void HandleOnBlockerEnd()
    {
        this.StopRoutines();
        myBlocker.Active = false;
    }

    void LetGo()
    {
        LogUtils.Error("UserOperateBlocker overTime");
        UserOperateBlockManager.Instance.ResetBlock();
    }
}
