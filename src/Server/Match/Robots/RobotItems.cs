using Common;

namespace Server;

/// <summary>
/// How a robot uses what is in its bag: it eats when it is weak, lets rockets fly at enemies, and flies away itself when it is in haste.
/// </summary>
static class RobotItems
{
    /// <summary>Nobody eats when an enemy is so near. Rockets need more room, and go so far.</summary>
    const float Peace = 3, Far = 7;

    public static bool TryUse(CharacterEntity toy, GameEntity? foe, bool isInHaste, Match match)
    {
        var distance = foe == null ? float.MaxValue : foe.DistanceTo(toy);
        foreach (var (cell, content) in toy.Bag)
        {
            var thing = match.Game.GetEntity(content.Entities.FirstOrDefault());
            var isOfUse = thing?.Info.ClassId switch
            {
                ClassIds.LunchBox => toy.Hp < CharacterEntity.FullHp / 2 && distance > Peace,
                ClassIds.Firework => distance is > Peace and < Far,
                ClassIds.FlyingCarpet => isInHaste,
                _ => false,
            };
            if (isOfUse) return match.Inventory.Use(toy, cell) == 0;
        }
        return false;
    }
}
