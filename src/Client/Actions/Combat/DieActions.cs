using Common;

namespace Client;

/// <summary>A toy lies on the ground as if knocked out, and gets up when the action ends.</summary>
public class FakeDieAction : CharacterAction
{
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => myCharacter!.myAnimationController.OnRelive();
}

/// <summary>An object regains health.</summary>
public class ReliveAction : ImmediateAction
{
    protected override void StartImpl()
    {
        TriggerManager.Play(((ReliveActionEntity)myEntity).EffectId, myObject.Obj);
        base.StartImpl();
    }
}
