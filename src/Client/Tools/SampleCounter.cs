using System.Globalization;
using Engine;

namespace Client;

/// <summary>Counts up again and again, and shows each number in everything below it that displays numbers.</summary>
public sealed class SampleCounter : Component
{
    int shown = -1;

    public int myMost = 5;

    protected override void WhenStarted()
    {
        foreach (var score in Obj.FindAllInChildren<ScoreSetter>()) score.Init(myMost);
    }

    protected override void EachFrame()
    {
        var count = (float)(Time.Seconds % (myMost + 1));
        foreach (var bar in Obj.FindAllInChildren<CDBarBase>()) bar.SetValue(count % 1);
        if (shown == (int)count) return;
        shown = (int)count;
        foreach (var score in Obj.FindAllInChildren<ScoreSetter>()) score.SetScore(shown);
        foreach (var progress in Obj.FindAllInChildren<GridProgress>()) progress.SetProgress(shown);
        foreach (var number in Obj.FindAllInChildren<StringSetter>()) number.Set(shown.ToString(CultureInfo.InvariantCulture));
    }
}
