using Engine;

namespace Client;

/// <summary>Ends an effect after a while, and sends it the message "OnFadeOut" shortly before.</summary>
public sealed class TimeToLiveTrigger : BaseTrigger
{
    float myTimeElapsed;
    bool myFadeout, myEnd;

    /// <summary>In seconds; scaled with the duration of the skill.</summary>
    public float myTime = 1;
    public float myFadeoutTime;

    protected override void EachFrame()
    {
        if (myEnd) return;
        var life = myTime * (Skill?.DurationScale ?? 1);
        myTimeElapsed += DeltaTime;
        if (myTimeElapsed >= life)
        {
            myEnd = true;
            EndAndDestroy();
        }
        else if (myFadeoutTime > 0 && !myFadeout && myTimeElapsed >= life - myFadeoutTime)
        {
            myFadeout = true;
            Obj.Send("OnFadeOut", myFadeoutTime);
        }
    }

    public void OnTriggerEnd() => myEnd = true;
}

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

/// <summary>Ends the effect when the effect that started it is gone.</summary>
public sealed class EndByParentTriggerTrigger : BaseTrigger
{
    public bool myImmediately = true;

    protected override void WhenStarted() => EachFrame();

    protected override void EachFrame()
    {
        if (myParentTrigger.IsAlive()) return;
        if (myImmediately) this.Destroy();
        EndAndDestroy();
    }
}

/// <summary>Ends the effect as soon as its skill is gone.</summary>
public sealed class EndWhileParentDestroy : BaseTrigger
{
    protected override void EachFrame()
    {
        if (!myParentObject.IsAlive()) EndAndDestroy();
    }
}
