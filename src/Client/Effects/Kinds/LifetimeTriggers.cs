using Engine;

namespace Client;

/// <summary>Lets an effect live for a while, and tells its parts by "OnFadeOut" when the end is near.</summary>
public sealed class TimeToLiveTrigger : BaseTrigger
{
    float myTimeElapsed;
    bool myFadeout, myEnd;

    /// <summary>Seconds; skills that last longer stretch them.</summary>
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

/// <summary>Ends with the action of its skill.</summary>
public sealed class EndByParentTrigger : BaseTrigger
{
    /// <summary>Only if the action was broken off.</summary>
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

/// <summary>Ends with the effect that started it.</summary>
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

/// <summary>Ends as soon as its skill is gone.</summary>
public sealed class EndWhileParentDestroy : BaseTrigger
{
    protected override void EachFrame()
    {
        if (!myParentObject.IsAlive()) EndAndDestroy();
    }
}
