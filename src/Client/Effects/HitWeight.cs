using Common;

namespace Client;

/// <summary>
/// How hard a hit looks and sounds: 1 light, 2 medium, 3 heavy. Its effects are told as "weight"; those that shake the view ask for "own",
/// which is there only when the player has hit or was hit.
/// </summary>
public static class HitWeight
{
    /// <summary>From so many points of damage on a hit is medium, and heavy.</summary>
    const float Medium = 12, Heavy = 20;

    /// <param name="damage">The share of the target's health that was lost; <see cref="CharacterEntity.FullHp"/> is all of it.</param>
    /// <param name="isBang">Explosions are always heavy.</param>
    public static void AddParams(Dictionary<string, object> param, IBattleObject? target, IBattleObject? source, int damage, bool isBang)
    {
        // Things have no weight of their own to lose.
        var weight = target is MyCharacter character ? Of(character, damage, isBang) : 1;
        var isOwn = MeManager.MainCharacter is { } me && (me == target || me == source);
        if (isOwn) param[EffectParams.LocalPlayerWeight] = weight;
        // What happens between others is quieter, so that the own fight stands out.
        param[EffectParams.Weight] = isOwn ? weight : Math.Max(1, weight - 1);
    }

    static int Of(MyCharacter character, int damage, bool isBang)
    {
        var points = MathF.Round((float)damage * character.GetBattleProp(PropType.MaxHp) / CharacterEntity.FullHp);
        if (isBang || points >= Heavy) return 3;
        return points >= Medium ? 2 : 1;
    }
}
