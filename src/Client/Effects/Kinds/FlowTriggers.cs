using System.Globalization;
using Common;
using Engine;

namespace Client;

// These triggers show nothing themselves. They start other effects: at given times, on a condition, or when they end.

/// <summary>Starts effects at given times, and ends when the last of them has ended.</summary>
public sealed class SequenceTrigger : BaseTrigger
{
    readonly List<TriggerInfo> mySubTriggers = [];
    float myTimeElapsed;
    int myIndex;

    /// <summary>Start times of the effects, in seconds.</summary>
    public List<float> myTimeList = [];

    /// <summary>The effects, in the order of their times in <see cref="myTimeList"/>.</summary>
    public List<SceneObject?> myPrefabList = [];

    public void OnTriggerFastForward(float seconds) => myTimeElapsed += seconds * SpeedScale;

    public void OnTriggerStart()
    {
        var scale = myParam?.GetValueOrDefault(EffectParams.SequenceTimeScale) as float? ?? 1;
        var entries = myTimeList.Zip(myPrefabList).OrderBy(static entry => entry.First).ToList();
        myTimeList = [.. entries.Select(entry => entry.First * scale)];
        myPrefabList = [.. entries.Select(static entry => entry.Second)];
        Advance();
    }

    protected override void EachFrame()
    {
        if (myIndex < myTimeList.Count) Advance();
    }

    void Advance()
    {
        if (!mySource.IsAlive())
        {
            Loop.Log.Warning($"{Obj.Name} source character not exists, name = {Obj.Name}");
            myIndex = myTimeList.Count;
            EndAndDestroy();
            return;
        }
        myTimeElapsed += DeltaTime;
        while (myIndex < myTimeList.Count && myTimeList[myIndex] <= myTimeElapsed)
        {
            var i = myIndex++;
            var started = StartChildEffect(myPrefabList[i], myTimeElapsed - myTimeList[i]);
            if (started?.Get<TriggerInfo>() is not { } info) continue;
            mySubTriggers.Add(info);
            info.OnDestroyEvent += EffectEnded;
        }
        EndIfCompleted();
    }

    void EffectEnded(TriggerInfo info)
    {
        mySubTriggers.Remove(info);
        EndIfCompleted();
    }

    void EndIfCompleted()
    {
        if (myIndex >= myTimeList.Count && mySubTriggers.Count == 0) EndAndDestroy();
    }

    protected override void WhenDestroyed()
    {
        foreach (var info in mySubTriggers) info.OnDestroyEvent -= EffectEnded;
        mySubTriggers.Clear();
    }
}

/// <summary>Starts the first effect whose threshold is below the value of a parameter.</summary>
public sealed class ConditionTrigger : BaseTrigger
{
    [EffectParam] public string myConditionKey = "";
    public List<int> myConditions = [];
    public List<SceneObject?> myTriggers = [];
    public bool myAutoDestroy = true;

    public void OnTriggerStart()
    {
        var text = Convert.ToString(myParam?.GetValueOrDefault(myConditionKey), CultureInfo.InvariantCulture);
        if (!mySource.IsAlive() || !int.TryParse(text, CultureInfo.InvariantCulture, out var value))
        {
            EndAndDestroy();
            return;
        }
        var i = myConditions.FindIndex(threshold => threshold < value);
        if (i >= 0) StartChildEffect(myTriggers[i]);
        if (myAutoDestroy) EndAndDestroy();
    }
}

/// <summary>Starts an effect after a delay.</summary>
public sealed class DelayBehaviourTrigger : BaseTrigger
{
    float myTime;
    bool myTriggered;

    public SceneObject? myTriggerPrefab;
    public float myDelayTime;
    public bool myAutoDestroy = true;

    protected override void WhenStarted()
    {
        if (myTriggerPrefab == null) LogUtils.Error($"DelayBehaviourTrigger, myTriggerPrefab = null, name = {Obj.Name}");
        if (myTriggerPrefab == null || myDelayTime == 0) StartEffect();
    }

    protected override void EachFrame()
    {
        if (myTriggered) return;
        myTime += DeltaTime;
        if (myTime >= myDelayTime) StartEffect();
    }

    void StartEffect()
    {
        myTriggered = true;
        StartChildEffect(myTriggerPrefab);
        if (myAutoDestroy) EndAndDestroy();
    }
}

/// <summary>Starts another effect when this one ends.</summary>
public sealed class EndTrigger : BaseTrigger
{
    public SceneObject? myTrigger;

    public void OnTriggerEnd() => StartChildEffect(myTrigger);
}
