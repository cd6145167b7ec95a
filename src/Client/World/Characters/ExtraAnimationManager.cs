using Common;
using Engine;

namespace Client;

/// <summary>Plays the gestures that players have collected. The weapon is hidden during a gesture.</summary>
public sealed class ExtraAnimationManager : Component
{
    const string AnimationKey = "extra_animation";
    const float FadeInSeconds = 0.01f, FadeOutSeconds = 0.15f;

    /// <summary>The action id that is sent with requests for gestures.</summary>
    public int ActionId;

    public static ExtraAnimationManager? Instance { get; private set; }

    /// <summary>Ids of the characters that are making a gesture.</summary>
    public HashSet<int> DoExtraAnimationCharacterList { get; } = [];

    protected override void WhenCreated()
    {
        Instance = this;
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnExtraAnimation), Play);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public static string GetAnimationName(int animationId) => $"{AnimationKey}_{animationId}";

    /// <summary>Whether an animator is playing a gesture. A gesture that is still fading in doesn't count.</summary>
    public static bool IsPlaying(Animator animator) =>
        animator.GetCurrentState().Name?.StartsWith(AnimationKey, StringComparison.Ordinal) == true;

    static void Play(MyCharacter character, int animationId)
    {
        var controller = character.myAnimationController;
        controller.myAnimator.SetBool(AnimationKey, true);
        controller.CrossFade(GetAnimationName(animationId), FadeInSeconds, 0, 0);
    }

    public void AnimationStateEnter(MyCharacter character)
    {
        if (DoExtraAnimationCharacterList.Add(character.myEntity!.Id)) character.myActionAgent.OnActionStart += EndForAction;
        character.myEquipAgent.myWeapon?.SetVisible(false, VisibleFlag.HIDE_WEAPON);
    }

    public void AnimationStateExit(MyCharacter character)
    {
        if (character.myEntity is not { } entity) return;
        character.myActionAgent.OnActionStart -= EndForAction;
        DoExtraAnimationCharacterList.Remove(entity.Id);
        character.myEquipAgent.myWeapon?.SetVisible(true, VisibleFlag.HIDE_WEAPON);
    }

    /// <summary>
    /// Ends a gesture when its character does something that the exclusion table doesn't allow alongside it. An attack only animates the
    /// upper body, so the character would otherwise continue to dance and strike with an invisible weapon.
    /// </summary>
    static void EndForAction(SceneObject obj, BaseAction action)
    {
        if (StateMutexManager.Instance.GetBehaviour(MyActionType.ExtraAnimation, action.myType) != ActionBehaviour.Immediate) return;
        if (action.myObject is not MyCharacter character) return;
        character.myAnimationController.myAnimator.SetBool(AnimationKey, false);
        character.myEquipAgent.myWeapon?.SetVisible(true, VisibleFlag.HIDE_WEAPON);
    }

    /// <summary>Ends a character's gesture. If the gesture is still fading in, it continues.</summary>
    public void DoEndAnimation(MyCharacter character)
    {
        if (!DoExtraAnimationCharacterList.Contains(character.myEntity!.Id)) return;
        var controller = character.myAnimationController;
        if (!IsPlaying(controller.myAnimator)) return;
        controller.myAnimator.SetBool(AnimationKey, false);
        controller.CrossFade("idle", FadeOutSeconds, 0, 0);
    }
}

/// <summary>Attached to the animation states of gestures.</summary>
public sealed class ExtraAnimationStateMachineBehaviour : StateHook
{
    public override void Entered(Animator animator)
    {
        if (animator.Obj.FindInParents<MyCharacter>() is { } character) ExtraAnimationManager.Instance?.AnimationStateEnter(character);
    }

    public override void Left(Animator animator)
    {
        // If another gesture has replaced this one, it has already been entered, and the weapon must stay hidden.
        if (ExtraAnimationManager.IsPlaying(animator)) return;
        if (animator.Obj.FindInParents<MyCharacter>() is { } character) ExtraAnimationManager.Instance?.AnimationStateExit(character);
    }
}
