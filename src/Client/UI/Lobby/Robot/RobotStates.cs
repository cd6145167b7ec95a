using Engine;

namespace Client;

/// <summary>Hook for the state in which the robot has opened its screen.</summary>
public sealed class LobbyRobotOpenScreenState : StateHook
{
    public override void Entered(Animator animator) => animator.Obj.FindInParents<LobbyRobotController>()?.OpenScreenEnd();
}

/// <summary>Hook for a state that must not be interrupted.</summary>
public sealed class LobbyRobotMutexAnimationState : StateHook
{
    public int myLayer;

    public override void Entered(Animator animator) => RobotAnimator.Instance?.EnterMutexAnimation(myLayer);
    public override void Left(Animator animator) => RobotAnimator.Instance?.ExitMutexAnimation(myLayer);
}

/// <summary>Hook that plays an animation of the light on the screen when a state starts.</summary>
public sealed class LobbyRobotLightAnimationState : StateHook
{
    public string myAnim = "";

    public override void Entered(Animator animator) => RobotLight.Instance?.PlayLightAnimation(myAnim);
}

/// <summary>Hook that plays a sound of the robot when a state starts, and another when it ends.</summary>
public sealed class LobbyRobotSoundState : StateHook
{
    public SoundClip? myEnterClip, myExitClip;
    public float myVolume = 1;

    public override void Entered(Animator animator) => Play(myEnterClip);
    public override void Left(Animator animator) => Play(myExitClip);

    void Play(SoundClip? clip)
    {
        if (clip != null) RobotSound.Instance?.Play(clip, myVolume);
    }
}
