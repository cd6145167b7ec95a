using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Spawns an entity at a marker of the scene or, without a marker, at the source entity.</summary>
public sealed class SpawnEntityBehaviour : GuideBehaviourBase
{
    public string mySourcePath = "";
    [EntityClass] public int myEntityClassId;
    public SceneObject? myTransfrom;

    /// <summary>
    /// <see cref="myDrop"/> makes the source appear to drop the entity. <see cref="myArm"/> makes the source character hold it.
    /// </summary>
    public bool myDrop, myArm;

    protected override void DoBehaviourImpl()
    {
        var (pos, rot) = (myTransfrom?.Position ?? Vector3.Zero, myTransfrom?.Rotation ?? Quaternion.Identity);
        OperGuideSpawnEntity.DoOperation(GuideManager.GetEntityId(mySourcePath), myEntityClassId, pos, rot, myDrop, myArm);
    }
}

public sealed class DestroyEntityBehaviour : GuideBehaviourBase
{
    public string mySourcePath = "";
    public bool Immediate;

    protected override void DoBehaviourImpl() => OperGuideDestroyEntity.DoOperation(GuideManager.GetEntityId(mySourcePath), Immediate);
}

/// <summary>Spawns the tutorial's next enemy.</summary>
public sealed class AppearEnemyBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl() => OperGuideAppearEnemy.DoOperation();
}

/// <summary>Gives an order to a character that the server controls.</summary>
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
        var (id, followedId) = (GuideManager.GetEntityId(mySourcePath), GuideManager.GetEntityId(myFollowPath));
        var (pos, rot) = (myTarget?.Position ?? Vector3.Zero, myTarget?.Rotation ?? Quaternion.Identity);
        OperGuideDriveAi.DoOperation(
            myType, id, followedId, myLookFollower, myOffset, pos, rot, myShouldRotate, myFixedRot, mySpeedScale, myFreedom);
    }
}

/// <summary>Reports the player's progress to the server.</summary>
public sealed class RecordProgressBehaviour : GuideBehaviourBase
{
    public GuideGameProgressType myProgress;

    protected override void DoBehaviourImpl() => OperGuideRecordProgress.DoOperation(myProgress);
}

public sealed class EndGameBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl() => End();

    /// <summary>Ends the tutorial, resuming the game if it is paused and unblocking all keys.</summary>
    public static void End()
    {
        MyControlManager.Instance?.ClearInterruptKey();
        Time.Scale = 1;
        OperGuideEndGame.DoOperation();
    }
}
