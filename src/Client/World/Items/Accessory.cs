using Common;
using Engine;

namespace Client;

/// <summary>
/// An object that a character can wear or carry. It lies on the ground until a character puts it on. Then it is hidden, and an effect shows
/// it on the character.
/// </summary>
public abstract class Accessory : PickupObject, IBattleObject
{
    const int Health = 100;

    readonly Dictionary<MyActionType, SceneObject> myActionEffectDict = [];

    public MyEntityInfo myAccessoryInfo;

    /// <summary>Objects that are shown and hidden with the accessory.</summary>
    public List<SceneObject> myRenderObjs = [];

    /// <summary>The effect that shows the accessory on its wearer.</summary>
    public SceneObject? myWearEffect;

    /// <summary>The types of actions that have an effect.</summary>
    public List<MyActionType> myActionTypes = [];

    /// <summary>The effects that run during these actions, in the same order.</summary>
    public List<SceneObject> myEffects = [];

    public event Action<IBattleObject>? OnHpUpdated { add { } remove { } }

    /// <summary>The character that wears the accessory.</summary>
    public MyCharacter? myOwner { get; set; }

    public override int myClassId => myAccessoryInfo.ClassId;
    public AccessoryEntity? myAccessoryEntity => myEntity as AccessoryEntity;
    protected override SceneObject? GrassIdleTrigger => TriggerManager.Instance?.myAccessoryGrassIdleTrigger;

    public override void DoStart()
    {
        base.DoStart();
        if (myActionTypes.Count > 0 || myUseGlobalGrassIdleEffect) SubscribeToActions();
        GridTerrainGrassManager.Instance?.RegisterGrassIdle(this);
    }

    public override void DoRemove(bool immediate)
    {
        base.DoRemove(immediate);
        UnsubscribeFromActions();
        myActionAgent.Clear();
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(this);
    }

    public override void SetVisible(bool visible)
    {
        foreach (var obj in myRenderObjs) obj.Active = visible;
        base.SetVisible(visible);
    }

    public virtual void DoTakeOff() { }

    protected override void MyActionAgent_OnActionStart(SceneObject obj, BaseAction action)
    {
        BeginEffect(action.myType);
        base.MyActionAgent_OnActionStart(obj, action);
    }

    protected override void MyActionAgent_OnActionEnd(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (action != null && !myActionAgent.IsCurrentActionType(action.myType)) EndEffect(action.myType);
        base.MyActionAgent_OnActionEnd(obj, action, isBreak);
    }

    void BeginEffect(MyActionType type)
    {
        var i = myActionTypes.IndexOf(type);
        if (i < 0 || myActionEffectDict.GetValueOrDefault(type).IsAlive()) return;
        var effect = TriggerManager.Play(myEffects[i], Obj);
        if (effect != null) myActionEffectDict[type] = effect;
    }

    void EndEffect(MyActionType type)
    {
        if (myActionEffectDict.Remove(type, out var effect)) TriggerManager.EndTrigger(effect);
    }

    public MyGameObject GetObject() => this;
    public int GetFaction() => Const.WEAPON_FACTION;
    public int GetHp() => Health;

    public void HandleActionList(List<ActionEntity?> actionList)
    {
        foreach (var action in actionList.OfType<ActionEntity>()) myActionAgent.DoAction(action);
    }
}

public sealed class AccessoryNormal : Accessory;
public sealed class AccessoryActionList : Accessory;
public sealed class AccessoryBullet : Accessory;
public sealed class AccessoryC4Tool : Accessory;

public sealed class AccessoryMine : Accessory
{
    public AccessoryMineEntity? myAccessoryMimeEntity => myEntity as AccessoryMineEntity;
}
