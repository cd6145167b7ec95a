using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows one running action of an object: a walk, a skill, a status. The server decides what runs; the object's <see cref="ActionAgent"/>
/// starts, updates and ends it.
/// </summary>
/// <remarks>
/// For whoever writes one:
/// 1. It is found by its name: MoveAction shows the record MoveActionEntity. What that does to health or weapons stands there, never here.
/// 2. A record with a length ends by the clock of the match alone; <see cref="myShouldEnd"/> ends only those without one.
/// 3. It may begin late: reckon from the record's StartTime. While the agent <see cref="ActionAgent.IsRebuilding"/>, everything is made
///    anew for somebody who has seen it already, so what is heard or seen once stays away.
/// 4. An effect that lasts as long as the action begins with <see cref="AddEffects"/>, and ends by itself.
/// 5. When its object leaves the match, <see cref="ClearOnDestroy"/> comes in place of <see cref="EndImpl"/>: stop listening in both.
/// 6. A motion that <see cref="HasExpired"/> leaves its object where the record says, whatever has stood in the way here.
/// </remarks>
public class BaseAction
{
    public ActionEntity myEntity;

    /// <summary>The action itself has finished its work: the agent then ends it.</summary>
    protected bool myShouldEnd;

    protected bool myInited;
    bool myStarted;
    readonly List<SceneObject?> myEffects = [];

    /// <summary>How the server ended the action; none if it ended otherwise.</summary>
    public ActionEndInfo? myEndInfo;

    public MyGameObject myObject { get; set; }
    public ActionAgent myActionAgent { get; set; }
    public float SpeedScale { get; set; } = 1;

    public MyActionType myType => myEntity.ActionType;

    /// <summary>The number by which client and server name this action.</summary>
    public int myCookie => myEntity.Cookie;

    public bool IsEnd { get; private set; }

    /// <summary>Whether its time is over, by the clock of the match, rather than that something has ended it.</summary>
    protected bool HasExpired =>
        myObject.myEntity is ActingEntity entity && ActionRunner.EndTime(entity, myEntity) <= TimeManager.Instance.ConfirmedTime;

    /// <summary>Seconds of this frame for what the action moves.</summary>
    protected float DeltaTimeScaled => SpeedScale * Engine.Time.Delta;

    /// <summary>What shows an entity of the match, if it is of a kind.</summary>
    protected static T? Find<T>(int id) where T : class => GameObjectManager.Instance?.Find<T>(id);

    /// <summary>For the log.</summary>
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

    /// <summary>Only the agent calls it.</summary>
    /// <param name="isBreak">Whether something ended the action, rather than that another quietly took its place.</param>
    /// <param name="nextAction">The new action that ended this one.</param>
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

    /// <summary>Lets effects last as long as the action, whatever ends that. None is fine.</summary>
    protected void AddEffects(params ReadOnlySpan<SceneObject?> effects) => myEffects.AddRange(effects);

    /// <summary>Ends the effects that accompany the action, perhaps before its own end.</summary>
    public void EndEffects()
    {
        foreach (var effect in myEffects) TriggerManager.EndTrigger(effect);
        myEffects.Clear();
    }

    protected virtual void AwakeImpl() { }
    protected virtual void StartImpl() { }
    protected virtual void UpdateImpl() { }

    /// <summary>Takes the place of the end when the object leaves the match.</summary>
    public virtual void ClearOnDestroy() { }

    /// <summary>Some ends tell where they leave the object.</summary>
    protected virtual void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myEndInfo is not PosActionEndInfo place) return;
        myObject.SetPosition(place.Pos);
        myObject.Obj.Rotation = place.Rot;
    }

    public virtual bool ShouldEnd() => myShouldEnd;
}
