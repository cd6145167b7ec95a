using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Where the character looks, and how it runs.</summary>
partial class MoveAgent
{
    /// <summary>Whoever turns in so few seconds counts as looking there at once.</summary>
    const float ImmediateTurnSeconds = 0.2f;

    /// <summary>Seconds in which the run changes its speed.</summary>
    const float RunBlendSeconds = 0.5f;

    Vector3 myTurnDir;
    Quaternion myTargetRotation = Quaternion.Identity;
    Routine? myRotateCoro, myRunAnimCoro;
    float myPreRunAnimSpd, myTargetRunAnimSpd;

    bool myTurning => myRotateCoro is { IsRunning: true };

    // ---- turning

    /// <param name="turnTime">Seconds; below 0 the character's own, 0 at once.</param>
    public void Turn(Vector3 dir, float turnTime)
    {
        myTurnDir = dir;
        if (myMoving) SetRunAnim(trajectory.Dir, dir, trajectory.Speed);
        dir.Y = 0;
        if (dir.LengthSquared() < 0.001f) return;
        if (turnTime < 0) turnTime = GetTurnTime();
        StopTurning();
        if (turnTime == 0) SetRotation(Space.LookAlong(dir));
        else myRotateCoro = Run(DoTurn(Space.LookAlong(dir), turnTime));
    }

    IEnumerator DoTurn(Quaternion target, float turnTime)
    {
        DebugUtils.AssertPositive(turnTime, nameof(turnTime));
        var start = myCharacter.Obj.Rotation;
        myTargetRotation = target;
        for (var elapsed = Time.Delta; ; elapsed += Time.Delta)
        {
            var share = MathF.Min(1, elapsed / turnTime);
            myCharacter.Obj.Rotation = Quaternion.Lerp(start, target, share);
            if (share >= 1) yield break;
            yield return null;
        }
    }

    void StopTurning()
    {
        myRotateCoro?.Stop();
        myRotateCoro = null;
    }

    public void SetRotation(Quaternion rotation)
    {
        StopTurning();
        myCharacter.Obj.Rotation = rotation;
    }

    /// <summary>Looks where it runs again.</summary>
    public void UpdateRotation()
    {
        if (myMoving && CanTurn()) Turn(trajectory.Dir, -1);
    }

    public bool CanTurn()
    {
        var agent = myCharacter.myActionAgent;
        foreach (var action in agent.myCurrentActionList)
            if (action is SkillAction { mySkillScenario.mySkillEntity.FixRot: true }) return false;
        return !agent.IsCurrentActionType(MyActionType.Turn) && agent.CanDoAction(MyActionType.Turn);
    }

    public float GetTurnTime() => Entity.GetFloatProp(PropType.TurnTime);
    public bool IsImmediateTurn() => GetTurnTime() <= ImmediateTurnSeconds;

    /// <summary>Where the character looks, or will look in a moment.</summary>
    public Quaternion GetCharacterRotation() => myTurning && IsImmediateTurn() ? myTargetRotation : myCharacter.Obj.Rotation;

    // ---- running

    void SetRunAnim(Vector3 moveDir, Vector3 faceDir, float spd)
    {
        if (myPreRunAnimSpd == 0 || MathF.Abs(myPreRunAnimSpd - spd) < 0.1f)
        {
            StopRunBlend();
            myCharacter.myAnimationController.OnRun(moveDir, faceDir, spd);
            myPreRunAnimSpd = spd;
        }
        else if (!Utils.FloatEqual(spd, myTargetRunAnimSpd, Const.Epsilon))
        {
            StopRunBlend();
            myRunAnimCoro = Run(DoSetRunAnim(moveDir, faceDir, myPreRunAnimSpd, spd, RunBlendSeconds));
        }
    }

    IEnumerator DoSetRunAnim(Vector3 moveDir, Vector3 faceDir, float startSpd, float spd, float time)
    {
        myTargetRunAnimSpd = spd;
        for (var elapsed = 0f; elapsed < time;)
        {
            elapsed += Time.Delta;
            myPreRunAnimSpd = float.Lerp(startSpd, spd, MathF.Min(1, elapsed / time));
            myCharacter.myAnimationController.OnRun(moveDir, faceDir, myPreRunAnimSpd);
            yield return null;
        }
        myTargetRunAnimSpd = 0;
    }

    void StopRunBlend()
    {
        myRunAnimCoro?.Stop();
        (myRunAnimCoro, myTargetRunAnimSpd) = (null, 0);
    }

    void StopRunAnim()
    {
        StopRunBlend();
        myPreRunAnimSpd = 0;
        myCharacter.myAnimationController.OnStop();
    }
}
