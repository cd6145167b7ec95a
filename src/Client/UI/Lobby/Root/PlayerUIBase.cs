using Common;
using Engine;

namespace Client;

/// <summary>
/// Base class for components that show data of the local player. They wait for the login, and update whenever new data arrives.
/// </summary>
public abstract class PlayerUIBase : Component
{
    bool myInited;
    Player? subscribedPlayer;

    /// <summary>Whether this component was started before the player had logged in.</summary>
    protected bool StartedBeforeLogin { get; private set; }

    protected override void WhenStarted()
    {
        StartedBeforeLogin = MeManager.MainPlayer == null;
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), HandleOnSettingChanged);
        var me = MeManager.Instance;
        if (me.Player != null) Instance_OnPlayerUpdate();
        this.Listen(me, nameof(me.OnPlayerUpdate), Instance_OnPlayerUpdate);
    }

    /// <summary>Called after <see cref="Init"/>, and then whenever new player data arrives.</summary>
    protected virtual void HandlePlayerUpdate() { }

    /// <summary>Called once, as soon as the player has logged in.</summary>
    protected virtual void Init() { }

    /// <summary>Subscribes to the events of the player. The subscriptions end automatically when new player data arrives.</summary>
    protected virtual void SubscribeTo(Player player) { }

    /// <summary>Called when the language changes while the player is logged in.</summary>
    protected virtual void HandleLanguageUpdate() { }

    void HandleOnSettingChanged(string key)
    {
        if (key == SettingManager.LANGUAGE && myInited && MeManager.MainPlayer != null) HandleLanguageUpdate();
    }

    void Instance_OnPlayerUpdate()
    {
        this.StopListening(subscribedPlayer);
        subscribedPlayer = MeManager.MainPlayer;
        if (subscribedPlayer == null) return;
        if (!myInited)
        {
            myInited = true;
            Init();
        }
        HandlePlayerUpdate();
        SubscribeTo(subscribedPlayer);
    }
}
