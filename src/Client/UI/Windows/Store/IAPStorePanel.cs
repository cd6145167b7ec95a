using Common;
using Engine;

namespace Client;

/// <summary>A shop with packs of diamonds. They can't be bought: a click only shows a message.</summary>
public sealed class IAPStorePanel : Component
{
    /// <summary>The packs, in the order of <see cref="Const.IAP_PRODUCT_INFO"/>.</summary>
    public List<IAPStoreItem> myItems;

    protected override void WhenCreated()
    {
        foreach (var (item, (product, diamonds)) in myItems.Zip(Const.IAP_PRODUCT_INFO))
        {
            item.Init(product, diamonds);
            item.myBtn.Clicked += static () => MessageDialog.PopupTranslated("msg_iap_store_deactive");
        }
    }
}

/// <summary>Hides its object if the server doesn't sell diamonds.</summary>
public sealed class ShopOnly : Component
{
    protected override void WhenEnabled() => Obj.Active = ChannelManager.Instance.Config.SellsDiamonds;
}

public sealed class IAPStoreItem : Component
{
    public Button myBtn;
    public Text myName, myPriceText;

    public void Init(string product, int quantity)
    {
        myName.Content = LanguageManager.Instance.FormatText(product + "_name", quantity);
        myPriceText.Content = LanguageManager.Instance.GetText(product + "_price");
    }
}
