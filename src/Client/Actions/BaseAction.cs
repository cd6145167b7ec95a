using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows one running action of an object, such as a walk, a skill or a status. The server decides what runs; the object's
/// <see cref="ActionAgent"/> starts, updates and ends it.
/// </summary>
/// <remarks>
/// Rules for subclasses:
/// 1. A class is found by its name: MoveAction shows MoveActionEntity. Effects on health or weapons belong in that entity, never here.
/// 2. An action with a fixed duration ends only by match time; <see cref="myShouldEnd"/> ends only actions without one.
/// 3. An action may start late, so compute from the entity's StartTime. If <see cref="ActionAgent.IsRebuilding"/> is set, the player has
///    already seen the action start, so skip one-time sounds and effects.
/// 4. Start effects that last as long as the action with <see cref="AddEffects"/>; they end automatically.
/// 5. When the object leaves the match, <see cref="ClearOnDestroy"/> is called instead of <see cref="EndImpl"/>: unsubscribe from events in
///    both.
/// 6. If <see cref="HasExpired"/> is true when a movement ends, leave its object at the entity's end position, even if an obstacle stopped
///    it on this client.
/// </remarks>
public class BaseAction
{
    public ActionEntity myEntity;

    /// <summary>Set by an action that has finished, so that the agent ends it.</summary>
    protected bool myShouldEnd;

    protected bool myInited;
    bool myStarted;
    readonly List<SceneObject?> myEffects = [];

    /// <summary>How the server ended the action; null if it ended otherwise.</summary>
    public ActionEndInfo? myEndInfo;

    public MyGameObject myObject { get; set; }
    public ActionAgent myActionAgent { get; set; }
    public float SpeedScale { get; set; } = 1;

    public MyActionType myType => myEntity.ActionType;

    /// <summary>ID by which client and server refer to this action.</summary>
    public int myCookie => myEntity.Cookie;

    public bool IsEnd { get; private set; }

    /// <summary>Whether the action has run for its full duration, by match time, rather than being interrupted.</summary>
    protected bool HasExpired =>
        myObject.myEntity is ActingEntity entity && ActionRunner.GetEndTime(entity, myEntity) <= TimeManager.Instance.ConfirmedTime;

    /// <summary>Frame time in seconds, scaled by the action's speed.</summary>
    protected float DeltaTimeScaled => SpeedScale * Engine.Time.Delta;

    /// <summary>Returns the object that shows an entity, or null if there is none of this type.</summary>
    protected static T? Find<T>(int id) where T : class => GameObjectManager.Instance?.Find<T>(id);

    /// <summary>Identifies the action in log messages.</summary>
    string LogName => $"type = {myEntity?.ActionType} object = {myObject?.Obj.Name}";

    public void Init(ActionEntity entity, MyGameObject mgo, ActionAgent actionAgent)
    {
        myEntity = entity;
        myObject = mgo;
        myActionAgent = actionAgent;
        myInited = true;
        AwakeImpl();
    }

    public void StartAction()
    {
        if (!myInited) LogUtils.Error($"action not inited while start, {LogName}");
        if (myStarted) LogUtils.Error($"action started while start, {LogName}");
        myStarted = true;
        StartImpl();
        myActionAgent.FireActionStart(this);
    }

    public void UpdateAction()
    {
        if (myStarted && !myShouldEnd) UpdateImpl();
    }

    /// <summary>Only called by the agent.</summary>
    /// <param name="isBreak">False if another action silently replaced this one.</param>
    /// <param name="nextAction">The new action that ended this one, if any.</param>
    public void EndAction(bool isBreak, BaseAction? nextAction)
    {
        if (!myInited)
        {
            LogUtils.Error($"action not inited while end, {LogName}");
            return;
        }
        var isShown = myStarted;
        myInited = myStarted = false;
        IsEnd = true;
        if (!isShown) return;
        EndEffects();
        EndImpl(isBreak, nextAction);
    }

    /// <summary>Ties effects to the action, so that they end with it, however it ends. Nulls are ignored.</summary>
    protected void AddEffects(params ReadOnlySpan<SceneObject?> effects) => myEffects.AddRange(effects);

    /// <summary>Ends the effects tied to the action, possibly before the action itself ends.</summary>
    public void EndEffects()
    {
        foreach (var effect in myEffects) TriggerManager.EndTrigger(effect);
        myEffects.Clear();
    }

    protected virtual void AwakeImpl() { }
    protected virtual void StartImpl() { }
    protected virtual void UpdateImpl() { }

    /// <summary>Called instead of <see cref="EndImpl"/> when the object leaves the match.</summary>
    public virtual void ClearOnDestroy() { }

    /// <summary>Moves the object to its end position if the server sent one.</summary>
    protected virtual void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myEndInfo is not PosActionEndInfo end) return;
        myObject.SetPosition(end.Pos);
        myObject.Obj.Rotation = end.Rot;
    }

    public virtual bool ShouldEnd() => myShouldEnd;
}
