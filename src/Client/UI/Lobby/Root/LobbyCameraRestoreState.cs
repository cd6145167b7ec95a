using Engine;

namespace Client;

/// <summary>Marks the state in which the camera goes back.</summary>
public sealed class LobbyCameraRestoreState : StateHook
{
    public override void Left(Animator animator) => LobbyCameraController.Instance?.FireRestoreEnd();
}
