using Common;

namespace RulesTests;

/// <summary>The tables that ship with the game, for tests of rules that read them.</summary>
static class Shipped
{
    /// <summary>Loads them once for all tests.</summary>
    public static void Load()
    {
        foreach (var manager in new ConfigManager[]
        {
            RewardManager.Instance, WeaponKitManager.Instance, NumericalManager.Instance, PlayerLevelManager.Instance,
            PlayerRankManager.Instance, EntityLimitManager.Instance, StateMutexManager.Instance, FunctionLimitManager.Instance,
        }) manager.Init();
        GameEntityManager.Instance.Init();
    }
}
