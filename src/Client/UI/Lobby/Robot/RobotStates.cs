using Engine;

namespace Client;

/// <summary>The robot's screen is free from here on.</summary>
public sealed class LobbyRobotOpenScreenState : StateHook
{
    public override void Entered(Animator animator) => animator.Obj.FindInParents<LobbyRobotController>()?.OpenScreenEnd();
}

/// <summary>The state must not be interrupted.</summary>
public sealed class LobbyRobotMutexAnimationState : StateHook
{
    public int myLayer;

    public override void Entered(Animator animator) => RobotAnimator.Instance?.EnterMutexAnimation(myLayer);
    public override void Left(Animator animator) => RobotAnimator.Instance?.ExitMutexAnimation(myLayer);
}

/// <summary>The robot keeps a face for the length of the state, with an effect over its head if there is one.</summary>
public sealed class LobbyRobotEmojiState : StateHook
{
    public string myEmoji = "";

    /// <summary>The name of a template.</summary>
    public string myEmojiEffect = "";

    public override void Entered(Animator animator)
    {
        var face = GetFace(animator);
        face?.ShowEmoji(myEmoji, false);
        face?.Block();
        RobotLight.Instance?.SetEmojiEffect(myEmojiEffect == "" ? null : Templates.Find(myEmojiEffect));
    }

    public override void Left(Animator animator)
    {
        var face = GetFace(animator);
        face?.Unblock();
        face?.ShowEmoji(RobotEmoji.EMOJI_NORMAL, true);
        RobotLight.Instance?.SetEmojiEffect(null);
    }

    static RobotEmoji? GetFace(Animator animator) => animator.Obj.Get<RobotEmoji>() ?? RobotEmoji.Instance;
}

/// <summary>The light on the screen moves with the state.</summary>
public sealed class LobbyRobotLightAnimationState : StateHook
{
    public string myAnim = "";

    public override void Entered(Animator animator) => RobotLight.Instance?.PlayLightAnimation(myAnim);
}

/// <summary>What the robot says when the state begins and when it ends.</summary>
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
