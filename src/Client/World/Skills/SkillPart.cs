using Common;
using Engine;

namespace Client;

/// <summary>Base class for components that extend the <see cref="SkillScenario"/> on the same object.</summary>
public abstract class SkillPart : Component
{
    public SkillScenario mySkillScenario;

    protected SceneObject? mySource => mySkillScenario.mySource;
    protected IBattleObject? mySourceBattleObject => mySkillScenario.mySourceBattleObject;
    protected SceneObject? mySkillTarget => mySkillScenario.mySkillTarget;
    protected SkillEntity? myEntity => mySkillScenario.mySkillEntity;
}
