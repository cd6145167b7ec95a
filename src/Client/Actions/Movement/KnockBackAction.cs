using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A push along the ground. It starts where this client shows the character, but ends at the server's end point and takes the same time.
/// </summary>
public class KnockBackAction : CharacterAction
{
    Vector3 myDir;
    float myDist, myLength, myFinalLength, mySpeed, myAcceleration;
    double myStartTime;

    KnockBackActionEntity myKnockBackEntity => (KnockBackActionEntity)myEntity;
    Vector3 EndPosition => myKnockBackEntity.Pos + myKnockBackEntity.Dir * (myKnockBackEntity.Length + myKnockBackEntity.AccelerateLength);

    protected override void StartImpl()
    {
        var push = myKnockBackEntity;
        var from = myCharacter!.Obj.Position;
        DebugUtils.AssertPositive(push.Speed, nameof(push.Speed));
        myCharacter.myMoveAgent.Halt();
        var toEnd = EndPosition - from;
        myFinalLength = toEnd.Length();
        myLength = push.Length > Const.Epsilon ? Vector3.Distance(push.Pos + push.Dir * push.Length, from) : 0;
        if (myFinalLength < Const.Epsilon)
        {
            myShouldEnd = true;
            return;
        }
        myDir = toEnd / myFinalLength;
        mySpeed = push.Length > Const.Epsilon ? myLength / (push.Length / push.Speed) : push.Speed;
        if (push.AccelerateLength > 0) myAcceleration = -mySpeed * mySpeed / (2 * (myFinalLength - myLength));
        myStartTime = Time.Seconds;
        if (CanPlayKnockBack) AddEffects(TriggerManager.Play(TriggerManager.Instance?.myKnockbackTrigger, myCharacter.Obj));
    }

    /// <summary>
    /// False for characters that are flattened, stunned, swimming, hiding under a weapon or holding up a lid: they keep that pose while
    /// pushed.
    /// </summary>
    bool CanPlayKnockBack => !myActionAgent.IsCurrentActionType(MyActionType.Covered)
        && !myActionAgent.IsCurrentActionType(MyActionType.InDeepWater)
        && !myActionAgent.GetActions<StatusAction>().Exists(status => status.ControlsPose)
        && !myActionAgent.GetActions<SkillAction>().Exists(skill => SkillInfo.Find(skill.GetSkillID()) is { IsSkillDown: true });

    protected override void UpdateImpl()
    {
        var elapsed = (float)(Time.Seconds - myStartTime);
        var covered = elapsed * mySpeed;
        if (covered >= myLength && myKnockBackEntity.AccelerateLength > Const.Epsilon)
        {
            var braking = elapsed - myLength / mySpeed;
            if (mySpeed + myAcceleration * braking <= 0)
            {
                myShouldEnd = true;
                return;
            }
            covered = myLength + mySpeed * braking + myAcceleration * braking * braking / 2;
        }
        covered = MathF.Min(myFinalLength, covered);
        myCharacter!.myMoveAgent.DoMove(myDir * (covered - myDist), onGround: true, allowSplit: true);
        myDist = covered;
        if (covered < myFinalLength) return;
        myShouldEnd = true;
        // The action ends slightly later, by match time. End its effect now, or the character would keep this pose until then.
        EndEffects();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (HasExpired) myCharacter!.SetPosition(EndPosition);
    }
}
