using Common;

namespace Server;

/// <summary>Finds items that a robot should pick up: plasters when it is weak, and other items if they are very close.</summary>
static class RobotItemGoals
{
    const float PlasterRange = 2, MaxPlasterRange = 8, ItemRange = 1.5f;

    /// <param name="enemy">
    /// The nearest enemy. The robot only goes for items that are less than half as far away, except for plasters when it is weak.
    /// </param>
    /// <param name="tacticalSkill">1 for the best robots, which know how useful a plaster is.</param>
    public static RobotGoal? Find(CharacterEntity toy, GameEntity? enemy, Match match, float tacticalSkill)
    {
        var isWeak = toy.Hp < CharacterEntity.FullHp / 2;
        var maxItemDistance = enemy == null ? ItemRange : MathF.Min(ItemRange, enemy.DistanceTo(toy) / 2);
        var maxPlasterDistance = isWeak ? float.Lerp(PlasterRange, MaxPlasterRange, tacticalSkill) : maxItemDistance;
        ItemEntity? best = null;
        var nearest = float.MaxValue;
        foreach (var entity in match.Game.EntityDict.Values)
        {
            if (entity is not ItemEntity item) continue;
            if (item is not ItemPassiveBuffEntity && !item.ItemInfo.InBag) continue;
            var maxDistance = item is ItemPassiveBuffEntity { ItemPassiveBuffInfo.Hp: > 0 } ? maxPlasterDistance : maxItemDistance;
            var distance = item.DistanceTo(toy);
            if (distance >= maxDistance || distance >= nearest || match.Rules.IsAvoided(item.Pos)) continue;
            if (match.Items.IsAvailableFor(toy, item)) (best, nearest) = (item, distance);
        }
        return best == null ? null : new RobotGoal(best, 0.1f);
    }
}
