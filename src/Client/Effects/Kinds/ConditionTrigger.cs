/*
 * Reads an integer from the effect's parameters once at the start and uses it to choose which
 * child effect to launch.
 */
using System.Globalization;
using Engine;

namespace Client;

/// <summary>Starts the first effect whose threshold is below the value of a parameter.</summary>
public sealed class ConditionTrigger : BaseTrigger
{
    [EffectParam] public string myConditionKey = "";
    public List<int> myConditions = [];
    public List<SceneObject?> myTriggers = [];
    public bool myAutoDestroy = true;

    public void OnTriggerStart()
    {
        // A missing parameter yields text that doesn't parse, so the effect ends without starting
        // anything.
        var text = Convert.ToString(myParam?.GetValueOrDefault(myConditionKey), CultureInfo.InvariantCulture);
        if (!mySource.IsAlive() || !int.TryParse(text, CultureInfo.InvariantCulture, out var value))
        {
            EndAndDestroy();
            return;
        }
        // List order decides: with thresholds 10, 5, 0, a value of 7 picks index 1, but 5 picks
        // index 2.
        var i = myConditions.FindIndex(threshold => threshold < value);
        if (i >= 0) StartChildEffect(myTriggers[i]);
        if (myAutoDestroy) EndAndDestroy();
    }
}
