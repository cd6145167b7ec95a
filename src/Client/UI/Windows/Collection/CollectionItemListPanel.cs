using Common;
using Engine;

namespace Client;

/// <summary>A list of all items of one type, in which the player selects one item.</summary>
public sealed class CollectionItemListPanel : PlayerUIBase
{
    public CollectionItem myItemPrefab;
    public ScrollView mySlot;

    readonly List<CollectionItem> myItemList = [];

    public event Action<RewardInfo>? OnSelected;

    protected override void HandlePlayerUpdate() => UpdateContent();

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnCollectionActive), UpdateContent);
        this.Listen(player, nameof(player.OnCollectionEquip), UpdateContent);
        this.Listen(player, nameof(player.OnNewCollectionUpdate), UpdateContent);
    }

    /// <summary>Shows the items of a type and selects the first one.</summary>
    public void Init(RewardType type)
    {
        var rewards = RewardManager.Instance.GetRewardsByType(type);
        myItemList.Fill(rewards, NewItem, static (item, reward) => item.Init(RewardInfo.Find(reward)!));
        foreach (var item in myItemList) item.myBtn.SetQuietly(item == myItemList[0]);
        Layout.ArrangeBelow(mySlot.Content);
        mySlot.Position = new(0, 1);
        OnSelected?.Invoke(myItemList[0].Info);
    }

    CollectionItem NewItem()
    {
        var item = myItemPrefab.Obj.Copy<CollectionItem>(mySlot.Content);
        item.myBtn.Group = mySlot.Content.Get<ToggleGroup>();
        item.myBtn.Changed += on =>
        {
            if (on) Select(item);
        };
        return item;
    }

    void Select(CollectionItem item)
    {
        OnSelected?.Invoke(item.Info);
        if (item.IsNew) MeManager.MainPlayer!.NotifyClickCollection(item.Info.Id);
    }

    void UpdateContent()
    {
        foreach (var item in myItemList)
            if (item.Obj.Active) item.Refresh();
    }
}
