using System.Reflection;

namespace Common;

/// <summary>
/// The parts of the configuration that this program uses. The records also contain settings that only other servers and clients support,
/// and authors need to know which ones have no effect here.
/// </summary>
public interface IConfigUsage
{
    /// <summary>Whether the program reads a member of a record.</summary>
    bool IsRead(MemberInfo member);

    /// <summary>Whether matches support the entities of a configuration class.</summary>
    bool SupportsType(Type info);

    /// <summary>Whether the server has rules for a type of mode.</summary>
    bool SupportsMode(GameType type);

    /// <summary>Whether a type of skill step is implemented.</summary>
    bool SupportsStep(SkillTriggerType step);

    /// <summary>Whether the action that <see cref="WeaponInfo.Use"/> names is implemented.</summary>
    bool SupportsWeapon(WeaponInfo weapon);
}
