using System.Reflection;

namespace Common;

/// <summary>
/// What the program makes of its configuration. The records hold more than that, for peers and files that have it; an author has to know
/// what does nothing here.
/// </summary>
public interface IConfigUsage
{
    /// <summary>Whether anything looks at a member of a record.</summary>
    bool IsRead(MemberInfo member);

    /// <summary>Whether matches know what to do with things of a class of records.</summary>
    bool SupportsType(Type info);

    /// <summary>Whether a kind of steps does anything.</summary>
    bool SupportsStep(SkillTriggerType step);

    /// <summary>Whether there is what a weapon's button is said to do.</summary>
    bool SupportsWeapon(WeaponInfo weapon);
}
