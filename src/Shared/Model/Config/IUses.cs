using System.Reflection;

namespace Common;

/// <summary>
/// What the program makes of its configuration. The records hold more than that, for peers and files that have it; an author has to know
/// what does nothing here.
/// </summary>
public interface IUses
{
    /// <summary>Whether anything looks at a member of a record.</summary>
    bool Reads(MemberInfo member);

    /// <summary>Whether matches know what to do with things of a class of records.</summary>
    bool Has(Type info);

    /// <summary>Whether a kind of steps does anything.</summary>
    bool Does(SkillTriggerType step);

    /// <summary>Whether there is what a weapon's button is said to do.</summary>
    bool CanUse(WeaponInfo weapon);
}
