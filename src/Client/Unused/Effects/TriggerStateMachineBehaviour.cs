using System.Runtime.CompilerServices;
using Engine;

namespace Client;

/// <summary>Plays an effect as long as an animator is in a state.</summary>
public sealed class TriggerStateMachineBehaviour : StateHook
{
    // One hook serves all animators.
    readonly ConditionalWeakTable<Animator, SceneObject> myTrigger = [];

    public SceneObject? myTriggerPrefab;

    public override void Entered(Animator animator)
    {
        var obj = animator.Obj.FindInParents<MyCharacter>()?.Obj ?? animator.Obj.FindInParents<UIModel>()?.Obj ?? animator.Obj;
        if (TriggerManager.Play(myTriggerPrefab, obj) is { } effect) myTrigger.AddOrUpdate(animator, effect);
    }

    /// <summary>One whose state has just come to its end ends by itself.</summary>
    public override void Left(Animator animator, StateInfo state)
    {
        if (!myTrigger.TryGetValue(animator, out var effect)) return;
        myTrigger.Remove(animator);
        if (state.NormalizedTime != 1) TriggerManager.EndTrigger(effect);
    }
}
