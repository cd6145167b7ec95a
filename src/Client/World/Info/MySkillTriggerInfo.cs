using Common;
using Engine;

namespace Client;

/// <summary>A step of a skill in a template, for authoring tools. Matches use the steps in the configuration.</summary>
public class MySkillTriggerInfo : Component
{
    public virtual SkillTriggerInfo? GetInfo() => null;
}
