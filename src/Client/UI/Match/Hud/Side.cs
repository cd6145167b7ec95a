using Common;

namespace Client;

/// <summary>Whose somebody is. It decides his colours and pictures; lists of those in templates have this order, too.</summary>
enum Side { Own, Friend, Enemy }

static class Sides
{
    /// <param name="isOwn">Whether it is the toy of the player himself.</param>
    public static Side Of(int faction, bool isOwn)
    {
        if (isOwn) return Side.Own;
        return faction == MeManager.Faction ? Side.Friend : Side.Enemy;
    }

    public static Side Of(CharacterEntity toy) => Of(toy.Faction, toy == MeManager.MainCharacterEntity);
}
