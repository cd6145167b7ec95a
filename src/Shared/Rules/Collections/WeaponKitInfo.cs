namespace Common;

/// <summary>
/// What a kit changes about a weapon. The value is a list of <see cref="WeaponComboSkillInfo"/> for <c>ComboSkill</c>, a bool for
/// <c>SyringePoison</c>, an <see cref="Common.AutoAimType"/> for <c>AutoAimType</c>, and a skill id for the others.
/// </summary>
public enum WeaponKitParamType { ComboSkill, NormalSkill, SyringePoison, AimSkill, ShieldBrokenSkill, AutoAimType, BrokenSkill }

/// <summary>A kit that players can put on a weapon. Its price and quality are in the <see cref="RewardInfo"/> with the same id.</summary>
public sealed class WeaponKitInfo
{
    /// <summary>Returns the kit with an id, or null if there is none.</summary>
    public static WeaponKitInfo? Find(int id) => WeaponKitManager.Instance.GetInfo(id);

    public int ClassId;

    /// <summary>Text keys, or literal text that is shown unchanged.</summary>
    public string NameKey = "", MemoKey = "";

    public string Name => Host.Current.GetText(NameKey);
    public string Memo => Host.Current.GetText(MemoKey);

    public List<int> FitWeapons = [];

    /// <summary>Whether the kit is unique. A weapon can have only one unique kit.</summary>
    public bool Unique;

    public int EffectTrigger;

    /// <summary>The properties that the kit adds. For the weapons in <see cref="ReplaceProps"/>, it adds those instead.</summary>
    public Dictionary<PropType, int>? Props;
    public Dictionary<int, Dictionary<PropType, int>>? ReplaceProps;

    /// <summary>The kit's other changes. For the weapons in <see cref="ReplaceParams"/>, those apply instead.</summary>
    public Dictionary<WeaponKitParamType, object>? Params;
    public Dictionary<int, Dictionary<WeaponKitParamType, object>>? ReplaceParams;
}
