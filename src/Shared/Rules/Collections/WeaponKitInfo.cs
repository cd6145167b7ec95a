namespace Common;

/// <summary>
/// What a kit changes about a weapon, with the kind of its value: a list of <see cref="WeaponComboSkillInfo"/>, the id of
/// a skill, whether a syringe poisons, or an <see cref="Common.AutoAimType"/>.
/// </summary>
public enum WeaponKitParamType { ComboSkill, NormalSkill, SyringePoison, AimSkill, ShieldBrokenSkill, AutoAimType, BrokenSkill }

/// <summary>Something to fit to a weapon. What it costs and how rare it is stands with its reward of the same id.</summary>
public sealed class WeaponKitInfo
{
    /// <summary>The kit of a number; none when there is none.</summary>
    public static WeaponKitInfo? Find(int id) => WeaponKitManager.Instance.GetInfo(id);

    public int ClassId;

    /// <summary>Text keys, or texts that are shown as they are.</summary>
    public string NameKey = "", MemoKey = "";

    public string Name => Host.Current.GetText(NameKey);
    public string Memo => Host.Current.GetText(MemoKey);

    public List<int> FitWeapons = [];

    /// <summary>A weapon wears one of these at most.</summary>
    public bool Unique;

    public int EffectTrigger;

    /// <summary>Properties that it adds, and those that it adds to certain weapons instead.</summary>
    public Dictionary<PropType, int>? Props;
    public Dictionary<int, Dictionary<PropType, int>>? ReplaceProps;

    /// <summary>Other changes, and those that it makes to certain weapons instead.</summary>
    public Dictionary<WeaponKitParamType, object>? Params;
    public Dictionary<int, Dictionary<WeaponKitParamType, object>>? ReplaceParams;
}
