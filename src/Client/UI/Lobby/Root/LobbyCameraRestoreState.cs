using Engine;

namespace Client;

/// <summary>Hook that reports when the camera has moved back.</summary>
public sealed class LobbyCameraRestoreState : StateHook
{
    public override void Left(Animator animator) => LobbyCameraController.Instance?.FireRestoreEnd();
}
