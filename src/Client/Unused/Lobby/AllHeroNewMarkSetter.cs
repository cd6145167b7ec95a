using Common;

namespace Client;

/// <summary>For toys and their looks together.</summary>
public sealed class AllHeroNewMarkSetter : NewMark
{
    protected override bool Counts(RewardInfo reward) => reward.RewardType is RewardType.Character or RewardType.CharacterSkin;
}
