using Common;

namespace Server;

/// <summary>
/// What one kind of step in the files of a skill does. It has no state; what goes on for longer is a <see cref="OngoingEffect"/>.
/// </summary>
/// <remarks>
/// 1. Aim along <c>cast.Skill.Rot</c>, the direction of the press. The toy may turn while it walks.
/// 2. Start from <c>cast.From</c>, never from the caster's place: he sees himself ahead of it.
/// 3. A step that is due after its skill was broken off isn't done, unless its file says StartAfterActionEnd.
/// 4. An action that a step starts on the caster must run beside the skill's own type: ask the table first. Leaps are SkillMove or
///    SkillFloatMove, never a Roll inside a Roll.
/// 5. A step is named by its place in the skill's list, empty places counted.
/// 6. Properties are those of <c>cast.Props</c>: the weapon's kits are in them.
/// </remarks>
abstract class SkillStep
{
    /// <summary>Each kind has a class that is called like it.</summary>
    static readonly Dictionary<SkillTriggerType, SkillStep> kinds = Enum.GetValues<SkillTriggerType>()
        .Select(kind => (Kind: kind, Class: typeof(SkillStep).Assembly.GetType($"{nameof(Server)}.{kind}Step")))
        .Where(step => step.Class != null).ToDictionary(step => step.Kind, step => (SkillStep)Activator.CreateInstance(step.Class!)!);

    /// <summary>None for a kind that the server does nothing with.</summary>
    public static SkillStep? For(SkillTriggerType type) => kinds.GetValueOrDefault(type);

    /// <summary>Whether the server can do anything of a skill.</summary>
    public static bool IsSupported(int skillId) =>
        SkillInfo.Find(skillId)?.TriggerList.Exists(step => step != null && kinds.ContainsKey(step.TriggerType)) == true;

    public abstract void Do(SkillCast cast, int index);
}
