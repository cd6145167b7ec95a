using Common;
using Engine;

namespace Client;

/// <summary>The effects with which somebody falls over.</summary>
static class DeathEffects
{
    /// <param name="isOver">He lies there already, and doesn't fall again for whoever comes late or finds his line again.</param>
    public static SceneObject?[] Play(MyGameObject who, MyGameObject? killer, int triggerId, bool useDefault, bool isOver)
    {
        var effects = TriggerManager.Instance;
        var usual = isOver ? effects?.myFallenTrigger : effects?.myDieTrigger;
        return
        [
            effects?.ExecuteTrigger(triggerId, who.Obj, killer?.Obj),
            TriggerManager.ExecuteTrigger(useDefault ? usual : null, who.Obj, killer?.Obj),
        ];
    }
}

/// <summary>A toy is knocked out and lies there. When the action ends, it stands up again.</summary>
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

/// <summary>A toy drops as if it was knocked out. What is seen of that goes on by itself when the toy leaves the match.</summary>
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

/// <summary>A toy lies as if it was knocked out, and gets up when this ends.</summary>
public class FakeDieAction : CharacterAction
{
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => myCharacter!.myAnimationController.OnRelive();
}

/// <summary>Somebody gets health back.</summary>
public class ReliveAction : ImmediateAction
{
    protected override void StartImpl()
    {
        TriggerManager.Play(((ReliveActionEntity)myEntity).EffectId, myObject.Obj);
        base.StartImpl();
    }
}
