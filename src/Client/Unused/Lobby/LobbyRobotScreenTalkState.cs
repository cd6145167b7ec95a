using Engine;

namespace Client;

/// <summary>Notifies the robot's screen when an animation has finished typing a line.</summary>
public sealed class LobbyRobotScreenTalkState : StateHook
{
    public override void Left(Animator animator) => animator.Obj.FindInParents<RobotTalkText>()?.TalkEnd();
}

/// <summary>Marks a state of the robot's animator. It has no effect.</summary>
public sealed class LobbyRobotControlButtonState : StateHook;
