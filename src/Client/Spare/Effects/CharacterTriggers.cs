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
    protected float Left { get; private set; }

    protected override void WhenStarted()
    {
        Left = mySourceCharacter == null ? 0 : myTargetPos.Length();
        if (Left <= Const.Epsilon) EndAndDestroy();
        else direction = Space.Rotate(mySource.Rotation, myTargetPos) / Left;
    }

    /// <summary>Goes on by a length; at the end of the way the effect ends.</summary>
    protected void Go(float length)
    {
        length = MathF.Min(length, Left);
        if (mySourceCharacter.IsAlive()) mySourceCharacter.myMoveAgent.DoMove(direction * length, onGround: true, allowSplit: true);
        Left -= length;
        if (Left <= Const.Epsilon) EndAndDestroy();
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
        if (Left <= Const.Epsilon) return;
        DebugUtils.AssertPositive(myTime, "");
        mySpeed = Left / myTime;
    }

    protected override void EachFrame()
    {
        if (Left > Const.Epsilon) Go(Time.Delta * mySpeed);
    }
}

/// <summary>Moves the character ever faster, or ever slower.</summary>
public sealed class CharacterMoveAccTrigger : CharacterMover
{
    float myTimeElapsed, myPreDist;

    public float mySpeed, myAcc;

    protected override void EachFrame()
    {
        if (Left <= Const.Epsilon) return;
        myTimeElapsed += DeltaTime;
        var covered = mySpeed * myTimeElapsed + myAcc * myTimeElapsed * myTimeElapsed / 2;
        Go(covered - myPreDist);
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
