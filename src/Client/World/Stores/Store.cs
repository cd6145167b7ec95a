using Common;
using Engine;

namespace Client;

/// <summary>Sells things in a match. The server decides each sale.</summary>
public abstract class Store : MyGameObject
{
    /// <summary>Turns its front to whoever looks, wherever the store stands: the goods shall be seen.</summary>
    public SceneObject? myFront;

    public override void DoStart()
    {
        base.DoStart();
        myFront?.Rotation = Base.Space.Rotation(0, FollowCameraController.Instance?.mySetting.yaw ?? 180, 0);
    }

    /// <summary>A character has bought something.</summary>
    public virtual void Buy(MyCharacter character, int goodsId) { }
}

/// <summary>Shows one thing at a time with its price, in a colour that tells whether the player can pay it.</summary>
public class AutoStore : Store
{
    SceneObject? myGo, myTrigger;
    CharacterEntity? customer;

    public MyEntityInfo myStoreInfo;

    /// <summary>Where and how the goods lie. Without one, weapons stand there as at a spawn point.</summary>
    public SceneObject? myCounter;

    /// <summary>The price.</summary>
    public WorldText? myText;
    public Base.Colour myEnableColor = Base.Colour.White, myDisableColor = Base.Colour.Parse("#FF6A55");

    /// <summary>Fills while the next goods are on their way.</summary>
    public UVAnimation? myUVAnimation;

    public override int myClassId => myStoreInfo.ClassId;
    public AutoStoreEntity? myStoreEntity => myEntity as AutoStoreEntity;

    /// <summary>The class of what is on offer; 0 for none.</summary>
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

    bool CanBuy()
    {
        var side = myStoreEntity!.StoreInfo.Faction;
        if (side >= 0 && side != MeManager.Faction) return false;
        return customer?.Money >= myStoreEntity.GetPrice();
    }

    public override void ShowGoods()
    {
        if (OfferedClassId < 1) return;
        RemoveGoods();
        var counter = myCounter ?? Obj;
        myGo = GameObjectManager.Instance?.InstantiteModel(OfferedClassId, counter.Position, counter.Rotation);
        var weapon = myGo?.Get<Weapon>();
        if (myCounter == null && weapon != null) LetFloat(weapon);
        // What costs nothing needs no price.
        var price = myStoreEntity!.GetPrice();
        myText?.Content = price > 0 ? $"{price}" : "";
        UpdateCanBuy();
    }

    void LetFloat(Weapon weapon)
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

/// <summary>Offers anything of a catalogue; its colour tells whom it serves.</summary>
public sealed class AutoStoreInType : AutoStore
{
    public Renderer[] myRenderer = [];

    public AutoStoreInTypeEntity? myStoreInTypeEntity => myEntity as AutoStoreInTypeEntity;

    protected override void HandleOnCharacterUpdated(MyCharacter? preChar, MyCharacter? postChar)
    {
        base.HandleOnCharacterUpdated(preChar, postChar);
        if (postChar == null) return;
        var colour = myStoreEntity!.StoreInfo.Faction == MeManager.Faction ? myEnableColor : myDisableColor;
        foreach (var renderer in myRenderer)
            if (renderer.Material is { } material) material.SetColour("_TintColor", colour.WithAlpha(material.GetColour("_TintColor").A));
    }
}
