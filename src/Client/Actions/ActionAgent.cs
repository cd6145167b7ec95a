using Common;
using Engine;

namespace Client;

public delegate void ActionDel(SceneObject obj, BaseAction action);
public delegate void ActionEndDel(SceneObject obj, BaseAction? action, bool isBreak);
public delegate void ActionStateChangedHandler(SceneObject obj);

/// <summary>
/// Runs the actions of an object. A new one takes the place of those that the tables of mutual exclusion don't let run beside it.
/// Whoever hears of starts and ends may start and end others.
/// </summary>
public sealed class ActionAgent : Component
{
    readonly Dictionary<MyActionType, int> myCurrentActionTypeDict = [];
    bool myActionStateChanged;

    public MyGameObject myObject;

    public event ActionDel? OnActionStart;
    public event ActionEndDel? OnActionEnd;

    /// <summary>Raised once a frame at most, after all updates.</summary>
    public event ActionStateChangedHandler? OnActionStateChanged;

    /// <summary>The records of the running actions, which belong to the entity.</summary>
    public ActionHandler? myHandler { get; set; }

    /// <summary>In the order in which they came.</summary>
    public List<BaseAction> myCurrentActionList { get; } = [];

    /// <summary>A running action by its place. Whoever ends them, the last first, finds none where an end has ended others, too.</summary>
    BaseAction? RunningAt(int i) => i < myCurrentActionList.Count && myCurrentActionList[i] is { IsEnd: false } action ? action : null;

    /// <summary>
    /// Whether the actions are being made anew from a fresh record. What an action shows is then undone and done again; what it did once
    /// to others, to health, anger or the record's own fields is not.
    /// </summary>
    public bool IsRebuilding { get; private set; }

    /// <summary>The record of the object, which the actions change; none for an object that belongs to no match.</summary>
    ActingEntity? Entity => myObject.myEntity as ActingEntity;

    // ---- starting

    public void DoAction(ActionEntity? entity)
    {
        if (entity == null || ActionUtils.CreateActionByEntity(entity, this) is not { } action) return;
        for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
        {
            if (RunningAt(i) is not { } running) continue;
            var behaviour = StateMutexManager.Instance.GetBehaviour(running.myType, action.myType);
            if (behaviour is not (ActionBehaviour.Immediate or ActionBehaviour.Discard or ActionBehaviour.Merge)) continue;
            running.myEndInfo = EndInfoFor(running, entity);
            if (running.myEndInfo != null) EndAction(running, true, action);
            else EndAction(running, false, null);
        }
        myHandler?.Actions.Add(entity);
        Start(action);
        myActionStateChanged = true;
    }

    static ActionEndInfo? EndInfoFor(BaseAction running, ActionEntity next)
    {
        foreach (var info in next.EndInfoList)
            if (info?.Cookie == running.myCookie) return info;
        return null;
    }

    /// <summary>
    /// Changes the records, then shows it. An action that can't start is told of and dropped; an object out of play shows nothing.
    /// </summary>
    void Start(BaseAction action)
    {
        Count(action.myType, 1);
        myCurrentActionList.Add(action);
        if (Entity is { } entity) SafeInvoke.Run(() =>
        {
            if (IsRebuilding) action.myEntity.Hold(entity);
            else ActionRunner.Open(entity, action.myEntity);
        });
        if (!this.IsEnabledInTree()) return;
        try { action.StartAction(); }
        catch (Exception error)
        {
            LogUtils.Error($"{action.GetType().Name} can't start on {Obj.Name}: {error}");
            EndAction(action, true, null);
        }
    }

    /// <summary>Makes the running actions anew from the records that the entity holds.</summary>
    public void RefreshActions()
    {
        IsRebuilding = true;
        try
        {
            var entities = myHandler?.Actions.ToArray() ?? [];
            for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
                if (RunningAt(i) is { } action) EndAction(action, false, null);
            if (myHandler == null) return;
            myHandler.Actions.Clear();
            foreach (var entity in entities)
            {
                if (entity == null || ActionUtils.CreateActionByEntity(entity, this) is not { } action) continue;
                myHandler.Actions.Add(entity);
                Start(action);
            }
        }
        finally { IsRebuilding = false; }
    }

    // ---- ending

    public void EndAction(BaseAction action, bool isBreak, BaseAction? nextAction)
    {
        if (action.IsEnd) return;
        myHandler?.Actions.Remove(action.myEntity);
        if (myCurrentActionList.Remove(action)) Count(action.myType, -1);
        ApplyEndToEntity(action, nextAction);
        try { action.EndAction(isBreak, nextAction); }
        catch (Exception error) { LogUtils.Error($"{action.GetType().Name} can't end on {Obj.Name}: {error}"); }
        FireActionEnd(action, isBreak);
        EndDependentActions(action);
    }

    void ApplyEndToEntity(BaseAction action, BaseAction? nextAction)
    {
        if (Entity is { } entity) SafeInvoke.Run(() =>
        {
            if (IsRebuilding) action.myEntity.Release(entity);
            else ActionRunner.Close(entity, action.myEntity, nextAction?.myEntity.StartTime ?? GetEndTime(entity, action));
        });
    }

    /// <summary>When something ended that nothing else has ended: now, or when its time was over.</summary>
    static long GetEndTime(ActingEntity entity, BaseAction action)
    {
        var due = ActionRunner.EndTime(entity, action.myEntity) ?? long.MaxValue;
        return Math.Min(TimeManager.Instance.ConfirmedTime, due);
    }

    /// <summary>With what is held ends the holding, at times the other way round, and with what something needs that itself.</summary>
    void EndDependentActions(BaseAction action)
    {
        if (IsRebuilding) return;
        EndLinkedAction(action.myEntity.Holder);
        if (action.myEntity.ReleasesHeld) EndLinkedAction(action.myEntity.Held);
        for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
        {
            if (RunningAt(i) is not { myEntity.RequiredType: { } needed } other) continue;
            if (!IsCurrentActionType(needed)) EndAction(other, true, null);
        }
    }

    void EndLinkedAction(LinkedAction? partner)
    {
        if (partner?.Resolve(Entity?.Game) is { Entity.WorldObject: IActionAgentObject other } found)
            other.GetActionAgent().EndActionByCookie(found.Action.Cookie);
    }

    /// <summary>Ends and changes what is due by a time of the match, as the server did before it said something at that time.</summary>
    public void AdvanceTo(long time)
    {
        if (Entity is not { } entity) return;
        for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
        {
            if (RunningAt(i) is not { } action) continue;
            if (ActionRunner.EndTime(entity, action.myEntity) is { } end && end <= time)
            {
                EndAction(action, true, null);
                myActionStateChanged = true;
            }
            else if (ActionRunner.TypeChange(entity, action.myEntity) is { } change && change.Time <= time) ActionChangeType(action, change.Type);
        }
    }

    public void EndActionByCookie(int cookie)
    {
        if (cookie >= 0 && GetActionByCookie(cookie) is { } action) EndAction(action, true, null);
    }

    public void EndActionByEndInfo(ActionEndInfo endInfo)
    {
        if (GetActionByCookie(endInfo.Cookie) is not { } action) return;
        action.myEndInfo = endInfo;
        EndAction(action, true, null);
    }

    public void EndActionByType(MyActionType actionType, bool isBreak)
    {
        for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
            if (RunningAt(i) is { } action && action.myType == actionType) EndAction(action, isBreak, null);
    }

    /// <summary>Ends all actions but those of some types.</summary>
    public void ClearBut(MyActionType[]? typeList)
    {
        var actions = myCurrentActionList.ToArray();
        for (var i = actions.Length - 1; i >= 0; i--)
            if (typeList == null || !typeList.Contains(actions[i].myType)) EndAction(actions[i], true, null);
    }

    public void ClearAction()
    {
        while (myCurrentActionList.Count > 0)
        {
            var first = myCurrentActionList[0];
            EndAction(first, true, null);
            if (myCurrentActionList.Remove(first)) Count(first.myType, -1);
        }
    }

    /// <summary>The object leaves the match: its actions show no end, but the records of all whom they concern change.</summary>
    public void OnRemove() => Clear();

    public void Clear()
    {
        var actions = myCurrentActionList.ToArray();
        myCurrentActionList.Clear();
        myCurrentActionTypeDict.Clear();
        for (var i = actions.Length - 1; i >= 0; i--)
        {
            myHandler?.Actions.Remove(actions[i].myEntity);
            ApplyEndToEntity(actions[i], null);
            actions[i].EndEffects();
            actions[i].ClearOnDestroy();
            FireActionEnd(actions[i], true);
            EndDependentActions(actions[i]);
        }
    }

    /// <summary>Lets a running action count as another type from now on.</summary>
    public void ActionChangeType(BaseAction ba, MyActionType aType)
    {
        Count(aType, 1);
        Count(ba.myType, -1);
        ba.myEntity.ActionType = aType;
    }

    void Count(MyActionType type, int change)
    {
        var count = myCurrentActionTypeDict.GetValueOrDefault(type) + change;
        if (count > 0) myCurrentActionTypeDict[type] = count;
        else myCurrentActionTypeDict.Remove(type);
    }

    // ---- each frame

    protected override void EachFrame()
    {
        AdvanceTo(TimeManager.Instance.ConfirmedTime);
        for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
        {
            if (RunningAt(i) is not { } action) continue;
            action.UpdateAction();
            if (action.IsEnd || !action.ShouldEnd() || HasFixedDuration(action)) continue;
            EndAction(action, true, null);
            myActionStateChanged = true;
        }
    }

    /// <summary>What has a time of its own ends by that alone, on both sides of the network.</summary>
    bool HasFixedDuration(BaseAction action) => Entity is { } entity && action.myEntity.GetDuration(entity) >= 0;

    protected override void LateFrame()
    {
        if (!myActionStateChanged) return;
        myActionStateChanged = false;
        OnActionStateChanged?.Invoke(Obj);
    }

    // ---- events

    public void FireActionStart(BaseAction action)
    {
        if (Obj.ActiveInTree) SafeInvoke.Raise(OnActionStart, listener => listener(Obj, action));
    }

    public void FireActionEnd(BaseAction? action, bool isBreak)
    {
        if (Obj.ActiveInTree) SafeInvoke.Raise(OnActionEnd, listener => listener(Obj, action, isBreak));
    }

    public void ClearListener()
    {
        OnActionStart = null;
        OnActionEnd = null;
        OnActionStateChanged = null;
    }

    protected override void WhenDestroyed() => ClearListener();

    // ---- questions

    /// <summary>Whether the running actions would let one of this type begin: asked before the client predicts it.</summary>
    public bool CanDoAction(MyActionType type) => this.IsEnabledInTree() && !IsDiscard(type);

    bool IsDiscard(MyActionType type)
    {
        foreach (var running in myCurrentActionTypeDict.Keys)
            if (StateMutexManager.Instance.GetBehaviour(running, type) == ActionBehaviour.Discard) return true;
        return false;
    }

    public bool IsCurrentActionType(MyActionType actionType) =>
        actionType == MyActionType.Idle ? IsCurrentIdle : myCurrentActionTypeDict.ContainsKey(actionType);

    public bool IsCurrentOnlyActionType(MyActionType actionType) =>
        IsCurrentActionType(actionType) && (actionType == MyActionType.Idle || myCurrentActionTypeDict.Count == 1);

    public int GetCurrentCountByActionType(MyActionType actionType) => myCurrentActionTypeDict.GetValueOrDefault(actionType);

    public bool IsCurrentIdle => myCurrentActionList.Count == 0;
    public bool IsCurrentDie => IsCurrentActionType(MyActionType.Die);
    public bool IsCurrentMove => IsCurrentActionType(MyActionType.Move);
    public bool IsCurrentMovableSkill => IsCurrentActionType(MyActionType.MovableSkill);
    public bool IsCurrentSkill => IsCurrentActionType(MyActionType.Skill) || IsCurrentMovableSkill;

    // These give the one that has run longest.

    public BaseAction? GetActionByType(MyActionType actionType)
    {
        foreach (var action in myCurrentActionList)
            if (action.myType == actionType) return action;
        return null;
    }

    public BaseAction? GetActionBySerType(SerializeType serType)
    {
        foreach (var action in myCurrentActionList)
            if (action.myEntity.SerializeType == serType) return action;
        return null;
    }

    /// <summary>The running skill of a class.</summary>
    public SkillAction? GetActionBySkillID(int skillId)
    {
        foreach (var action in myCurrentActionList)
            if (action is SkillAction skill && skill.GetSkillID() == skillId) return skill;
        return null;
    }

    public BaseAction? GetActionByCookie(int cookie)
    {
        foreach (var action in myCurrentActionList)
            if (action.myCookie == cookie) return action;
        return null;
    }

    public bool HasCookiePlaying(int cookie) => GetActionByCookie(cookie) != null;

    public T? GetAction<T>() where T : class
    {
        foreach (var action in myCurrentActionList)
            if (action is T wanted) return wanted;
        return null;
    }

    public List<T> GetActions<T>() where T : class => [.. myCurrentActionList.OfType<T>()];
}
