using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>The tile of a collection item.</summary>
public class CollectionItem : Component
{
    public Toggle myBtn;
    public Image myImage;
    public QualityMark myQuality;
    public Text myNameText, myPriceText;

    /// <summary>Exactly one of these is shown: the item is owned, equipped, for sale or only found in chests.</summary>
    public SceneObject myOwnObj, myEquipObj, myCanBuyObj, myCannotBuyObj;
    public Image myPlayerItemTypeImage;
    public SceneObject myNewObj;

    public RewardInfo Info { get; private set; } = null!;

    /// <summary>Whether the player hasn't viewed the item yet. A toy also counts as new while one of its skins is new.</summary>
    public bool IsNew => MeManager.MainPlayer!.NewCollections.Exists(id => id == Info.Id || IsSkinOfThis(id));

    bool IsSkinOfThis(int id) => Info.RewardType == RewardType.Character && RewardInfo.Find(id)?.CharacterId == Info.Id;

    public void Init(RewardInfo reward)
    {
        Info = reward;
        Obj.Name = $"{reward.Id}";
        myImage.Sprite = SpriteUtils.GetRewardSprite(reward);
        myQuality.Show(reward.Quality);
        // Common items show their quality only by colour, because a single dot would look like a button.
        myQuality.Obj.Active = reward.Quality > RewardQuality.White;
        myNameText.Content = LanguageManager.Instance.GetText(reward.Name);
        myPriceText.Content = reward.Price.ToString(CultureInfo.InvariantCulture);
        myPlayerItemTypeImage.Sprite = SpriteUtils.GetPlayerItemTypeSprite(reward.ItemType);
        Refresh();
    }

    /// <summary>Updates whether the item is owned, equipped, available or new.</summary>
    public void Refresh()
    {
        var player = MeManager.MainPlayer!;
        var (isOwned, isWorn) = (player.ExistCollection(Info.Id), player.IsInUse(Info));
        myEquipObj.Active = isWorn;
        myOwnObj.Active = isOwned && !isWorn;
        myCanBuyObj.Active = !isOwned && Info.CanBuy;
        myCannotBuyObj.Active = !isOwned && !Info.CanBuy;
        myNewObj.Active = IsNew;
    }
}
