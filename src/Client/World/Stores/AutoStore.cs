using Common;
using Engine;

namespace Client;

/// <summary>Offers one object at a time. The colour of the price shows whether the player can buy it.</summary>
public class AutoStore : Store
{
    SceneObject? myGo, myTrigger;
    CharacterEntity? customer;

    public MyEntityInfo myStoreInfo;

    /// <summary>The position and rotation of the goods. If null, weapons float as they do at a spawn point.</summary>
    public SceneObject? myCounter;

    /// <summary>The price.</summary>
    public WorldText? myText;
    public Base.Colour myEnableColor = Base.Colour.White, myDisableColor = Base.Colour.Parse("#FF6A55");

    /// <summary>Fills up until the next goods are delivered.</summary>
    public UVAnimation? myUVAnimation;

    public override int myClassId => myStoreInfo.ClassId;
    public AutoStoreEntity? myStoreEntity => myEntity as AutoStoreEntity;

    /// <summary>The class of the goods on offer, or 0 if there are none.</summary>
    int OfferedClassId => myStoreEntity!.OfferedClassId;

    protected override void WhenStarted()
    {
        this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), HandleOnCharacterUpdated);
        HandleOnCharacterUpdated(null, MeManager.MainCharacter);
    }

    protected virtual void HandleOnCharacterUpdated(MyCharacter? preChar, MyCharacter? postChar)
    {
        customer?.OnMoneyUpdated -= MoneyUpdated;
        customer = MeManager.MainCharacterEntity;
        customer?.OnMoneyUpdated += MoneyUpdated;
        UpdateCanBuy();
    }

    void MoneyUpdated(CharacterEntity character) => UpdateCanBuy();

    void UpdateCanBuy()
    {
        if (myText != null && myStoreEntity != null) myText.Colour = CanBuy() ? myEnableColor : myDisableColor;
    }

    /// <summary>Whether the player has enough money for the goods and belongs to the right side.</summary>
    public bool CanBuy()
    {
        var faction = myStoreEntity!.StoreInfo.Faction;
        if (faction >= 0 && faction != MeManager.Faction) return false;
        return customer?.Money >= myStoreEntity.GetPrice();
    }

    public override void ShowGoods()
    {
        if (OfferedClassId < 1) return;
        RemoveGoods();
        var counter = myCounter ?? Obj;
        myGo = GameObjectManager.Instance?.InstantiteModel(OfferedClassId, counter.Position, counter.Rotation);
        var weapon = myGo?.Get<Weapon>();
        if (myCounter == null && weapon != null) ShowFloating(weapon);
        // Free goods show no price.
        var price = myStoreEntity!.GetPrice();
        myText?.Content = price > 0 ? $"{price}" : "";
        UpdateCanBuy();
    }

    void ShowFloating(Weapon weapon)
    {
        if (GameEntityManager.Instance.GetEntityInfo(OfferedClassId) is not WeaponInfo info) return;
        weapon.Obj.Position = Obj.ToWorld(info.SpawnOffset);
        weapon.Obj.Rotation = Obj.Rotation * Base.Space.Rotation(info.SpawnRotation);
        myTrigger = TriggerManager.Play(weapon.mySpawnTrigger, weapon.Obj);
    }

    void RemoveGoods()
    {
        TriggerManager.EndTrigger(myTrigger);
        myGo?.Destroy();
        (myTrigger, myGo) = (null, null);
        myText?.Content = "";
    }

    public override void Buy(MyCharacter character, int goodsId)
    {
        RemoveGoods();
        if (myUVAnimation == null || myStoreEntity?.StoreInfo is not AutoStoreInfo { DeliveryInterval: > 0 } info) return;
        myUVAnimation.mySpeed = new(1 / info.DeliveryInterval);
        myUVAnimation.Reset();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        RemoveGoods();
        customer?.OnMoneyUpdated -= MoneyUpdated;
    }
}
