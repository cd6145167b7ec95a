using Common;
using Engine;

namespace Client;

/// <summary>Plays the effects of a knockout.</summary>
static class DeathEffects
{
    /// <param name="hasFallen">
    /// Whether the character was knocked out before the client joined the match or reconnected. Its fall isn't replayed.
    /// </param>
    public static SceneObject?[] Play(MyGameObject victim, MyGameObject? killer, int triggerId, bool useDefault, bool hasFallen)
    {
        var effects = TriggerManager.Instance;
        var defaultEffect = hasFallen ? effects?.myFallenTrigger : effects?.myDieTrigger;
        return
        [
            effects?.ExecuteTrigger(triggerId, victim.Obj, killer?.Obj),
            TriggerManager.ExecuteTrigger(useDefault ? defaultEffect : null, victim.Obj, killer?.Obj),
        ];
    }
}

/// <summary>A toy is knocked out until the action ends. By default, it disappears soon after its fall.</summary>
public class DieAction : CharacterAction
{
    protected override void StartImpl()
    {
        var die = (DieActionEntity)myEntity;
        var character = myCharacter!;
        var killer = Find<MyGameObject>(die.SourceInfo?.Id ?? 0);
        if (die.UseDefAnimation) character.myAnimationController.OnDie(die.HitDir, die.IsExplosiveDie);
        character.Obj.SetParent(null, keepWorld: true);
        character.myMoveAgent.SetMoveEnable(false);
        AddEffects(DeathEffects.Play(character, killer, die.TriggerID, die.UseDefTrigger, myActionAgent.IsRebuilding));
        if (myActionAgent.IsRebuilding) return;
        character.FireDie(killer);
        SafeInvoke.Run(() => MeManager.MainGame?.FireCharacterDie(character, killer));
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myCharacter!.myBodyAgent.OnRelive();
        if (((DieActionEntity)myEntity).UseDefAnimation) myCharacter.myAnimationController.OnRelive();
        myCharacter.myMoveAgent.SetMoveEnable(true);
        if (!myActionAgent.IsRebuilding) myCharacter.FireRelive();
    }

    public override void ClearOnDestroy()
    {
        myCharacter!.myAnimationController.OnRelive();
        myCharacter.myMoveAgent.SetMoveEnable(true);
    }
}

/// <summary>A toy falls over as if knocked out. The effects keep playing if the toy leaves the match.</summary>
public class FakeDieStartAction : StatusAction
{
    SceneObject?[] myDieTriggerList = [];

    protected override void StartImpl()
    {
        base.StartImpl();
        var die = (FakeDieStartActionEntity)myEntity;
        var killer = Find<MyGameObject>(die.SourceInfo?.Id ?? 0);
        myCharacter!.myAnimationController.OnDie(die.HitDir, die.IsExplosiveDie);
        myCharacter.Obj.SetParent(null, keepWorld: true);
        myDieTriggerList = DeathEffects.Play(myCharacter, killer, die.TriggerID, die.UseDefTrigger, myActionAgent.IsRebuilding);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        foreach (var effect in myDieTriggerList) TriggerManager.EndTrigger(effect);
    }
}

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
