using Common;
using Engine;

namespace Client;

/// <summary>All toys at a glance, those of the player first. Each tells more about itself.</summary>
public sealed class CharacterListPanel : PlayerUIBase
{
    public CollectionItem myPrefab;
    public ScrollView myGrid;

    /// <summary>Leaves out those that he doesn't have.</summary>
    public Toggle myToggle;

    readonly List<CollectionItem> myObjList = [];

    protected override void WhenCreated() => myToggle.Changed += _ => Refresh();

    protected override void Follow(Player player)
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
            CharacterDetailPanel.Popup(item.Info.Id, item.Info.Id);
        };
        return item;
    }
}
