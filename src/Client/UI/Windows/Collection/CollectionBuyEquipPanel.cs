using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>What the player can do with a thing: buy it, put it on, or neither. Two of them can be open for the same thing.</summary>
public sealed class CollectionBuyEquipPanel : PlayerUIBase
{
    /// <summary>The last one leads to the toy that a look is for.</summary>
    public Button myBuyBtn, myEquipBtn, myNeedBtn;
    public Text myPriceText;
    public Image myPlayerItemImage;

    /// <summary>Shown in place of a button: he has it, he wears it, it isn't sold.</summary>
    public SceneObject myOwnObj, myEquipedObj, myCannotBuyObj;

    /// <summary>Says so when the player has too little money.</summary>
    public Animator myAnimator;
    public string myIdleAnim = "stay", myMoneyNotEnoughAnim = "money";

    RewardInfo? myInfo;

    public event Action? OnBought;

    /// <summary>Raised when he wants the toy first, for which a look is.</summary>
    public event Action? OnToyRequested;

    protected override void WhenCreated()
    {
        myBuyBtn.Clicked += Buy;
        myNeedBtn.Clicked += () => OnToyRequested?.Invoke();
        myEquipBtn.Clicked += () => OperPlayerCollectionEquip.DoOperation(myInfo!.Id);
    }

    protected override void Follow(Player player)
    {
        this.Listen(player, nameof(player.OnCollectionActive), Refresh);
        this.Listen(player, nameof(player.OnCollectionEquip), Refresh);
    }

    public void Init(RewardInfo reward)
    {
        myInfo = reward;
        myPriceText.Content = reward.Price.ToString(CultureInfo.InvariantCulture);
        myPlayerItemImage.Sprite = SpriteUtils.GetPlayerItemTypeSprite(reward.ItemType);
        // What was said of the last thing may not be true of this one.
        myAnimator.Play(myIdleAnim);
        Refresh();
    }

    void Refresh()
    {
        if (myInfo == null) return;
        var shown = GetControlFor(myInfo, MeManager.MainPlayer!);
        SceneObject[] all = [myBuyBtn.Obj, myEquipBtn.Obj, myOwnObj, myEquipedObj, myCannotBuyObj, myNeedBtn.Obj];
        foreach (var one in all) one.Active = one == shown;
    }

    /// <summary>The button for what the player can do with a thing, or what stands in its place.</summary>
    SceneObject GetControlFor(RewardInfo thing, Player player)
    {
        var isOwn = player.ExistCollection(thing.Id);
        if (!isOwn && !thing.CanBuy) return myCannotBuyObj;
        if (thing.RewardType == RewardType.CharacterSkin && !player.ExistCollection(thing.CharacterId)) return myNeedBtn.Obj;
        if (!isOwn) return myBuyBtn.Obj;
        if (!player.CanUse(thing)) return myOwnObj;
        return player.IsInUse(thing) ? myEquipedObj : myEquipBtn.Obj;
    }

    void Buy()
    {
        if (MeManager.MainPlayer!.PlayerItemGet(myInfo!.ItemType) < myInfo.Price) myAnimator.Play(myMoneyNotEnoughAnim);
        else OperPlayerCollectionActive.DoOperation(myInfo.Id, (_, _) => OnBought?.Invoke());
    }
}
