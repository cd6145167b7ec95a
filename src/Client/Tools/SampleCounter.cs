/*
 * Drives sample displays from the clock: bars follow the fraction of the current second in each
 * frame, while scores, progress grids and texts are set only when the whole number changes.
 */
using System.Globalization;
using Engine;

namespace Client;

/// <summary>Repeatedly counts up to <see cref="myMost"/> and shows the count in all displays below its object.</summary>
public sealed class SampleCounter : Component
{
    /// <summary>
    /// Differs from the first count, even 0, so the first frame fills the displays.
    /// </summary>
    int shownCount = -1;

    public int myMost = 5;

    protected override void WhenStarted()
    {
        foreach (var score in Obj.FindAllInChildren<ScoreSetter>()) score.Init(myMost);
    }

    protected override void EachFrame()
    {
        // The + 1 shows the highest count for a full second too: with 5, the value runs from 0 to
        // nearly 6, then restarts.
        var count = (float)(Time.Seconds % (myMost + 1));
        foreach (var bar in Obj.FindAllInChildren<CDBarBase>()) bar.SetValue(count % 1);
        if (shownCount == (int)count) return;
        shownCount = (int)count;
        foreach (var score in Obj.FindAllInChildren<ScoreSetter>()) score.SetScore(shownCount);
        foreach (var progress in Obj.FindAllInChildren<GridProgress>()) progress.SetProgress(shownCount);
        foreach (var number in Obj.FindAllInChildren<StringSetter>()) number.Set(shownCount.ToString(CultureInfo.InvariantCulture));
    }
}
