using Engine;

namespace Client;

/// <summary>Hook that gives the robot an expression for the length of a state and, optionally, an effect over its head.</summary>
public sealed class LobbyRobotEmojiState : StateHook
{
    public string myEmoji = "";

    /// <summary>Name of the effect's template.</summary>
    public string myEmojiEffect = "";

    public override void Entered(Animator animator)
    {
        GetFace(animator)?.Block(myEmoji);
        RobotLight.Instance?.SetEmojiEffect(myEmojiEffect == "" ? null : Templates.Find(myEmojiEffect));
    }

    public override void Left(Animator animator)
    {
        var face = GetFace(animator);
        face?.Unblock();
        // If the next state has an expression too, it is already visible.
        if (face is { IsBlocked: true }) return;
        face?.ShowEmoji(RobotEmoji.EMOJI_NORMAL, true);
        RobotLight.Instance?.SetEmojiEffect(null);
    }

    static RobotEmoji? GetFace(Animator animator) => animator.Obj.Get<RobotEmoji>() ?? RobotEmoji.Instance;
}
