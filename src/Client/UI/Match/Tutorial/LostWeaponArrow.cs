using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Moves an arrow that marks where a weapon appears. While the weapon that the player has thrown lies closer, the arrow marks that one.
/// </summary>
public sealed class LostWeaponArrow : Component
{
    Weapon? lastWeapon;

    protected override void EachFrame()
    {
        if (MeManager.MainCharacter is not { } me) return;
        lastWeapon = me.myEquipAgent.myWeapon ?? lastWeapon;
        var spawnPoint = Obj.Parent!.Position;
        Obj.Position = FindLostWeapon(me, spawnPoint) is { } position ? position with { Y = spawnPoint.Y } : spawnPoint;
    }

    Vector3? FindLostWeapon(MyCharacter me, Vector3 spawnPoint)
    {
        if (!lastWeapon.IsAlive() || lastWeapon.myOwner != null || !lastWeapon.myActionAgent.IsCurrentIdle) return null;
        if (TutorialPanel.Instance?.Requires(lastWeapon) != true) return null;
        var (from, to) = (me.Obj.Position, lastWeapon.Obj.Position);
        return Vector3.Distance(from, to) < Vector3.Distance(from, spawnPoint) && CanWalkStraight(me, to) ? to : null;
    }

    /// <summary>Returns whether neither a wall nor a hole is between the player and a position.</summary>
    static bool CanWalkStraight(MyCharacter me, Vector3 to)
    {
        const float MaxDeviation = 0.5f;
        const int Samples = 16;
        var from = me.Obj.Position;
        var offset = (to - from) with { Y = 0 };
        var end = me.myMoveAgent.myNavAgent.MoveAlone(from, offset);
        if (Vector3.Distance(end, from + offset) > MaxDeviation) return false;
        var terrain = MeManager.MainGame?.GridTerrain;
        return !Enumerable.Range(1, Samples).Any(i => terrain?.GetTerrainType(from + offset * i / Samples) == GridTerrainType.Fall);
    }
}
