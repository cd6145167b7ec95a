using Common;

namespace Client;

/// <summary>
/// How heavy a hit looks and sounds: 1 light, 2 medium, 3 heavy. Effects get it as "weight". Those that shake the camera use "own", which
/// is only there when the local player has hit or was hit.
/// </summary>
public static class HitWeight
{
    /// <summary>Minimum damage of a medium and of a heavy hit, in health points.</summary>
    const float Medium = 12, Heavy = 20;

    /// <param name="damage">The lost fraction of the target's health, where <see cref="CharacterEntity.FullHp"/> is all of it.</param>
    /// <param name="isBang">Whether it was an explosion, which is always heavy.</param>
    public static void AddParams(Dictionary<string, object> param, IBattleObject? target, IBattleObject? source, int damage, bool isBang)
    {
        // Only characters have a maximum health to compute the points from.
        var weight = target is MyCharacter character ? Of(character, damage, isBang) : 1;
        var involvesLocalPlayer = MeManager.MainCharacter is { } me && (me == target || me == source);
        if (involvesLocalPlayer) param[EffectParams.LocalPlayerWeight] = weight;
        // Hits between others are lighter, so that the local player's own fight stands out.
        param[EffectParams.Weight] = involvesLocalPlayer ? weight : Math.Max(1, weight - 1);
    }

    static int Of(MyCharacter character, int damage, bool isBang)
    {
        var points = MathF.Round((float)damage * character.GetBattleProp(PropType.MaxHp) / CharacterEntity.FullHp);
        if (isBang || points >= Heavy) return 3;
        return points >= Medium ? 2 : 1;
    }
}
