using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>A thing of the collection on its tile.</summary>
public sealed class CollectionItem : Component
{
    public Toggle myBtn;
    public Image myImage;
    public QualityMark myQuality;
    public Text myNameText, myPriceText;

    /// <summary>
    /// One of these tells how the player comes by the thing: he has it, he wears it, he can buy it, or it comes in chests.
    /// </summary>
    public SceneObject myOwnObj, myEquipObj, myCanBuyObj, myCannotBuyObj;
    public Image myPlayerItemTypeImage;
    public SceneObject myNewObj;

    public RewardInfo Info { get; private set; } = null!;

    /// <summary>Whether the player hasn't looked at the thing; a toy is new as long as one of its looks is.</summary>
    public bool IsNew => MeManager.MainPlayer!.NewCollections.Exists(id => id == Info.Id || IsSkinOfThis(id));

    bool IsSkinOfThis(int id) => Info.RewardType == RewardType.Character && RewardInfo.Find(id)?.CharacterId == Info.Id;

    public void Init(RewardInfo reward)
    {
        Info = reward;
        Obj.Name = $"{reward.Id}";
        myImage.Sprite = SpriteUtils.GetRewardSprite(reward);
        myQuality.Show(reward.Quality);
        // One dot alone looks like a button, and the colour says enough of what is common.
        myQuality.Obj.Active = reward.Quality > RewardQuality.White;
        myNameText.Content = LanguageManager.Instance.GetText(reward.Name);
        myPriceText.Content = reward.Price.ToString(CultureInfo.InvariantCulture);
        myPlayerItemTypeImage.Sprite = SpriteUtils.GetPlayerItemTypeSprite(reward.ItemType);
        Refresh();
    }

    /// <summary>Shows what the player has to do with the thing at present.</summary>
    public void Refresh()
    {
        var player = MeManager.MainPlayer!;
        var (own, worn) = (player.ExistCollection(Info.Id), player.IsInUse(Info));
        myEquipObj.Active = worn;
        myOwnObj.Active = own && !worn;
        myCanBuyObj.Active = !own && Info.CanBuy;
        myCannotBuyObj.Active = !own && !Info.CanBuy;
        myNewObj.Active = IsNew;
    }
}
