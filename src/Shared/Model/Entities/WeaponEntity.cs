namespace Common;

/// <summary>A weapon, on the map or in a character's hand, with the kits that its holder has fitted to it.</summary>
public class WeaponEntity : ActingEntity
{
    public event Action? OnScaleUpdate;

    /// <summary>Remaining durability.</summary>
    public int Quality;
    /// <summary>Start time of the last cooldown.</summary>
    public long LastSkillTime;
    /// <summary>Duration of the last cooldown in seconds.</summary>
    public float Cd;
    public float Scale = 1;
    /// <summary>Index of the navigation area that the weapon blocks while it stands on the map; -1 for none.</summary>
    public int NavMask = -1;
    /// <summary>Property changes from the fitted kits. Only SpeedScale is also added to the weapon's own properties.</summary>
    public Dictionary<PropType, int> KitPropDict = [];
    /// <summary>Weapon parameters that the fitted kits replace.</summary>
    public Dictionary<WeaponKitParamType, object> KitParamDict = [];
    /// <summary>Properties that the weapon adds to its holder.</summary>
    public Dictionary<PropType, int> PropDict = [];

    public WeaponInfo WeaponInfo => (WeaponInfo)Info;

    /// <summary>Gives the weapon its full durability, ammunition and energy.</summary>
    public virtual void Refill() => Quality = WeaponInfo.Quality;

    /// <summary>Adapts the weapon's size to its holder. The weapon keeps this size when it leaves the hand.</summary>
    public void UpdateScale(CharacterEntity holder)
    {
        var scale = CombatStats.GetScale(this, holder);
        if (MathF.Abs(scale - Scale) >= Const.Epsilon) SetScale(scale);
    }

    public void SetScale(float scale)
    {
        Scale = scale;
        OnScaleUpdate?.Invoke();
    }

    /// <summary>Adds kits to those already fitted. Unsuitable kits are logged and skipped.</summary>
    public void LoadKits(IEnumerable<int> kits)
    {
        var hasUniqueKit = false;
        foreach (var id in kits)
        {
            if (WeaponKitInfo.Find(id) is not { } kit) continue;
            if (!kit.FitWeapons.Contains(Info.ClassId))
            {
                LogUtils.Error($"Unsupport Kit, Kit ID:{kit.ClassId}, WeaponID:{Info.ClassId}");
                continue;
            }
            if (kit.Unique && hasUniqueKit)
            {
                LogUtils.Error($"Unsupport Another Unique Kit, Kit ID:{kit.ClassId}, WeaponID:{Info.ClassId}");
                continue;
            }
            hasUniqueKit |= kit.Unique;
            AddKitProp(kit.ReplaceProps?.GetValueOrDefault(Info.ClassId) ?? kit.Props);
            SetKitParam(kit.ReplaceParams?.GetValueOrDefault(Info.ClassId) ?? kit.Params);
        }
        Formula.CALC_WEAPON_PROP(this);
    }

    public void UnloadKits()
    {
        KitParamDict.Clear();
        KitPropDict.Clear();
        Formula.CALC_WEAPON_PROP(this);
    }

    public void AddKitProp(Dictionary<PropType, int>? props)
    {
        foreach (var (type, value) in props ?? []) KitPropDict[type] = KitPropDict.GetValueOrDefault(type) + value;
    }

    public void SetKitParam(Dictionary<WeaponKitParamType, object>? parameters)
    {
        foreach (var (type, value) in parameters ?? []) KitParamDict[type] = value;
    }

    /// <summary>Starts a cooldown.</summary>
    /// <param name="owner">The character whose properties shorten the cooldown, together with the weapon's kits.</param>
    /// <param name="extraSeconds">Additional seconds that neither properties nor kits shorten.</param>
    public void StartCooldown(float cd, CharacterEntity? owner, float extraSeconds = 0)
    {
        if (cd == 0 && extraSeconds == 0) return;
        if (owner != null) cd = Formula.CD(Formula.MergeKitProp(owner.PropDict, KitPropDict), cd);
        (LastSkillTime, Cd) = (TimeManager.Instance.GetTime(), cd + extraSeconds);
    }

    /// <summary>Whether the weapon is on cooldown.</summary>
    public bool IsInCd => Cd > 0 && TimeManager.Instance.CalcTimeElapsed(LastSkillTime) < Cd;

    public int GetSkillId() => GetKitParam(WeaponKitParamType.NormalSkill, WeaponInfo.SkillId);

    public int GetBrokenSkillId() => GetKitParam(WeaponKitParamType.BrokenSkill, WeaponInfo.BrokenSkillId);

    /// <summary>Whether the attack continues for as long as its button is held.</summary>
    public bool IsContinuedCast() => SkillInfo.Find(GetSkillId()) is { IsSkillDown: true };

    public override void Apply()
    {
        WorldObject?.SetScale(Scale);
        base.Apply();
        Formula.CALC_WEAPON_PROP(this);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref ActionHandler);
        w.Int32(ref Quality);
        w.Int64(ref LastSkillTime);
        w.Float(ref Cd);
        w.Float(ref Scale);
        w.Int32(ref NavMask);
    }

    /// <summary>Returns a parameter that a kit can replace.</summary>
    protected int GetKitParam(WeaponKitParamType type, int ownValue) =>
        KitParamDict.TryGetValue(type, out var value) ? (int)value : ownValue;
}
