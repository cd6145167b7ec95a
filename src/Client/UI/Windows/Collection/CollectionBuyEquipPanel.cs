using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>The buttons for buying and equipping a collection item. They also update when another panel changes the same item.</summary>
public sealed class CollectionBuyEquipPanel : PlayerUIBase
{
    public Button myBuyBtn, myEquipBtn;
    public Text myPriceText;
    public Image myPlayerItemImage;

    /// <summary>Shown instead of a button if the player owns the item, has equipped it, or can't buy it.</summary>
    public SceneObject myOwnObj, myEquipedObj, myCannotBuyObj;

    /// <summary>Plays an animation if the player can't afford the item.</summary>
    public Animator myAnimator;
    public string myIdleAnim = "stay", myMoneyNotEnoughAnim = "money";

    RewardInfo? myInfo;

    public event Action? OnBought;

    protected override void WhenCreated()
    {
        myBuyBtn.Clicked += Buy;
        myEquipBtn.Clicked += () => OperPlayerCollectionEquip.DoOperation(myInfo!.Id);
    }

    protected override void HandlePlayerUpdate() => Refresh();

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnCollectionActive), Refresh);
        this.Listen(player, nameof(player.OnCollectionEquip), Refresh);
    }

    public void Init(RewardInfo reward)
    {
        myInfo = reward;
        myPriceText.Content = reward.Price.ToString(CultureInfo.InvariantCulture);
        myPlayerItemImage.Sprite = SpriteUtils.GetPlayerItemTypeSprite(reward.ItemType);
        // Removes a warning about the price of the previous item.
        myAnimator.Play(myIdleAnim);
        Refresh();
    }

    void Refresh()
    {
        if (myInfo == null) return;
        var visibleControl = GetControlFor(myInfo, MeManager.MainPlayer!);
        SceneObject[] controls = [myBuyBtn.Obj, myEquipBtn.Obj, myOwnObj, myEquipedObj, myCannotBuyObj];
        foreach (var control in controls) control.Active = control == visibleControl;
    }

    /// <summary>Returns the button that applies to an item, or the object that replaces it.</summary>
    SceneObject GetControlFor(RewardInfo item, Player player)
    {
        var isOwned = player.ExistCollection(item.Id);
        if (!isOwned) return item.CanBuy ? myBuyBtn.Obj : myCannotBuyObj;
        if (!player.CanUse(item)) return myOwnObj;
        return player.IsInUse(item) ? myEquipedObj : myEquipBtn.Obj;
    }

    void Buy()
    {
        if (MeManager.MainPlayer!.PlayerItemGet(myInfo!.ItemType) < myInfo.Price) myAnimator.Play(myMoneyNotEnoughAnim);
        else OperPlayerCollectionActive.DoOperation(myInfo.Id, (_, _) => OnBought?.Invoke());
    }
}
