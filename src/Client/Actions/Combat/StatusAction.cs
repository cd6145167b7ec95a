using Common;
using Engine;

namespace Client;

/// <summary>
/// A temporary status of an object. The action entity changes the object's properties; this class plays the effects: one for this status,
/// optionally one shared by all statuses of its type, and one at the end.
/// </summary>
public class StatusAction : TimedAction
{
    /// <summary>Not tied to the action by <see cref="BaseAction.AddEffects"/>, because the next status may take them over.</summary>
    SceneObject? myEffect, myGlobalEffect;

    protected MyCharacter? myCharacter => myObject as MyCharacter;
    protected StatusActionEntity myStatusEntity => (StatusActionEntity)myEntity;

    /// <summary>Whether its effect controls the toy's pose.</summary>
    public bool ControlsPose { get; private set; }

    protected override void StartImpl()
    {
        if (TriggerManager.Instance is not { } effects) return;
        // Keep an effect that was taken over from the previous status of this type.
        var elapsed = TimeManager.Instance.CalcTimeElapsed(myStatusEntity.StartTime);
        myEffect ??= TriggerManager.Play(myStatusEntity.EffectID, myObject.Obj, elapsed);
        if (myStatusEntity.UseGlobalEffect) myGlobalEffect ??= TriggerManager.Play(effects.GetStatusTrigger(myType), myObject.Obj, elapsed);
        ControlsPose = myEffect?.Get<AnimatorTrigger>() != null;
    }

    /// <summary>
    /// Shows the status again after a shorter one. Only one effect can control the pose, so the other effect has ended this one.
    /// </summary>
    protected override void UpdateImpl()
    {
        if (!ControlsPose || myEffect.IsAlive() || myCharacter is not { myAnimationController.IsIdle: true }) return;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(myStatusEntity.StartTime);
        myEffect = TriggerManager.Play(myStatusEntity.EffectID, myObject.Obj, elapsed);
    }

    public override void ClearOnDestroy()
    {
        TriggerManager.EndTrigger(myEffect);
        TriggerManager.EndTrigger(myGlobalEffect);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (nextAction is StatusAction next && myStatusEntity.EffectTransfer && next.myType == myType)
        {
            if (next.myStatusEntity.UseGlobalEffect) (next.myGlobalEffect, myGlobalEffect) = (myGlobalEffect, null);
            if (next.myStatusEntity.EffectID == myStatusEntity.EffectID) (next.myEffect, myEffect) = (myEffect, null);
        }
        ClearOnDestroy();
        if (!myActionAgent.IsRebuilding) TriggerManager.Play(myStatusEntity.EndEffectId, myObject.Obj);
    }
}

// These statuses only play the effects of their base class.
public class FrozenAction : StatusAction;
public class ShieldAction : StatusAction;
public class ProtectAction : StatusAction;
public class RebornAction : StatusAction;
public class TickDamageAction : StatusAction;
public class TierStatusAction : StatusAction;
public class CountDownAction : StatusAction;
public class SkillOnStartAction : StatusAction;
public class SkillOnEndAction : StatusAction;

public class FlatAction : StatusAction
{
    /// <summary>Pops the toy up again, unless it has been knocked out or flattened again.</summary>
    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        var isWorse = nextAction?.myType is MyActionType.Die or MyActionType.Flat || myActionAgent.IsCurrentDie;
        // Toys that have since been stunned or caught in a bubble keep that pose.
        var isHeld = myActionAgent.GetActions<StatusAction>().Exists(other => other != this && other.ControlsPose);
        if (isWorse || isHeld || myActionAgent.IsRebuilding) return;
        TriggerManager.Play(((FlatActionEntity)myEntity).EndTrigger, myObject.Obj);
    }
}

public class AdditionStatusAction : TimedAction;

/// <summary>Changes the character's properties gradually.</summary>
public class AdditionPropAction : CharacterAction
{
    protected override void UpdateImpl() => myEntity.Hold(myCharacter!.myCharacterEntity!);
}

public class AdditionPropLevelAction : CharacterTimedAction;
public class ScaleAction : CharacterTimedAction;
