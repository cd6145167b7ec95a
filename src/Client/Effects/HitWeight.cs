using Common;

namespace Client;

/// <summary>
/// How heavy a hit looks and sounds: 1 is light, 2 is medium and 3 is heavy. Effects receive it as the parameter "weight". Effects that
/// shake the camera use "own", which is only set if the local player dealt or took the hit.
/// </summary>
public static class HitWeight
{
    /// <summary>Minimum damage for each weight, in health points.</summary>
    const float MediumDamage = 12, HeavyDamage = 20;

    /// <param name="damage">The target's lost health; <see cref="CharacterEntity.FullHp"/> means all of it.</param>
    /// <param name="isBang">Whether it was an explosion, which is always heavy.</param>
    public static void AddParams(Dictionary<string, object> param, IBattleObject? target, IBattleObject? source, int damage, bool isBang)
    {
        // Hits on other objects are light, because only characters have a maximum health to compute the points from.
        var weight = target is MyCharacter character ? GetWeight(character, damage, isBang) : 1;
        var involvesLocalPlayer = MeManager.MainCharacter is { } me && (me == target || me == source);
        if (involvesLocalPlayer) param[EffectParams.LocalPlayerWeight] = weight;
        // Hits between others are lighter, so that the local player's own fight stands out.
        param[EffectParams.Weight] = involvesLocalPlayer ? weight : Math.Max(1, weight - 1);
    }

    static int GetWeight(MyCharacter character, int damage, bool isBang)
    {
        var points = MathF.Round((float)damage * character.GetBattleProp(PropType.MaxHp) / CharacterEntity.FullHp);
        if (isBang || points >= HeavyDamage) return 3;
        return points >= MediumDamage ? 2 : 1;
    }
}
