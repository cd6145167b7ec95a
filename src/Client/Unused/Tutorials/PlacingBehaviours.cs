using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>Spawns a weapon at a weapon spawn point.</summary>
public sealed class SpawnWeaponBehaviour : GuideBehaviourBase
{
    public int myWeapon;
    public WeaponSpawnObject mySpawnObj;

    protected override void DoBehaviourImpl() => OperForceSpawnWeapon.DoOperation(myWeapon, mySpawnObj.myEntity?.Id ?? -1);
}

/// <summary>Makes a character move closer to something or away from it.</summary>
public sealed class CharacterMoveAroundBehaviour : GuideBehaviourBase
{
    public string mySourcePath = "", myTargetPath = "";
    public float mySpeedScale = 1;

    /// <summary>The desired distance from the target. The character always moves at least <see cref="myMoveMinDist"/>.</summary>
    public float myMaxDist, myMoveMinDist;
    public bool myNear;

    protected override void DoBehaviourImpl()
    {
        if (GuideManager.Find(mySourcePath) is not { } source || GuideManager.Find(myTargetPath) is not { } target) return;
        var offset = (myNear ? target.Position - source.Position : source.Position - target.Position) with { Y = 0 };
        var (dir, distance) = (Space.NormalizeOrZero(offset), offset.Length());
        var step = MathF.Max(myMoveMinDist, myNear ? distance - myMaxDist : myMaxDist - distance);
        var (id, goal) = (GuideManager.GetEntityId(mySourcePath), source.Position + dir * step);
        OperGuideDriveAi.DoOperation(
            AiStrategyType.GuideMove, id, -1, false, Vector3.Zero, goal, Space.LookAlong(dir), true, false, mySpeedScale, false);
    }
}
