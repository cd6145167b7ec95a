using Common;

namespace Client;

/// <summary>A mark for new toys and new skins.</summary>
public sealed class AllHeroNewMarkSetter : NewMark
{
    protected override bool IsIncluded(RewardInfo reward) => reward.RewardType is RewardType.Character or RewardType.CharacterSkin;
}
