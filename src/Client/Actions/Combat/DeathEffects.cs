using Engine;

namespace Client;

/// <summary>Plays the effects of a knockout.</summary>
static class DeathEffects
{
    /// <param name="hasFallen">
    /// Whether the character was knocked out before the client joined the match or reconnected. Its fall isn't replayed.
    /// </param>
    public static SceneObject?[] Play(MyGameObject victim, MyGameObject? killer, int triggerId, bool useDefault, bool hasFallen)
    {
        var effects = TriggerManager.Instance;
        var defaultEffect = hasFallen ? effects?.myFallenTrigger : effects?.myDieTrigger;
        return
        [
            effects?.ExecuteTrigger(triggerId, victim.Obj, killer?.Obj),
            TriggerManager.ExecuteTrigger(useDefault ? defaultEffect : null, victim.Obj, killer?.Obj),
        ];
    }
}
