using Common;
using Engine;

namespace Client;

/// <summary>
/// Something has come over an object for a while. What it does to the records stands there; here are its effects: its own, perhaps one that
/// all statuses of the type share, and one for its end.
/// </summary>
public class StatusAction : TimedAction
{
    /// <summary>The next status may go on with them, so they don't accompany the action.</summary>
    SceneObject? myEffect, myGlobalEffect;

    protected MyCharacter? myCharacter => myObject as MyCharacter;
    protected StatusActionEntity myStatusEntity => (StatusActionEntity)myEntity;

    /// <summary>Whether its effect says how the toy holds itself.</summary>
    public bool Poses => myEffect.IsAlive() && myEffect.Get<AnimatorTrigger>() != null;

    protected override void StartImpl()
    {
        if (TriggerManager.Instance is not { } effects) return;
        // An effect that the last one of the type has handed on goes on.
        var elapsed = TimeManager.Instance.CalcTimeElapsed(myStatusEntity.StartTime);
        myEffect ??= TriggerManager.Play(myStatusEntity.EffectID, myObject.Obj, elapsed);
        if (myStatusEntity.UseGlobalEffect) myGlobalEffect ??= TriggerManager.Play(effects.GetStatusTrigger(myType), myObject.Obj, elapsed);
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

// These show what all statuses show.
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
    /// <summary>Pops up again, unless something worse has come.</summary>
    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        var isWorse = nextAction?.myType is MyActionType.Die or MyActionType.Flat || myActionAgent.IsCurrentDie;
        // Who sees stars or sits in a bubble by now goes on doing so.
        var isHeld = myActionAgent.GetActions<StatusAction>().Exists(other => other != this && other.Poses);
        if (isWorse || isHeld || myActionAgent.IsRebuilding) return;
        TriggerManager.Play(((FlatActionEntity)myEntity).EndTrigger, myObject.Obj);
    }
}

public class AdditionStatusAction : TimedAction;

/// <summary>Properties grow or shrink little by little.</summary>
public class AdditionPropAction : CharacterAction
{
    protected override void UpdateImpl() => myEntity.Hold(myCharacter!.myCharacterEntity!);
}

public class AdditionPropLevelAction : CharacterTimedAction;
public class ScaleAction : CharacterTimedAction;

/// <summary>The object is out of play and not drawn.</summary>
public class DisableAction : BaseAction
{
    protected override void StartImpl() => Show(false);
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => Show(true);

    void Show(bool isShown)
    {
        if (myObject is MyCharacter character)
        {
            character.SetVisible(isShown, VisibleFlag.DISABLE);
            character.myMoveAgent.SetMoveEnable(isShown);
        }
        else if (myObject is Weapon weapon) weapon.SetVisible(isShown, VisibleFlag.DISABLE);
    }
}
