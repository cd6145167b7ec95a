using System.Globalization;
using Common;
using Engine;

namespace Client;

// These triggers show nothing themselves. They start other effects: on a condition, after a delay, or when they end.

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
