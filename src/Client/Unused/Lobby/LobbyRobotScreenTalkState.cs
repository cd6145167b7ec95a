using Engine;

namespace Client;

/// <summary>Notifies the robot's screen when an animation has finished typing a line.</summary>
public sealed class LobbyRobotScreenTalkState : StateHook
{
    public override void Left(Animator animator) => animator.Obj.FindInParents<RobotTalkText>()?.TalkEnd();
}
