using Common;

namespace Server;

/// <summary>Creates the information about a player that teams and matches use.</summary>
static class PlayerInfoFactory
{
    public static T Create<T>(Player player) where T : GamePlayerInfo, new()
    {
        var limits = FunctionLimitManager.Instance;
        return new T
        {
            PlayerId = player.Id, Name = player.Name, Icon = player.Icon, IsRobot = player.IsRobot, IsGM = player.IsGM,
            Level = player.Level, Rank = player.Rank, HideRank = player.HideRank,
            WinActionId = player.WinActionId, LoseActionId = player.LoseActionId, MVPActionId = player.MVPActionId,
            CharacterClassId = player.CharacterClassId,
            ActiveCharacterIds = [.. player.ActiveCharacterIds], ActiveCharacterSkinIds = [.. player.SelectedCharacterSkinId.Values],
            WeaponKits = player.WeaponKits.ToDictionary(kits => kits.Key, kits => kits.Value.ToList()),
            IsLimitUniqueSkill = limits.IsUniqueSkillLimit(player),
            IsLimitSwitch = limits.IsSwitchLimit(player),
            IsLimitRoll = limits.IsRollLimit(player),
        };
    }
}
