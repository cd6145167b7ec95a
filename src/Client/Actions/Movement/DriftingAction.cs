using Common;
using Engine;

namespace Client;

// Effects of the ground on objects. Drifts are computed from their action entities alone, so that an action received late still shows the
// object where it should be.

/// <summary>A current carries the object along.</summary>
public sealed class DriftingAction : BaseAction
{
    DriftingActionEntity myDriftEntity => (DriftingActionEntity)myEntity;

    protected override void StartImpl()
    {
        myObject.Obj.Position = myDriftEntity.StartPos;
        AddEffects(TriggerManager.Play(myDriftEntity.EffectID, myObject.Obj));
        (myObject as MyCharacter)?.myMoveAgent.SetMoveEnable(false);
    }

    protected override void UpdateImpl()
    {
        var drift = myDriftEntity;
        if (drift.Speed <= 0) return;
        var covered = drift.Speed * TimeManager.Instance.CalcTimeElapsed(drift.StartTime);
        myObject.Obj.Position = drift.StartPos + drift.PosOffset + drift.Dir * covered;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myObject.IsAlive()) (myObject as MyCharacter)?.myMoveAgent.SetMoveEnable(true);
    }
}
