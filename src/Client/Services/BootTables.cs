using Common;

namespace Client;

/// <summary>The tables that the game reads at its start and then takes for granted.</summary>
static class BootTables
{
    /// <summary>
    /// In this order. Unlocks build on the limits, nicknames on the forbidden words and the language, and all on the texts, which are there
    /// before.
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

    /// <exception cref="ConfigException">Tables are missing or hold something wrong; all that is right has been read.</exception>
    public static void Load() => ConfigException.Collect(steps);
}
