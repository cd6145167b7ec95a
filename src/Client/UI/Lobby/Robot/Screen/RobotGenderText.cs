using Common;
using Engine;

namespace Client;

/// <summary>
/// Question about the player's gender: the left button means female, the right one male. A player who doesn't want to answer can wait.
/// </summary>
public sealed class RobotGenderText : RobotTalkText
{
    /// <summary>Seconds after which the robot continues without an answer.</summary>
    public float myAnswerTimeout = 15;

    bool isWaitingForAnswer;

    /// <summary>
    /// Shows the answers, but disables the buttons until the question is complete. Otherwise an impatient player would give an answer by
    /// accident.
    /// </summary>
    public override void Talk()
    {
        base.Talk();
        RobotLight.Instance?.DisableButton();
        RobotLight.Instance?.ChangeButtonLight(RobotLight.SHE_HE);
    }

    public override void TalkEnd()
    {
        isWaitingForAnswer = true;
        RobotLight.Instance?.EnableButton();
        this.After(myAnswerTimeout, () => EndQuestion(false));
    }

    public override void OnBtnLBClick() => Answer(GenderType.Female);
    public override void OnBtnRBClick() => Answer(GenderType.Male);

    void Answer(GenderType gender)
    {
        if (!isWaitingForAnswer) return;
        MeManager.MainPlayer!.ChangeGender(gender);
        EndQuestion(true);
    }

    void EndQuestion(bool isAnswered)
    {
        if (!isWaitingForAnswer) return;
        isWaitingForAnswer = false;
        RobotLight.Instance?.DisableButton();
        FireTalkEnd(isAnswered);
    }
}
