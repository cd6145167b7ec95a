using Common;

namespace Server;

/// <summary>Finds items that a robot should pick up: plasters when it is weak, and other items if they are very close.</summary>
static class RobotItemGoals
{
    const float Plasters = 2, FarPlasters = 8, Crumbs = 1.5f;

    /// <param name="foe">The nearest enemy. The robot only goes for items that are less than half as far away.</param>
    /// <param name="craft">1 for the best robots, which know how useful a plaster is.</param>
    public static RobotGoal? Find(CharacterEntity toy, GameEntity? foe, Match match, float craft)
    {
        var isWeak = toy.Hp < CharacterEntity.FullHp / 2;
        var maxItemDistance = foe == null ? Crumbs : MathF.Min(Crumbs, foe.DistanceTo(toy) / 2);
        var maxPlasterDistance = isWeak ? float.Lerp(Plasters, FarPlasters, craft) : maxItemDistance;
        ItemEntity? best = null;
        var nearest = float.MaxValue;
        foreach (var entity in match.Game.EntityDict.Values)
        {
            if (entity is not ItemEntity item) continue;
            if (item is not ItemPassiveBuffEntity && !item.ItemInfo.InBag) continue;
            var maxDistance = item is ItemPassiveBuffEntity { ItemPassiveBuffInfo.Hp: > 0 } ? maxPlasterDistance : maxItemDistance;
            var distance = item.DistanceTo(toy);
            if (distance >= maxDistance || distance >= nearest || match.Rules.Shuns(item.Pos)) continue;
            if (match.Items.IsAvailableFor(toy, item)) (best, nearest) = (item, distance);
        }
        return best == null ? null : new RobotGoal(best, 0.1f);
    }
}
