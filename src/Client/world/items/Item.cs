using Common;
using Engine;

namespace Client;

/// <summary>A thing to run over or to pick up. The server says who has touched it; what that does, the client works out by the same rules.</summary>
public abstract class Item : MyGameObject, IActionAgentObject, IBagAmountObject
{
    bool myVisible = true;
    SceneObject? myGrassIdleEffectIns;

    public MyEntityInfo myItemInfo;
    public ActionAgent myActionAgent;
    public List<Renderer> myRenderers;
    public bool myUseGlobalGrassIdleEffect = true;

    public event Action? OnAmountUpdated;

    public override int myClassId => myItemInfo.ClassId;
    public ItemEntity? myItemEntity => myEntity as ItemEntity;
    public override bool Visible => myVisible;
    public ActionAgent GetActionAgent() => myActionAgent;
    public int GetAmount() => myItemEntity!.Amount;

    public override void DoStart()
    {
        base.DoStart();
        if (MeManager.MainObserveCharacterId >= 0)
        {
            SetVisible(true);
            return;
        }
        SetVisible(IsForMe());
        Unfollow();
        myActionAgent.OnActionStart += MyActionAgent_OnActionStart;
        myActionAgent.OnActionEnd += MyActionAgent_OnActionEnd;
        // waits for GridTerrainGrassManager: RegisterGrassIdle
    }

    /// <summary>Some are only seen by who has left them, by his friends or by his enemies.</summary>
    bool IsForMe()
    {
        var id = myItemEntity!.SourceInfo?.Id ?? 0;
        if (GameObjectManager.Instance?.GetObject(id) is not MyCharacter source) return true;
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
        // waits for GridTerrainGrassManager: UnregisterGrassIdle
        myActionAgent.OnRemove();
    }

    void Unfollow()
    {
        myActionAgent.OnActionStart -= MyActionAgent_OnActionStart;
        myActionAgent.OnActionEnd -= MyActionAgent_OnActionEnd;
    }

    public void SetVisible(bool visible)
    {
        if (visible == myVisible) return;
        myVisible = visible;
        foreach (var renderer in myRenderers)
            if (renderer.IsAlive()) renderer.Enabled = visible;
        FireVisibleUpdated();
    }

    /// <summary>A character has touched it.</summary>
    public abstract void Touch(MyCharacter character);

    /// <summary>One use is taken; with the last one the item may vanish.</summary>
    public virtual void UpdateAmount(bool destroy, bool destroyImmediate)
    {
        var entity = myItemEntity!;
        if (entity.Amount < 1) return;
        entity.Amount--;
        if (entity.Amount >= 1 || !destroy)
        {
            OnAmountUpdated?.Invoke();
            return;
        }
        EntityPresence.Remove(entity.Id, destroyImmediate);
    }

    void MyActionAgent_OnActionStart(SceneObject obj, BaseAction action)
    {
        if (action.myType == MyActionType.Catched) SetVisible(true);
        // waits for GridTerrainGrassManager: UnregisterGrassIdle
    }

    void MyActionAgent_OnActionEnd(SceneObject obj, BaseAction? action, bool isBreak)
    {
        // waits for GridTerrainGrassManager: RegisterGrassIdle
    }

    /// <summary>In grass an effect tells where it lies.</summary>
    public void DoGrassIdleEffect()
    {
        if (myUseGlobalGrassIdleEffect && !myGrassIdleEffectIns.IsAlive() && myActionAgent.IsCurrentIdle)
            myGrassIdleEffectIns = TriggerManager.ExecuteTrigger(TriggerManager.Instance?.myItemGrassIdleTrigger, Obj, Obj);
    }

    public void RemoveGrassIdleEffect()
    {
        TriggerManager.EndTrigger(myGrassIdleEffectIns);
        myGrassIdleEffectIns = null;
    }
}
