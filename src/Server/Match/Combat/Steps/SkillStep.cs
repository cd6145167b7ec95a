using Common;

namespace Server;

/// <summary>
/// Base class for the server's part of skill steps, with one subclass for each type of step. Steps have no state; anything that takes
/// longer is an <see cref="OngoingEffect"/>.
/// </summary>
/// <remarks>
/// 1. Aim along <c>cast.Skill.Rot</c>, the direction of the press. The toy may have turned since.
/// 2. Start from <c>cast.Origin</c>, not from the caster's position on the server: the player sees the toy ahead of that.
/// 3. Steps that are due after the skill was interrupted don't run, unless their files set <c>StartAfterActionEnd</c>.
/// 4. An action that a step starts on the caster must be able to run in parallel with the skill's own action: check the table of
///    exclusions first. Use SkillMove or SkillFloatMove for leaps, never a Roll inside a Roll.
/// 5. Identify a step by its index in the skill's list, which includes empty entries.
/// 6. Read properties from <c>cast.Props</c>, which include the properties of the weapon's kits.
/// </remarks>
abstract class SkillStep
{
    /// <summary>The steps by type. Each type has a class of the same name with the suffix <c>Step</c>.</summary>
    static readonly Dictionary<SkillTriggerType, SkillStep> steps = Enum.GetValues<SkillTriggerType>()
        .Select(type => (Type: type, Class: typeof(SkillStep).Assembly.GetType($"{nameof(Server)}.{type}Step")))
        .Where(step => step.Class != null).ToDictionary(step => step.Type, step => (SkillStep)Activator.CreateInstance(step.Class!)!);

    /// <summary>Returns the step of a type; null if the server does nothing for it.</summary>
    public static SkillStep? For(SkillTriggerType type) => steps.GetValueOrDefault(type);

    /// <summary>Whether the server supports at least one step of a skill.</summary>
    public static bool IsSupported(int skillId) =>
        SkillInfo.Find(skillId)?.TriggerList.Exists(step => step != null && steps.ContainsKey(step.TriggerType)) == true;

    public abstract void Execute(SkillCast cast, int index);
}
