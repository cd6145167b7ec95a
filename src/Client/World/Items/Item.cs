using Common;
using Engine;

namespace Client;

/// <summary>
/// An item that characters run over or pick up. The server reports which character has touched it, and the client calculates the effect by
/// the same rules.
/// </summary>
public abstract class Item : PickupObject, IBagAmountObject
{
    public MyEntityInfo myItemInfo;

    public event Action<IBagAmountObject>? OnAmountUpdated;

    public override int myClassId => myItemInfo.ClassId;
    public ItemEntity? myItemEntity => myEntity as ItemEntity;
    protected override SceneObject? GrassIdleTrigger => TriggerManager.Instance?.myItemGrassIdleTrigger;
    public int GetAmount() => myItemEntity!.Amount;

    public override void DoStart()
    {
        base.DoStart();
        if (MeManager.MainObserveCharacterId >= 0)
        {
            SetVisible(true);
            return;
        }
        SetVisible(IsVisibleToLocalPlayer());
        SubscribeToActions();
        GridTerrainGrassManager.Instance?.RegisterGrassIdle(this);
    }

    /// <summary>Some items are only visible to the character that left them, to its friends or to its enemies.</summary>
    bool IsVisibleToLocalPlayer()
    {
        var id = myItemEntity!.SourceInfo?.Id ?? 0;
        if (GameObjectManager.Instance?.Find<MyCharacter>(id) is not { } source) return true;
        return myItemEntity.ItemInfo.VisibleType switch
        {
            ItemVisibleType.Self => MeManager.MainCharacterEntity?.Id == id,
            ItemVisibleType.Enermy => MeManager.Faction != source.GetFaction(),
            ItemVisibleType.Friend => MeManager.Faction == source.GetFaction(),
            _ => true,
        };
    }

    public override void DoRemove(bool immediate)
    {
        base.DoRemove(immediate);
        UnsubscribeFromActions();
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(this);
        myActionAgent.OnRemove();
    }

    /// <summary>Called when a character has touched the item.</summary>
    public abstract void Touch(MyCharacter character);

    /// <summary>Consumes one use. After the last one, the item is removed if <paramref name="destroy"/> is set.</summary>
    public virtual void UpdateAmount(bool destroy, bool destroyImmediate)
    {
        var entity = myItemEntity!;
        if (entity.Amount < 1) return;
        if (entity.ConsumeUse() && destroy) EntityLifecycle.Remove(entity.Id, destroyImmediate);
        else OnAmountUpdated?.Invoke(this);
    }

    protected override void MyActionAgent_OnActionStart(SceneObject obj, BaseAction action)
    {
        if (action.myType == MyActionType.Catched) SetVisible(true);
        base.MyActionAgent_OnActionStart(obj, action);
    }
}
