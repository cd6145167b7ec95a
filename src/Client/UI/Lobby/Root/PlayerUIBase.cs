using Common;
using Engine;

namespace Client;

/// <summary>Base of components that show data of the local player. They wait for the login, and update whenever new data arrives.</summary>
public abstract class PlayerUIBase : Component
{
    bool myInited;
    Player? followed;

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
    protected virtual void Follow(Player player) { }

    /// <summary>Called when the language changes while the player is logged in.</summary>
    protected virtual void HandleLanguageUpdate() { }

    void HandleOnSettingChanged(string key)
    {
        if (key == SettingManager.LANGUAGE && myInited && MeManager.MainPlayer != null) HandleLanguageUpdate();
    }

    void Instance_OnPlayerUpdate()
    {
        this.StopListening(followed);
        followed = MeManager.MainPlayer;
        if (followed == null) return;
        if (!myInited)
        {
            myInited = true;
            Init();
        }
        HandlePlayerUpdate();
        Follow(followed);
    }
}
