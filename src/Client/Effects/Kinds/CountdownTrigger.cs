using System.Collections;
using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>Shows the seconds that are left, as a number in the world.</summary>
public sealed class CountdownTrigger : BaseTrigger
{
    List<StringSetter> mySetNumberList = [];

    /// <summary>Carries a <see cref="StringSetter"/>.</summary>
    public SceneObject? myPrefab;

    /// <summary>Seconds. Whoever starts the effect may set them before its first frame.</summary>
    public int myDuration;

    /// <summary>Counts what the skill says, as its delay or as its countdown, or the countdown that runs on the source.</summary>
    public bool myUseSkillTimeOffset, myUseSkillTime, myUseSourceActionTime;

    public bool myAutoDestroy;

    protected override void WhenStarted()
    {
        if (!mySource.IsAlive() || myPrefab == null)
        {
            EndAndDestroy();
            return;
        }
        var display = myPrefab.Copy(Obj);
        mySetNumberList = display.FindAllInChildren<StringSetter>();
        Utils.ParticleScalePrepare(display);
        Run(Count(Numbers()));
    }

    List<int> Numbers()
    {
        var first = myUseSkillTimeOffset && Skill != null ? (int)MathF.Round(Skill.TimeOffset) : myDuration;
        List<int>? list = null;
        if (myUseSkillTime)
        {
            first = Skill?.CountDown ?? first;
            list = Skill?.CountDownList;
        }
        else if (myUseSourceActionTime && Running is { } running)
        {
            first = running.CountDown;
            list = running.CountDownList;
        }
        return list is { Count: > 0 } ? list : [.. Enumerable.Range(0, Math.Max(first + 1, 0)).Select(passed => first - passed)];
    }

    CountDownActionEntity? Running => mySourceCharacter?.myActionAgent.GetAction<CountDownAction>()?.myEntity as CountDownActionEntity;

    /// <summary>Shows each number for a second.</summary>
    IEnumerator Count(List<int> numbers)
    {
        var seconds = new CountdownTicker();
        foreach (var number in numbers)
        {
            if (!mySource.IsAlive())
            {
                EndAndDestroy();
                yield break;
            }
            Show(number);
            yield return seconds.Next();
        }
        if (myAutoDestroy) EndAndDestroy();
    }

    void Show(int number)
    {
        var text = number.ToString(CultureInfo.InvariantCulture);
        foreach (var setter in mySetNumberList) setter.Set(text);
    }
}
