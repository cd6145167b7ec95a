using Common;

namespace Server;

/// <summary>What robots run to for its taste or to keep it: plasters when they are weak, and whatever else lies near their way.</summary>
static class RobotItemGoals
{
    const float Plasters = 2, FarPlasters = 8, Crumbs = 1.5f;

    /// <param name="foe">The nearest enemy. Nobody turns his back on him for a crumb that lies farther away.</param>
    /// <param name="craft">1 for the best: they know what a plaster is worth.</param>
    public static RobotGoal? Find(CharacterEntity toy, GameEntity? foe, Match match, float craft)
    {
        var isWeak = toy.Hp < CharacterEntity.FullHp / 2;
        var farCrumbs = foe == null ? Crumbs : MathF.Min(Crumbs, foe.DistanceTo(toy) / 2);
        var farPlasters = isWeak ? float.Lerp(Plasters, FarPlasters, craft) : farCrumbs;
        ItemEntity? best = null;
        var nearest = float.MaxValue;
        foreach (var entity in match.Game.EntityDict.Values)
        {
            if (entity is not ItemEntity item) continue;
            if (item is not ItemPassiveBuffEntity && !item.ItemInfo.InBag) continue;
            var far = item is ItemPassiveBuffEntity { ItemPassiveBuffInfo.Hp: > 0 } ? farPlasters : farCrumbs;
            var distance = item.DistanceTo(toy);
            if (distance >= far || distance >= nearest || match.Rules.Shuns(item.Pos)) continue;
            if (match.Items.IsAvailableFor(toy, item)) (best, nearest) = (item, distance);
        }
        return best == null ? null : new RobotGoal(best, 0.1f);
    }
}
