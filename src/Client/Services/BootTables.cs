using Common;

namespace Client;

/// <summary>The tables that must be loaded before the game can start.</summary>
static class BootTables
{
    /// <summary>
    /// The order matters: unlocks depend on the limits, and nicknames on the forbidden words. All tables may use texts, so
    /// <see cref="LanguageManager"/> must be initialised first.
    /// </summary>
    static readonly Action[] steps =
    [
        PlayerRankManager.Instance.Init,
        EntityLimitManager.Instance.Init,
        GameEntityManager.Instance.Init,
        GameManager.Instance.Init,
        NumericalManager.Instance.Init,
        StateMutexManager.Instance.Init,
        AnimationManager.Instance.Init,
        TextManager.Instance.Init,
        PlayerIconManager.Instance.Init,
        GmDebugger.Init,
        PlayerLevelManager.Instance.Init,
        AccessoryMutexManager.Instance.Init,
        IndicateInfoManager.Instance.Init,
        RewardManager.Instance.Init,
        CompleteActionManager.Instance.Init,
        GridTerrainManager.Instance.Init,
        IllegalWordManager.Instance.Init,
        NicknameManager.Instance.Init,
        ChatChannelManager.Instance.Init,
        FunctionLimitManager.Instance.Init,
        FunctionOpenManager.Instance.Init,
        EntityUnlockManager.Instance.Init,
        GuideTable.Instance.Init,
        BottomDialogManager.Instance.Init,
        GuideWatcher.Instance.Init,
        WeaponKitManager.Instance.Init,
    ];

    /// <exception cref="ConfigException">Tables are missing or contain errors. All valid rows have been loaded.</exception>
    public static void Load() => ConfigException.Collect(steps);
}
