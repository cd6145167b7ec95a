/*
 * Turns the character and matches its run animation to its movement. Turn either sets the rotation
 * at once or starts a routine that replaces the one in progress, and while the character moves it
 * also passes the new facing to SetRunAnim. That method applies small speed changes directly and
 * blends larger ones in a second routine. Each kind of routine has its own stop method, which has
 * to run before a new one starts, or two would write the same value.
 */
using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Rotation and run animation of the character.</summary>
partial class MoveAgent
{
    /// <summary>Characters that turn within this time count as facing the new direction immediately.</summary>
    const float ImmediateTurnSeconds = 0.2f;

    /// <summary>Seconds over which the run animation changes its speed.</summary>
    const float RunBlendSeconds = 0.5f;

    Vector3 myTurnDir;
    Quaternion myTargetRotation = Quaternion.Identity;
    Routine? myRotateCoro, myRunAnimCoro;
    float myPreRunAnimSpd, myTargetRunAnimSpd;

    bool myTurning => myRotateCoro is { IsRunning: true };

    // ---- turning

    /// <param name="turnTime">In seconds; negative for the character's own turn time, 0 to turn immediately.</param>
    public void Turn(Vector3 dir, float turnTime)
    {
        myTurnDir = dir;
        if (myMoving) SetRunAnim(trajectory.Dir, dir, trajectory.Speed);
        dir.Y = 0;
        // A direction that is vertical or nearly zero gives no heading. The character keeps its
        // rotation, and a turn in progress goes on.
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
        // Starting at one frame's time makes the first step visible: a turn of 0.2 seconds at 0.05
        // per frame begins at a quarter, not at zero.
        for (var elapsed = Time.Delta; ; elapsed += Time.Delta)
        {
            var progress = MathF.Min(1, elapsed / turnTime);
            myCharacter.Obj.Rotation = Quaternion.Lerp(start, target, progress);
            if (progress >= 1) yield break;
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
        // A turn still in progress would overwrite the new rotation with its next step.
        StopTurning();
        myCharacter.Obj.Rotation = rotation;
    }

    /// <summary>Turns the character back to its running direction.</summary>
    public void UpdateRotation()
    {
        if (myMoving && CanTurn()) Turn(trajectory.Dir, -1);
    }

    public bool CanTurn()
    {
        var agent = myCharacter.myActionAgent;
        // A running skill with fixed rotation forbids turning, whatever the checks below say.
        foreach (var action in agent.myCurrentActionList)
            if (action is SkillAction { mySkillScenario.mySkillEntity.FixRot: true }) return false;
        return !agent.IsCurrentActionType(MyActionType.Turn) && agent.CanDoAction(MyActionType.Turn);
    }

    public float GetTurnTime() => Entity.GetFloatProp(PropType.TurnTime);
    public bool IsImmediateTurn() => GetTurnTime() <= ImmediateTurnSeconds;

    /// <summary>Returns the character's rotation or, during a quick turn, its final rotation.</summary>
    public Quaternion GetCharacterRotation() => myTurning && IsImmediateTurn() ? myTargetRotation : myCharacter.Obj.Rotation;

    // ---- running

    void SetRunAnim(Vector3 moveDir, Vector3 faceDir, float spd)
    {
        // A previous speed of 0 means that the run animation is stopped, so it starts at full
        // speed without a blend.
        if (myPreRunAnimSpd == 0 || MathF.Abs(myPreRunAnimSpd - spd) < 0.1f)
        {
            StopRunBlend();
            myCharacter.myAnimationController.OnRun(moveDir, faceDir, spd);
            myPreRunAnimSpd = spd;
        }
        else if (!Utils.FloatEqual(spd, myTargetRunAnimSpd, Const.Epsilon))
        {
            // A blend that already heads for this speed is left alone; restarting it on each call
            // would keep stretching it.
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
            // Storing the speed at each step lets a new blend take over from the current value.
            // From 3 to 5, it is 4 after half the time.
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
