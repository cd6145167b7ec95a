namespace Common;

/// <summary>The actions of a status that grows step by step.</summary>
public class StepStatus
{
    public List<int> ActionList = [];
    public int StartIndex;

    public int GetAction(int step) =>
        ActionList[Math.Clamp((step > 0 ? step - 1 : step) - StartIndex, 0, ActionList.Count - 1)];
}

/// <summary>The skill that charging for some seconds gives.</summary>
public class StepSkill
{
    public float Time;
    public int Skill;
}
