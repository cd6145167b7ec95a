using Common;
using Engine;

namespace Client;

/// <summary>Asks whether the player is a she, the left button, or a he. Whoever doesn't want to tell says nothing for a while.</summary>
public sealed class RobotGenderText : RobotTalkText
{
    /// <summary>Seconds until the robot talks on.</summary>
    public float myAnswerTimeout = 15;

    bool isAsked;

    /// <summary>The answers are seen before they count: whoever presses on to hurry the robot gives none.</summary>
    public override void Talk()
    {
        base.Talk();
        RobotLight.Instance?.DisableButton();
        RobotLight.Instance?.ChangeButtonLight(RobotLight.SHE_HE);
    }

    public override void TalkEnd()
    {
        isAsked = true;
        RobotLight.Instance?.EnableButton();
        this.After(myAnswerTimeout, () => EndQuestion(false));
    }

    public override void OnBtnLBClick() => Answer(GenderType.Female);
    public override void OnBtnRBClick() => Answer(GenderType.Male);

    void Answer(GenderType gender)
    {
        if (!isAsked) return;
        MeManager.MainPlayer!.ChangeGender(gender);
        EndQuestion(true);
    }

    void EndQuestion(bool isAnswered)
    {
        if (!isAsked) return;
        isAsked = false;
        RobotLight.Instance?.DisableButton();
        FireTalkEnd(isAnswered);
    }
}
