using Common;
using Engine;

namespace Client;

/// <summary>An overview of all toys. Toys that the player owns come first, and a click on a toy opens its details.</summary>
public sealed class CharacterListPanel : PlayerUIBase
{
    public CollectionItem myPrefab;
    public ScrollView myGrid;

    /// <summary>When on, toys that the player doesn't own are hidden.</summary>
    public Toggle myToggle;

    readonly List<CollectionItem> myObjList = [];

    protected override void WhenCreated() => myToggle.Changed += _ => Refresh();

    protected override void HandlePlayerUpdate() => Refresh();

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnCollectionActive), Refresh);
        this.Listen(player, nameof(player.OnCollectionEquip), Refresh);
        this.Listen(player, nameof(player.OnNewCollectionUpdate), Refresh);
    }

    public void OnOpen() => Refresh();

    void Refresh()
    {
        var player = MeManager.MainPlayer!;
        var toys = RewardManager.Instance.GetRewardsByType(RewardType.Character)
            .Where(id => !myToggle.IsOn || player.ExistCollection(id))
            .OrderBy(id => !player.ExistCollection(id))
            .ThenBy(static id => id);
        myObjList.Fill([.. toys], NewItem, static (item, toy) => item.Init(RewardInfo.Find(toy)!));
    }

    CollectionItem NewItem()
    {
        var item = myPrefab.Obj.Copy<CollectionItem>(myGrid.Content);
        item.myBtn.Changed += _ =>
        {
            item.myBtn.SetQuietly(false);
            CharacterDetailPanel.Popup(item.Info.Id);
        };
        return item;
    }
}
