using Engine;

namespace Client;

/// <summary>Sets whether the attack, throw and weapon buttons have their usual effects.</summary>
public sealed class ActiveControlEventBehaviour : GuideBehaviourBase
{
    public bool myActive;

    protected override void DoBehaviourImpl()
    {
        if (myActive) MyControlManager.Instance?.AddBtnEvent();
        else MyControlManager.Instance?.RemoveBtnEvent();
    }
}

/// <summary>Sets whether the buttons on the screen raise events when they are pressed.</summary>
public sealed class ActiveSkillEventBehaviour : GuideBehaviourBase
{
    public bool myActive;

    protected override void DoBehaviourImpl()
    {
        if (myActive) SkillPanel.Instance?.AddBtnEvent();
        else SkillPanel.Instance?.RemoveBtnEvent();
    }
}

/// <summary>Makes a character say something while the tutorial continues.</summary>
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
