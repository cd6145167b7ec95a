using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Moves the character along a short way, beside whatever else moves him.</summary>
public abstract class CharacterMover : BaseTrigger
{
    Vector3 direction;

    /// <summary>The way, as the character sees it at the start.</summary>
    public Vector3 myTargetPos;

    /// <summary>What is left of the way.</summary>
    protected float RemainingDistance { get; private set; }

    protected override void WhenStarted()
    {
        RemainingDistance = mySourceCharacter == null ? 0 : myTargetPos.Length();
        if (RemainingDistance <= Const.Epsilon) EndAndDestroy();
        else direction = Space.Rotate(mySource.Rotation, myTargetPos) / RemainingDistance;
    }

    /// <summary>Goes on by a length; at the end of the way the effect ends.</summary>
    protected void MoveBy(float length)
    {
        length = MathF.Min(length, RemainingDistance);
        if (mySourceCharacter.IsAlive()) mySourceCharacter.myMoveAgent.DoMove(direction * length, onGround: true, allowSplit: true);
        RemainingDistance -= length;
        if (RemainingDistance <= Const.Epsilon) EndAndDestroy();
    }
}

/// <summary>Moves the character a way in a time.</summary>
public sealed class CharacterMoveTrigger : CharacterMover
{
    float mySpeed;

    /// <summary>Seconds.</summary>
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

/// <summary>Moves the character ever faster, or ever slower.</summary>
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

/// <summary>Lets the character run on as he did before something else was played.</summary>
public sealed class CharacterRestoreMoveTrigger : BaseTrigger
{
    public void OnTriggerStart()
    {
        mySourceCharacter?.myMoveAgent.RestoreMove();
        EndAndDestroy();
    }
}

/// <summary>Shows another body of the character.</summary>
public sealed class CharacterSwitchBodyTrigger : BaseTrigger
{
    public string myBodyName = "";

    /// <summary>Holds the new body as if its hands were empty.</summary>
    public bool myResetWeapon;

    public void OnTriggerStart()
    {
        mySourceCharacter?.myBodyAgent.SwitchBody(myBodyName, myResetWeapon);
        EndAndDestroy();
    }
}

/// <summary>Ends the gesture that the character makes.</summary>
public sealed class CharacterDoExtraAnimationEndTrigger : BaseTrigger
{
    public void OnTriggerStart()
    {
        if (mySourceCharacter.IsAlive()) ExtraAnimationManager.Instance?.DoEndAnimation(mySourceCharacter);
        EndAndDestroy();
    }
}
