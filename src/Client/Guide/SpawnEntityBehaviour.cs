using System.Numerics;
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
