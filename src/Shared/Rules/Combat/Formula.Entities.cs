namespace Common;

/// <summary>Adds up the properties of characters and weapons from everything that affects them.</summary>
public static partial class Formula
{
    public static void AddProp(CharacterEntity character, Dictionary<PropType, int> add) => AddProp(character.PropDict, add);

    /// <summary>Recalculates a character's properties after something that affects them has changed.</summary>
    public static void CALC_PROP(CharacterEntity character)
    {
        character.BeforeCalcProp();
        var props = character.PropDict = new(character.CharacterInfo.PropDict);
        var levelKey = character.Game?.Info.LevelCfgKey ?? "";
        if (NumericalManager.Instance.GetLevelProp(character.AdditionLevel + character.Level, levelKey) is { } level) AddProp(props, level);
        AddProp(props, character.PassivePropDict);
        foreach (var add in character.ActionPropDict.Values) AddProp(props, add);
        if (character.WeaponPropDict != null) AddProp(props, character.WeaponPropDict);
        foreach (var add in character.AccessoryPropDict.Values) AddProp(props, add);
        if (character.GamePropDict != null) AddProp(props, character.GamePropDict);
        if (character.Game?.GetEntity(character.Weapon) is WeaponEntity weapon) weapon.UpdateScale(character);
        character.FirePropUpdated();
    }

    /// <summary>
    /// Recalculates a weapon's properties. From its kits, it includes only the speed, because that always applies. All other kit properties
    /// only apply while the weapon is used.
    /// </summary>
    public static void CALC_WEAPON_PROP(WeaponEntity weapon)
    {
        weapon.PropDict = new(weapon.WeaponInfo.PropDict);
        if (weapon.KitPropDict.TryGetValue(PropType.SpeedScale, out var speed))
            weapon.PropDict[PropType.SpeedScale] = weapon.PropDict.GetValueOrDefault(PropType.SpeedScale) + speed;
    }
}
