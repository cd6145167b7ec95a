/*
 * Detaches the toy, blocks its movement and ties the knockout effects to the action; EndImpl
 * allows movement again and resets body and pose. While the agent is rebuilding, the same state is
 * set, but no die or relive events are raised.
 */
using Common;

namespace Client;

/// <summary>A toy is knocked out until the action ends. By default, it disappears soon after its fall.</summary>
public class DieAction : CharacterAction
{
    protected override void StartImpl()
    {
        var die = (DieActionEntity)myEntity;
        var character = myCharacter!;
        var killer = Find<MyGameObject>(die.SourceInfo?.Id ?? 0);
        if (die.UseDefAnimation) character.myAnimationController.OnDie(die.HitDir, die.IsExplosiveDie);
        // Otherwise the toy would keep moving with its parent; its world position stays the same.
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

    /// <summary>
    /// Restores only pose and movement, without the relive event.
    /// </summary>
    public override void ClearOnDestroy()
    {
        myCharacter!.myAnimationController.OnRelive();
        myCharacter.myMoveAgent.SetMoveEnable(true);
    }
}
