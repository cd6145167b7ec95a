/*
 * Supplies data holders, singletons, static property functions and serialisable records that other
 * code of the namespace compiles against. Manager instances are shared through their static
 * Instance properties, and the methods called on them throw NotSupportedException. The functions
 * in Formula throw it too, GetFloatProp by way of GetProp.
 */
namespace Common;

// Shells of classes that the entities and matches name and that are being built in rules/, wire/ and model/.
// Whoever lands the real class deletes its shell here; the file goes with the last one.

public enum TrackSampleType { Loop, Stretch }
public enum MoneyReason { Win, Lose, Mvp }
/// <summary>
/// The members are numbered by position from 0, so inserting one renumbers those after it, wherever
/// the number is kept.
/// </summary>
public enum WeaponKitParamType { ComboSkill, NormalSkill, SyringePoison, AimSkill, ShieldBrokenSkill, AutoAimType, BrokenSkill }
public enum AccessoryMutexBehaviour { Paral, Immediate, Discard }

public class WeaponKitInfo
{
    public int ClassId;
    public List<int> FitWeapons = [];
    public bool Unique;
    /// <summary>
    /// Stays null until assigned, like the dictionaries below, whereas FitWeapons starts empty.
    /// </summary>
    public Dictionary<PropType, int>? Props;
    public Dictionary<int, Dictionary<PropType, int>>? ReplaceProps;
    /// <summary>
    /// Value types are boxed here, so a reader must unbox to the exact type: a stored int cast to
    /// float throws.
    /// </summary>
    public Dictionary<WeaponKitParamType, object>? Params;
    public Dictionary<int, Dictionary<WeaponKitParamType, object>>? ReplaceParams;
}

public class WeaponKitManager
{
    public static WeaponKitManager Instance { get; } = new();
    public WeaponKitInfo? GetInfo(int id) => throw new NotSupportedException();
}

public class AccessoryMutexManager
{
    public static AccessoryMutexManager Instance { get; } = new();
    public AccessoryMutexBehaviour GetBehaviour(int current, int other) => throw new NotSupportedException();
}

public class NumericalManager
{
    public static NumericalManager Instance { get; } = new();
    public int CalcLevelByExp(int exp, string key, out int remain) => throw new NotSupportedException();
}

public static class Formula
{
    public static int GetProp(Dictionary<PropType, int>? props, PropType type) => throw new NotSupportedException();
    /// <summary>
    /// The float divisor keeps the fraction: 2500 becomes 0.25, where integer division would give
    /// 0.
    /// </summary>
    public static float GetFloatProp(Dictionary<PropType, int>? props, PropType type) => GetProp(props, type) / 10000f;
    public static int SPEED(Dictionary<PropType, int>? props) => throw new NotSupportedException();
    public static int RUSH_SPEED(Dictionary<PropType, int>? props) => throw new NotSupportedException();
    public static void CALC_PROP(CharacterEntity character) => throw new NotSupportedException();
    public static void CALC_WEAPON_PROP(WeaponEntity weapon) => throw new NotSupportedException();
}

public class CharacterCompleteInfo(CharacterEntity character)
{
    /// <summary>
    /// Copied once on construction, so a later change of the character's Id doesn't show here, and
    /// a null character throws.
    /// </summary>
    public int Id = character.Id;
}

public class MonsterKillData : MySerializable;
public class MonsterKillRecorder : MySerializable;
public class PlayerStarRecorder : MySerializable;

public class PlayerKillRecorder : MySerializable
{
    public void ClearListener() { }
}

public class PlayerMineRecorder : MySerializable
{
    public void ClearListener() { }
}

public class FactionScore : MySerializable
{
    public FactionScoreInfo? Info;
    public void ClearListener() { }
}
