namespace Common;

/// <summary>The actions of a status that changes in steps, one for each step.</summary>
public class StepStatus
{
    public List<int> ActionList = [];
    public int StartIndex;

    public int GetAction(int step) =>
        ActionList[Math.Clamp((step > 0 ? step - 1 : step) - StartIndex, 0, ActionList.Count - 1)];
}

/// <summary>The skill that is cast after charging for at least Time seconds.</summary>
public class StepSkill
{
    public float Time;
    public int Skill;

    public StepSkill Clone() => (StepSkill)MemberwiseClone();
}
