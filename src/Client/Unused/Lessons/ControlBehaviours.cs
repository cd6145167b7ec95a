using Engine;

namespace Client;

/// <summary>Whether the buttons of attack, throw and weapon do what they usually do.</summary>
public sealed class ActiveControlEventBehaviour : GuideBehaviourBase
{
    public bool myActive;

    protected override void DoBehaviourImpl()
    {
        if (myActive) MyControlManager.Instance?.AddBtnEvent();
        else MyControlManager.Instance?.RemoveBtnEvent();
    }
}

/// <summary>Whether the buttons on the screen tell that they are pressed.</summary>
public sealed class ActiveSkillEventBehaviour : GuideBehaviourBase
{
    public bool myActive;

    protected override void DoBehaviourImpl()
    {
        if (myActive) SkillPanel.Instance?.AddBtnEvent();
        else SkillPanel.Instance?.RemoveBtnEvent();
    }
}

/// <summary>Lets somebody say something while the lesson goes on.</summary>
public sealed class SpeekBehaviour : GuideBehaviourBase
{
    public string myPath = "";
    [TextKey] public string myMsg = "";
    public Sprite? myEmoji;
    public float myDisappearTime;

    protected override void DoBehaviourImpl()
    {
        if (GuideManager.Find(myPath) is { } speaker)
            MyEventManager.FireSpeekEmoji(speaker, myEmoji, LanguageManager.Instance.GetText(myMsg), -1, myDisappearTime, null);
    }
}
