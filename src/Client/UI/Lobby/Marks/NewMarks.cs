using Common;
using Engine;

namespace Client;

/// <summary>Base class for marks that are shown while there are new items that the player hasn't viewed yet.</summary>
public abstract class NewMark : PlayerUIBase
{
    public SceneObject myContent;

    protected abstract bool IsIncluded(RewardInfo reward);

    protected override void HandlePlayerUpdate() => Check();
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnNewCollectionUpdate), Check);

    void Check() => myContent.Active = MeManager.MainPlayer!.NewCollections.Exists(IsMatchingReward);

    bool IsMatchingReward(int id) => RewardInfo.Find(id) is { } reward && IsIncluded(reward);
}

/// <summary>Mark for all new items except toys, skins, kits and player icons, which have marks of their own.</summary>
public sealed class CollectionNewMark : NewMark
{
    protected override bool IsIncluded(RewardInfo reward) => reward.RewardType
        is not (RewardType.Character or RewardType.CharacterSkin or RewardType.WeaponKit or RewardType.PlayerIcon);
}

public sealed class CollectionTypeNewMark : NewMark
{
    public RewardType myRewardType;

    protected override bool IsIncluded(RewardInfo reward) => reward.RewardType == myRewardType;
}
