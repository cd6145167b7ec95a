using System.Runtime.CompilerServices;
using Engine;

namespace Client;

/// <summary>Plays an effect while an animator is in a state.</summary>
public sealed class TriggerStateMachineBehaviour : StateHook
{
    // One effect for each animator, because all animators share one instance of this class.
    readonly ConditionalWeakTable<Animator, SceneObject> myTrigger = [];

    public SceneObject? myTriggerPrefab;

    public override void Entered(Animator animator)
    {
        var obj = animator.Obj.FindInParents<MyCharacter>()?.Obj ?? animator.Obj.FindInParents<UIModel>()?.Obj ?? animator.Obj;
        if (TriggerManager.Play(myTriggerPrefab, obj) is not { } effect) return;
        effect.Get<TriggerInfo>()!.EndBySource();
        myTrigger.AddOrUpdate(animator, effect);
    }

    /// <summary>Ends the effect, unless the state has played to its end. In that case, the effect ends on its own.</summary>
    public override void Left(Animator animator, StateInfo state)
    {
        if (!myTrigger.TryGetValue(animator, out var effect)) return;
        myTrigger.Remove(animator);
        if (state.NormalizedTime != 1) TriggerManager.EndTrigger(effect);
    }
}
