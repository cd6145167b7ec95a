using Engine;

namespace Client;

/// <summary>Shows something of the own player. It waits until there is one, and follows every new record of him.</summary>
public abstract class PlayerUIBase : Component
{
    bool myInited;

    protected override void WhenStarted()
    {
        SettingManager.Instance.OnSettingChanged += HandleOnSettingChanged;
        if (MeManager.Instance is not { } me) return;
        if (me.Player != null) Instance_OnPlayerUpdate();
        me.OnPlayerUpdate += Instance_OnPlayerUpdate;
    }

    protected override void WhenDestroyed()
    {
        SettingManager.Instance.OnSettingChanged -= HandleOnSettingChanged;
        if (MeManager.Instance is { } me) me.OnPlayerUpdate -= Instance_OnPlayerUpdate;
    }

    /// <summary>Runs after <see cref="Init"/> and then with each new record.</summary>
    protected virtual void HandlePlayerUpdate() { }

    /// <summary>Runs once, when there is a player.</summary>
    protected virtual void Init() { }

    /// <summary>Runs when there is a player and the language has changed.</summary>
    protected virtual void HandleLanguageUpdate() { }

    void HandleOnSettingChanged(string key)
    {
        if (key == SettingManager.LANGUAGE && myInited && MeManager.MainPlayer != null) HandleLanguageUpdate();
    }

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
