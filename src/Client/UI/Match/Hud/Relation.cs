using Common;

namespace Client;

/// <summary>Whose somebody is. It decides his colours and pictures; lists of those in templates have this order, too.</summary>
enum Relation { Self, Friend, Enemy }

static class Relations
{
    /// <param name="isOwn">Whether it is the toy of the player himself.</param>
    public static Relation Of(int faction, bool isOwn)
    {
        if (isOwn) return Relation.Self;
        return faction == MeManager.Faction ? Relation.Friend : Relation.Enemy;
    }

    public static Relation Of(CharacterEntity toy) => Of(toy.Faction, toy == MeManager.MainCharacterEntity);
}
