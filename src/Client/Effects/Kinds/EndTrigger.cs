using Engine;

namespace Client;

/// <summary>Starts another effect when this one ends.</summary>
public sealed class EndTrigger : BaseTrigger
{
    public SceneObject? myTrigger;

    public void OnTriggerEnd() => StartChildEffect(myTrigger);
}
