using Common;
using Engine;

namespace Client;

/// <summary>Shows something of the own player. It waits until there is one, and follows every new record of him.</summary>
public abstract class PlayerUIBase : Component
{
    bool myInited;
    Player? followed;

    /// <summary>Whether this was there before the player had logged in.</summary>
    protected bool StartedBeforeLogin { get; private set; }

    protected override void WhenStarted()
    {
        StartedBeforeLogin = MeManager.MainPlayer == null;
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), HandleOnSettingChanged);
        var me = MeManager.Instance;
        if (me.Player != null) Instance_OnPlayerUpdate();
        this.Listen(me, nameof(me.OnPlayerUpdate), Instance_OnPlayerUpdate);
    }

    /// <summary>Runs after <see cref="Init"/> and then with each new record.</summary>
    protected virtual void HandlePlayerUpdate() { }

    /// <summary>Runs once, when there is a player.</summary>
    protected virtual void Init() { }

    /// <summary>Listens to the events of a record. It ends by itself when there is another one.</summary>
    protected virtual void Follow(Player player) { }

    /// <summary>Runs when there is a player and the language has changed.</summary>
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
