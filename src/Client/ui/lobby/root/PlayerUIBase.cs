using Engine;

namespace Client;

/// <summary>Shows something of the own player. It waits until there is one, and follows every new record of him.</summary>
public abstract class PlayerUIBase : Component
{
    bool myInited;

    protected override void WhenStarted()
    {
        if (MeManager.Instance is not { } me) return;
        if (me.Player != null) Instance_OnPlayerUpdate();
        me.OnPlayerUpdate += Instance_OnPlayerUpdate;
    }

    protected override void WhenDestroyed()
    {
        if (MeManager.Instance is { } me) me.OnPlayerUpdate -= Instance_OnPlayerUpdate;
    }

    /// <summary>Runs after <see cref="Init"/> and then with each new record.</summary>
    protected virtual void HandlePlayerUpdate() { }

    /// <summary>Runs once, when there is a player.</summary>
    protected virtual void Init() { }

    void Instance_OnPlayerUpdate()
    {
        if (MeManager.MainPlayer == null) return;
        if (!myInited)
        {
            myInited = true;
            Init();
        }
        HandlePlayerUpdate();
    }
}
