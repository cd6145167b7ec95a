/*
 * Resolves both paths to entity IDs and passes them, with the configured movement settings, to a
 * single OperGuideDriveAi operation.
 */
using System.Numerics;
using Common;
using Engine;

namespace Client;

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
        // Without myTarget, the order carries the zero position and no rotation, just as for a
        // target that stands unrotated at the origin.
        var (pos, rot) = (myTarget?.Position ?? Vector3.Zero, myTarget?.Rotation ?? Quaternion.Identity);
        OperGuideDriveAi.DoOperation(
            myType, id, followedId, myLookFollower, myOffset, pos, rot, myShouldRotate, myFixedRot, mySpeedScale, myFreedom);
    }
}
