using Common;
using Engine;

namespace Client;

/// <summary>A button that buys a reward.</summary>
public sealed class UnlockRewardBtn : Component
{
    public Button myButton;

    int myRewardId;

    /// <summary>Raised instead of buying the reward if the player can't afford it.</summary>
    public event Action? OnLackMoney;

    public void Init(int rewardId) => myRewardId = rewardId;

    protected override void WhenCreated() => myButton.Clicked += Buy;

    void Buy()
    {
        if (RewardInfo.Find(myRewardId) is not { } reward) return;
        if (MeManager.MainPlayer!.PlayerItemGet(reward.ItemType) < reward.Price) OnLackMoney?.Invoke();
        else if (reward.CanBuy) OperPlayerCollectionActive.DoOperation(reward.Id);
    }
}
