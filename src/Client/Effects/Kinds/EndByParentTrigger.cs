using Engine;

namespace Client;

/// <summary>Ends the effect when the action of its skill ends.</summary>
public sealed class EndByParentTrigger : BaseTrigger
{
    /// <summary>Ends the effect only if the action was interrupted.</summary>
    public bool OnlyBreak = true;

    protected override void WhenStarted()
    {
        if (!myParentObject.IsAlive()) End();
        else if (myParentSkill is { myActionEnd: true } skill) ActionEnded(skill);
        else if (myParentSkill != null) this.Listen(myParentSkill, nameof(SkillScenario.OnActionEnd), ActionEnded);
    }

    protected override void EachFrame()
    {
        if (!myParentObject.IsAlive()) End();
    }

    void ActionEnded(SkillScenario skill)
    {
        if (!OnlyBreak || skill.IsBreak) End();
    }

    void End()
    {
        this.Destroy();
        EndAndDestroy();
    }
}
