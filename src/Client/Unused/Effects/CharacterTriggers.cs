using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Moves the character along a short path, in addition to its other movement.</summary>
public abstract class CharacterMover : BaseTrigger
{
    Vector3 direction;

    /// <summary>The end of the path, in the character's local space at the start of the effect.</summary>
    public Vector3 myTargetPos;

    protected float RemainingDistance { get; private set; }

    protected override void WhenStarted()
    {
        RemainingDistance = mySourceCharacter == null ? 0 : myTargetPos.Length();
        if (RemainingDistance <= Const.Epsilon) EndAndDestroy();
        else direction = Space.Rotate(mySource.Rotation, myTargetPos) / RemainingDistance;
    }

    /// <summary>Moves the character further along the path. The effect ends at the end of the path.</summary>
    protected void MoveBy(float length)
    {
        length = MathF.Min(length, RemainingDistance);
        if (mySourceCharacter.IsAlive()) mySourceCharacter.myMoveAgent.DoMove(direction * length, onGround: true, allowSplit: true);
        RemainingDistance -= length;
        if (RemainingDistance <= Const.Epsilon) EndAndDestroy();
    }
}

/// <summary>Moves the character along the path in a given time.</summary>
public sealed class CharacterMoveTrigger : CharacterMover
{
    float mySpeed;

    /// <summary>In seconds.</summary>
    public float myTime;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (RemainingDistance <= Const.Epsilon) return;
        DebugUtils.AssertPositive(myTime, "");
        mySpeed = RemainingDistance / myTime;
    }

    protected override void EachFrame()
    {
        if (RemainingDistance > Const.Epsilon) MoveBy(Time.Delta * mySpeed);
    }
}

/// <summary>Moves the character along the path with a constant acceleration.</summary>
public sealed class CharacterMoveAccTrigger : CharacterMover
{
    float myTimeElapsed, myPreDist;

    public float mySpeed, myAcc;

    protected override void EachFrame()
    {
        if (RemainingDistance <= Const.Epsilon) return;
        myTimeElapsed += DeltaTime;
        var covered = mySpeed * myTimeElapsed + myAcc * myTimeElapsed * myTimeElapsed / 2;
        MoveBy(covered - myPreDist);
        myPreDist = covered;
    }
}

/// <summary>Restores the run animation of a moving character after another animation has played.</summary>
public sealed class CharacterRestoreMoveTrigger : BaseTrigger
{
    public void OnTriggerStart()
    {
        mySourceCharacter?.myMoveAgent.RestoreMove();
        EndAndDestroy();
    }
}

/// <summary>Switches the character to another body.</summary>
public sealed class CharacterSwitchBodyTrigger : BaseTrigger
{
    public string myBodyName = "";

    /// <summary>Whether the new body is posed as if its hands were empty.</summary>
    public bool myResetWeapon;

    public void OnTriggerStart()
    {
        mySourceCharacter?.myBodyAgent.SwitchBody(myBodyName, myResetWeapon);
        EndAndDestroy();
    }
}

/// <summary>Ends the character's current pose.</summary>
public sealed class CharacterDoExtraAnimationEndTrigger : BaseTrigger
{
    public void OnTriggerStart()
    {
        if (mySourceCharacter.IsAlive()) ExtraAnimationManager.Instance?.DoEndAnimation(mySourceCharacter);
        EndAndDestroy();
    }
}
