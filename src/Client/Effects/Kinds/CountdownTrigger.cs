using System.Collections;
using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>Shows the remaining seconds as a number in the world.</summary>
public sealed class CountdownTrigger : BaseTrigger
{
    List<StringSetter> mySetNumberList = [];

    /// <summary>A template that contains a <see cref="StringSetter"/>.</summary>
    public SceneObject? myPrefab;

    /// <summary>In seconds. The code that starts the effect may set it before the first frame.</summary>
    public int myDuration;

    // What to count down instead of myDuration.
    public bool
        myUseSkillTimeOffset, // the skill's delay
        myUseSkillTime, // the skill's own countdown
        myUseSourceActionTime; // the countdown that runs on the source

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
        Run(ShowNumbers(GetNumbers()));
    }

    List<int> GetNumbers()
    {
        var start = myUseSkillTimeOffset && Skill != null ? (int)MathF.Round(Skill.TimeOffset) : myDuration;
        List<int>? list = null;
        if (myUseSkillTime)
        {
            start = Skill?.CountDown ?? start;
            list = Skill?.CountDownList;
        }
        else if (myUseSourceActionTime && RunningCountdown is { } running)
        {
            start = running.CountDown;
            list = running.CountDownList;
        }
        return list is { Count: > 0 } ? list : [.. Enumerable.Range(0, Math.Max(start + 1, 0)).Select(elapsed => start - elapsed)];
    }

    CountDownActionEntity? RunningCountdown =>
        mySourceCharacter?.myActionAgent.GetAction<CountDownAction>()?.myEntity as CountDownActionEntity;

    /// <summary>Shows each number for one second.</summary>
    IEnumerator ShowNumbers(List<int> numbers)
    {
        var ticker = new CountdownTicker();
        foreach (var number in numbers)
        {
            if (!mySource.IsAlive())
            {
                EndAndDestroy();
                yield break;
            }
            Show(number);
            yield return ticker.Next();
        }
        if (myAutoDestroy) EndAndDestroy();
    }

    void Show(int number)
    {
        var text = number.ToString(CultureInfo.InvariantCulture);
        foreach (var setter in mySetNumberList) setter.Set(text);
    }
}
