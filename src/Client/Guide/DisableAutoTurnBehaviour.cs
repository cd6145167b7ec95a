/*
 * Stops the linked AutoTurnBehaviour from listening for button presses, if one is set.
 */
namespace Client;

public sealed class DisableAutoTurnBehaviour : GuideBehaviourBase
{
    public AutoTurnBehaviour? myBehaviour;

    protected override void DoBehaviourImpl() => myBehaviour?.Disable();
}
