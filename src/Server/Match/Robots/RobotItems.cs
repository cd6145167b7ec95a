using Common;

namespace Server;

/// <summary>
/// Lets a robot use the items in its bag. It eats when it is weak, fires rockets at enemies, and flies away on a carpet when it is in a
/// hurry.
/// </summary>
static class RobotItems
{
    const float MinEnemyDistance = 3, RocketRange = 7;

    public static bool TryUse(CharacterEntity toy, GameEntity? enemy, bool isUrgent, Match match)
    {
        var distance = enemy == null ? float.MaxValue : enemy.DistanceTo(toy);
        foreach (var (cell, slot) in toy.Bag)
        {
            var entity = match.Game.GetEntity(slot.Entities.FirstOrDefault());
            var isUseful = entity?.Info.ClassId switch
            {
                ClassIds.LunchBox => toy.Hp < CharacterEntity.FullHp / 2 && distance > MinEnemyDistance,
                ClassIds.Firework => distance is > MinEnemyDistance and < RocketRange,
                ClassIds.FlyingCarpet => isUrgent,
                _ => false,
            };
            if (isUseful) return match.Inventory.Use(toy, cell) == 0;
        }
        return false;
    }
}
