/*
 * Runs a timeline of child effects on one clock, myTimeElapsed. OnTriggerStart scales and sorts
 * the entries, then Advance launches those that are due, at once and on later frames, with myIndex
 * marking the next one. Launched children stay in mySubTriggers until their OnDestroyEvent fires,
 * and the sequence ends once both the timeline and that list are exhausted.
 */
using Engine;

namespace Client;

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
        // Zip drops entries without a partner in the other list, and the stable sort keeps list
        // order for equal times.
        var entries = myTimeList.Zip(myPrefabList).OrderBy(static entry => entry.First).ToList();
        // With a scale of 2, an effect set for 1.5 seconds starts at 3.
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
            // Marks the timeline as finished, so that EachFrame doesn't come back here and log
            // again.
            myIndex = myTimeList.Count;
            EndAndDestroy();
            return;
        }
        myTimeElapsed += DeltaTime;
        while (myIndex < myTimeList.Count && myTimeList[myIndex] <= myTimeElapsed)
        {
            var i = myIndex++;
            // Passes on how late the start is: due at 1 with the clock at 1.05, the child gets
            // 0.05.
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
        // Children may outlive the sequence and must not call back into it when they end.
        foreach (var info in mySubTriggers) info.OnDestroyEvent -= EffectEnded;
        mySubTriggers.Clear();
    }
}
