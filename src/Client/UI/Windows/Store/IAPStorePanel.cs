using Common;
using Engine;

namespace Client;

/// <summary>A shop with packs of diamonds. They can't be bought: a click only shows a message.</summary>
public sealed class IAPStorePanel : Component
{
    /// <summary>The packs, in the order of <see cref="Const.IAP_PRODUCT_INFO"/>.</summary>
    public List<IAPStoreItem> myItems;

    public static void Popup() => WindowManager.Open<IAPStorePanel>().Init();

    public void Init()
    {
        foreach (var (item, (product, diamonds)) in myItems.Zip(Const.IAP_PRODUCT_INFO))
        {
            item.Init(product, diamonds);
            item.OnPurchase -= HandleOnPurchase;
            item.OnPurchase += HandleOnPurchase;
        }
    }

    static void HandleOnPurchase(string product) => MessageDialog.PopupTranslated("msg_iap_store_deactive");
}

/// <summary>Hides its object if the server doesn't sell diamonds.</summary>
public sealed class ShopOnly : Component
{
    protected override void WhenEnabled() => Obj.Active = ChannelManager.Instance.Config.SellsDiamonds;
}

/// <summary>A button that opens the shop.</summary>
public sealed class PlayerDiamondBtn : Component
{
    protected override void WhenCreated() => Obj.WhenClicked(IAPStorePanel.Popup);
}
