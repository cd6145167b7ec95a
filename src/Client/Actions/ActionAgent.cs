using Common;
using Engine;

namespace Client;

public delegate void ActionDel(SceneObject obj, BaseAction action);
public delegate void ActionEndDel(SceneObject obj, BaseAction? action, bool isBreak);
public delegate void ActionStateChangedHandler(SceneObject obj);

/// <summary>
/// Runs the actions of one object. Starting an action ends all running ones that the exclusion tables don't allow alongside it. Event
/// handlers may start and end other actions.
/// </summary>
public sealed class ActionAgent : Component
{
    readonly Dictionary<MyActionType, int> myCurrentActionTypeDict = [];
    bool myActionStateChanged;

    public MyGameObject myObject;

    public event ActionDel? OnActionStart;
    public event ActionEndDel? OnActionEnd;

    /// <summary>Raised at most once per frame, after all updates.</summary>
    public event ActionStateChangedHandler? OnActionStateChanged;

    /// <summary>The entity's list of running actions.</summary>
    public ActionHandler? myHandler { get; set; }

    /// <summary>The running actions, oldest first.</summary>
    public List<BaseAction> myCurrentActionList { get; } = [];

    /// <summary>
    /// Returns the running action at an index, or null. Ending an action can end others, so loops that do this must check each index.
    /// </summary>
    BaseAction? GetRunningAction(int i) =>
        i < myCurrentActionList.Count && myCurrentActionList[i] is { IsEnd: false } action ? action : null;

    /// <summary>
    /// Whether the actions are being recreated because the server has resent the entity. Their visuals are removed and shown again, but
    /// one-time effects on other objects, health, anger or the entity's own fields are not repeated.
    /// </summary>
    public bool IsRebuilding { get; private set; }

    /// <summary>The entity that the actions change; null for an object outside a match.</summary>
    ActingEntity? Entity => myObject.myEntity as ActingEntity;

    // ---- starting

    public void DoAction(ActionEntity? entity)
    {
        if (entity == null || ActionUtils.CreateActionByEntity(entity, this) is not { } action) return;
        for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
        {
            if (GetRunningAction(i) is not { } running) continue;
            var behaviour = StateMutexManager.Instance.GetBehaviour(running.myType, action.myType);
            if (behaviour is not (ActionBehaviour.Immediate or ActionBehaviour.Discard or ActionBehaviour.Merge)) continue;
            running.myEndInfo = FindEndInfo(running, entity);
            if (running.myEndInfo != null) EndAction(running, true, action);
            else EndAction(running, false, null);
        }
        myHandler?.Actions.Add(entity);
        Start(action);
        myActionStateChanged = true;
    }

    static ActionEndInfo? FindEndInfo(BaseAction running, ActionEntity next)
    {
        foreach (var info in next.EndInfoList)
            if (info?.Cookie == running.myCookie) return info;
        return null;
    }

    /// <summary>
    /// Applies the action to the entity, then shows it. An action that fails to start is logged and ended; a disabled object shows nothing.
    /// </summary>
    void Start(BaseAction action)
    {
        ChangeTypeCount(action.myType, 1);
        myCurrentActionList.Add(action);
        if (Entity is { } entity) SafeInvoke.Run(() =>
        {
            if (IsRebuilding) action.myEntity.Hold(entity);
            else ActionRunner.ApplyBegin(entity, action.myEntity);
        });
        if (!this.IsEnabledInTree()) return;
        try { action.StartAction(); }
        catch (Exception error)
        {
            LogUtils.Error($"{action.GetType().Name} can't start on {Obj.Name}: {error}");
            EndAction(action, true, null);
        }
    }

    /// <summary>Recreates the running actions from the entity's list.</summary>
    public void RefreshActions()
    {
        IsRebuilding = true;
        try
        {
            var entities = myHandler?.Actions.ToArray() ?? [];
            for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
                if (GetRunningAction(i) is { } action) EndAction(action, false, null);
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
        if (myCurrentActionList.Remove(action)) ChangeTypeCount(action.myType, -1);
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
            else ActionRunner.ApplyEnd(entity, action.myEntity, nextAction?.myEntity.StartTime ?? GetEndTime(entity, action));
        });
    }

    /// <summary>
    /// Returns the end time of an action that no other action has replaced: now, or its scheduled end if that has passed.
    /// </summary>
    static long GetEndTime(ActingEntity entity, BaseAction action)
    {
        var scheduledEnd = ActionRunner.GetEndTime(entity, action.myEntity) ?? long.MaxValue;
        return Math.Min(TimeManager.Instance.ConfirmedTime, scheduledEnd);
    }

    /// <summary>
    /// Ends the actions linked to an ended one: the holder's, the held object's if this releases it, and all that require an action type
    /// which is no longer running.
    /// </summary>
    void EndDependentActions(BaseAction action)
    {
        if (IsRebuilding) return;
        EndLinkedAction(action.myEntity.Holder);
        if (action.myEntity.ReleasesHeld) EndLinkedAction(action.myEntity.Held);
        for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
        {
            if (GetRunningAction(i) is not { myEntity.RequiredType: { } requiredType } other) continue;
            if (!IsCurrentActionType(requiredType)) EndAction(other, true, null);
        }
    }

    void EndLinkedAction(LinkedAction? partner)
    {
        if (partner?.Resolve(Entity?.Game) is { Entity.WorldObject: IActionAgentObject other } found)
            other.GetActionAgent().EndActionByCookie(found.Action.Cookie);
    }

    /// <summary>
    /// Ends actions and changes their types as scheduled up to a match time. The server does the same before it sends a message with that
    /// time, so this must run before the message is processed.
    /// </summary>
    public void AdvanceTo(long time)
    {
        if (Entity is not { } entity) return;
        for (var i = myCurrentActionList.Count - 1; i >= 0; i--)
        {
            if (GetRunningAction(i) is not { } action) continue;
            if (ActionRunner.GetEndTime(entity, action.myEntity) is { } end && end <= time)
            {
                EndAction(action, true, null);
                myActionStateChanged = true;
            }
            else if (ActionRunner.GetTypeChange(entity, action.myEntity) is { } change && change.Time <= time)
                ActionChangeType(action, change.Type);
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
            if (GetRunningAction(i) is { } action && action.myType == actionType) EndAction(action, isBreak, null);
    }

    /// <summary>Ends all actions except those of the given types.</summary>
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
            if (myCurrentActionList.Remove(first)) ChangeTypeCount(first.myType, -1);
        }
    }

    /// <summary>
    /// Called when the object leaves the match. Its actions don't play their endings, but all entities involved are updated.
    /// </summary>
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

    public void ActionChangeType(BaseAction ba, MyActionType aType)
    {
        ChangeTypeCount(aType, 1);
        ChangeTypeCount(ba.myType, -1);
        ba.myEntity.ActionType = aType;
    }

    void ChangeTypeCount(MyActionType type, int change)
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
            if (GetRunningAction(i) is not { } action) continue;
            action.UpdateAction();
            if (action.IsEnd || !action.ShouldEnd() || HasFixedDuration(action)) continue;
            EndAction(action, true, null);
            myActionStateChanged = true;
        }
    }

    /// <summary>Whether the action ends only when its duration is over, on both client and server.</summary>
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

    // ---- queries

    /// <summary>Whether the running actions allow one of this type to start. Checked before the client predicts an action.</summary>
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

    // These return the oldest matching action.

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

    /// <summary>Returns the running action of a skill class, or null.</summary>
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
