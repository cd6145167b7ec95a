using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Lets something appear: at a marker of the scene, or where somebody stands.</summary>
public sealed class SpawnEntityBehaviour : GuideBehaviourBase
{
    public string mySourcePath = "";
    [EntityClass] public int myEntityClassId;
    public SceneObject? myTransfrom;

    /// <summary>Whether it falls down, and whether the source has it in the hand then.</summary>
    public bool myDrop, myArm;

    protected override void DoBehaviourImpl()
    {
        var (pos, rot) = (myTransfrom?.Position ?? Vector3.Zero, myTransfrom?.Rotation ?? Quaternion.Identity);
        OperGuideSpawnEntity.DoOperation(GuideManager.EntityId(mySourcePath), myEntityClassId, pos, rot, myDrop, myArm);
    }
}

/// <summary>Takes an entity out of the match.</summary>
public sealed class DestroyEntityBehaviour : GuideBehaviourBase
{
    public string mySourcePath = "";
    public bool Immediate;

    protected override void DoBehaviourImpl() => OperGuideDestroyEntity.DoOperation(GuideManager.EntityId(mySourcePath), Immediate);
}

/// <summary>Lets the next of those appear who wait for the player.</summary>
public sealed class AppearEnemyBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl() => OperGuideAppearEnemy.DoOperation();
}

/// <summary>Tells a character that the server steers what to do from now on.</summary>
public sealed class DriveAiBehaviour : GuideBehaviourBase
{
    public string mySourcePath = "", myFollowPath = "";
    public bool myLookFollower;
    public AiStrategyType myType;
    public Vector3 myOffset;
    public SceneObject? myTarget;
    public bool myShouldRotate = true, myFixedRot;
    public float mySpeedScale = 1;
    public bool myFreedom;

    protected override void DoBehaviourImpl()
    {
        var (id, followedId) = (GuideManager.EntityId(mySourcePath), GuideManager.EntityId(myFollowPath));
        var (pos, rot) = (myTarget?.Position ?? Vector3.Zero, myTarget?.Rotation ?? Quaternion.Identity);
        OperGuideDriveAi.DoOperation(
            myType, id, followedId, myLookFollower, myOffset, pos, rot, myShouldRotate, myFixedRot, mySpeedScale, myFreedom);
    }
}

/// <summary>Tells the server how far the player has come.</summary>
public sealed class RecordProgressBehaviour : GuideBehaviourBase
{
    public GuideGameProgressType myProgress;

    protected override void DoBehaviourImpl() => OperGuideRecordProgress.DoOperation(myProgress);
}

/// <summary>The lesson is over.</summary>
public sealed class EndGameBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl() => End();

    /// <summary>Ends the lesson, with everything running and every key free, however it stood.</summary>
    public static void End()
    {
        MyControlManager.Instance?.ClearInterruptKey();
        Time.Scale = 1;
        OperGuideEndGame.DoOperation();
    }
}
