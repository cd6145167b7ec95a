using Common;
using Engine;

namespace Client;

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
