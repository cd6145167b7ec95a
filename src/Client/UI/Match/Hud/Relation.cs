using Common;

namespace Client;

/// <summary>Relation of a character to the local player. Lists of colours and icons in templates use the same order.</summary>
enum Relation { Self, Friend, Enemy }

static class Relations
{
    /// <param name="isOwn">Whether the character is the player's own.</param>
    public static Relation Of(int faction, bool isOwn)
    {
        if (isOwn) return Relation.Self;
        return faction == MeManager.Faction ? Relation.Friend : Relation.Enemy;
    }

    public static Relation Of(CharacterEntity toy) => Of(toy.Faction, toy == MeManager.MainCharacterEntity);
}
