using System.Numerics;

namespace Common;

/// <summary>A patch of grass. It hides the characters in it from all factions that have no character in the same patch.</summary>
public class GrassEntity : GameEntity
{
    readonly List<CharacterEntity> hiddenCharacters = [];

    public GrassInfo GrassInfo => (GrassInfo)Info;

    /// <summary>The characters that are hiding in the patch.</summary>
    public IReadOnlyList<CharacterEntity> HiddenCharacters => hiddenCharacters;

    public void Enter(CharacterEntity character)
    {
        if (hiddenCharacters.Contains(character)) return;
        hiddenCharacters.Add(character);
        character.GrassPatches.Add(this);
    }

    public void Leave(CharacterEntity character)
    {
        hiddenCharacters.Remove(character);
        character.GrassPatches.Remove(this);
    }

    /// <summary>Whether a faction sees the characters in this patch.</summary>
    public bool IsSeenBy(int faction) => hiddenCharacters.Exists(character => character.Faction == faction);

    public bool Contains(Vector3 position) => GrassInfo.PhyList.Exists(shape => CollisionMath.Overlaps(shape, Pos, Rot, 1, position, 0));
}
