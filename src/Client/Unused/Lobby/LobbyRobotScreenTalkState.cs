using Engine;

namespace Client;

/// <summary>A line on the robot's screen that a clip types has been typed.</summary>
public sealed class LobbyRobotScreenTalkState : StateHook
{
    public override void Left(Animator animator) => animator.Obj.FindInParents<RobotTalkText>()?.TalkEnd();
}
