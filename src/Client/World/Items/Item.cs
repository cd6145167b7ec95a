using Common;
using Engine;

namespace Client;

/// <summary>
/// A thing to run over or to pick up. The server says who has touched it; what that does, the client works out by the same rules.
/// </summary>
public abstract class Item : PickupObject, IBagAmountObject
{
    public MyEntityInfo myItemInfo;

    public event Action? OnAmountUpdated;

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
        Follow();
        GridTerrainGrassManager.Instance?.RegisterGrassIdle(this);
    }

    /// <summary>Some are only seen by who has left them, by his friends or by his enemies.</summary>
    bool IsVisibleToLocalPlayer()
    {
        var id = myItemEntity!.SourceInfo?.Id ?? 0;
        if (GameObjectManager.Instance?.Find<MyCharacter>(id) is not { } source) return true;
        return myItemEntity.ItemInfo.VisibleType switch
        {
            ItemVisibleType.Self => MeManager.MainCharacter?.myEntity?.Id == id,
            ItemVisibleType.Enermy => MeManager.Faction != source.GetFaction(),
            ItemVisibleType.Friend => MeManager.Faction == source.GetFaction(),
            _ => true,
        };
    }

    public override void DoRemove(bool immediate)
    {
        base.DoRemove(immediate);
        Unfollow();
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(this);
        myActionAgent.OnRemove();
    }

    /// <summary>A character has touched it.</summary>
    public abstract void Touch(MyCharacter character);

    /// <summary>One use is taken; with the last one the item may vanish.</summary>
    public virtual void UpdateAmount(bool destroy, bool destroyImmediate)
    {
        var entity = myItemEntity!;
        if (entity.Amount < 1) return;
        if (entity.ConsumeUse() && destroy) EntityLifecycle.Remove(entity.Id, destroyImmediate);
        else OnAmountUpdated?.Invoke();
    }

    protected override void MyActionAgent_OnActionStart(SceneObject obj, BaseAction action)
    {
        if (action.myType == MyActionType.Catched) SetVisible(true);
        base.MyActionAgent_OnActionStart(obj, action);
    }
}
