using Common;
using Engine;

namespace Client;

/// <summary>An item for sale. Its colours show whether the player can buy it, but the server decides.</summary>
public sealed class GoodsIcon : Component
{
    int myClassID;
    bool canBuy;

    public int myStoreID { get; private set; }

    public Image myIcon;
    public Text myPrice;
    public Text? myName;
    public Base.Colour myDisableColor, myEnableColor;

    /// <summary>Opacity of the icon when the item can't be bought.</summary>
    public float myDisableOpacity = 1;
    public SceneObject myClickArea;
    public UISound? myBoughtSound, myRefusedSound;

    protected override void WhenCreated() => myClickArea.WhenClicked(Buy);

    void Buy()
    {
        if (!canBuy) myRefusedSound?.Play();
        OperBuyItem.DoOperation(myStoreID, myClassID, () =>
        {
            myBoughtSound?.Play();
            Refresh();
        });
    }

    protected override void WhenEnabled()
    {
        if (MeManager.MainCharacterEntity is { } me) this.Listen(me, nameof(me.OnMoneyUpdated), Refresh);
    }

    public void Init(int storeId, int classId)
    {
        (myStoreID, myClassID) = (storeId, classId);
        myIcon.Sprite = SpriteUtils.GetEntitySprite(classId);
        Refresh();
    }

    // Not every reason why the player can't buy the item raises an event when it ends. For example, the player may take off the same hat.
    protected override void EachFrame()
    {
        if (MeManager.MainCharacterEntity is not { } me || MeManager.MainGame?.Find<StoreEntity>(myStoreID) is not { } store) return;
        var canBuyNow = store.CanBuy(me, myClassID) == 0;
        if (canBuyNow != canBuy) RefreshTextColor(store);
    }

    public void Refresh()
    {
        if (this.IsAlive() && MeManager.MainGame?.Find<StoreEntity>(myStoreID) is { } store) RefreshTextColor(store);
    }

    public void RefreshTextColor(StoreEntity store)
    {
        if (MeManager.MainCharacterEntity is not { } me) return;
        canBuy = store.CanBuy(me, myClassID) == 0;
        myIcon.Colour = Base.Colour.White.WithAlpha(canBuy ? 1 : myDisableOpacity);
        myPrice.Content = $"{store.GetPrice(myClassID)}";
        myName?.Content = LanguageManager.Instance.GetText(GameEntityManager.Instance.GetEntityInfo(myClassID)!.Name);
        myPrice.Colour = canBuy ? myEnableColor : myDisableColor;
        myName?.Colour = myPrice.Colour;
    }
}
