using System.Numerics;
using Base;

namespace Engine;

/// <summary>Plays a motion each time its element is shown, whether or not the scaled clock runs.</summary>
public sealed class AutoplayAnimation : Component, INeedsArea
{
    readonly List<(PropertyAnimation.Track Track, AnimationTarget Target)> targets = [];
    float time;
    int nextEvent;
    Vector2 swingOffset;

    public PropertyAnimation? Motion;

    /// <summary>How far above its upper edge the element hangs: it turns about that point. None turns it about its middle.</summary>
    public float? Hangs;

    protected internal override void WhenEnabled()
    {
        targets.Clear();
        // Sought anew each time: the place at rest may have changed.
        foreach (var track in Motion?.Tracks ?? [])
            try { targets.Add((track, AnimationTarget.Find(Obj, track))); }
            catch (TemplateException problem) { Loop.Log.Error(problem.Message); }
        nextEvent = 0;
        Show(0);
    }

    protected internal override void WhenDisabled()
    {
        Show(Motion?.Length ?? 0);
        foreach (var (track, target) in targets) target.Restore(track.Curve.Evaluate(time));
    }

    internal override void Animate()
    {
        if (Motion == null || time >= Motion.Length) return;
        var now = time + Time.UnscaledDelta;
        if (Motion.Loops && now >= Motion.Length)
        {
            now %= MathF.Max(Motion.Length, 0.01f);
            nextEvent = 0;
        }
        Show(MathF.Min(now, Motion.Length));
        for (; nextEvent < Motion.Events.Count && Motion.Events[nextEvent].Time <= time; nextEvent++)
            Obj.Send(Motion.Events[nextEvent].Message, Motion.Events[nextEvent].Value);
    }

    void Show(float at)
    {
        time = at;
        var area = Obj.Area!;
        area.Offset -= swingOffset;
        foreach (var (track, target) in targets) target.Write(track.Curve.Evaluate(time));
        if (Hangs is not { } above) return;
        var peg = new Vector3(0, area.Max.Y + above, 0);
        var away = peg - Space.Rotate(Obj.LocalRotation, peg);
        swingOffset = new(away.X, away.Y);
        area.Offset += swingOffset;
    }
}
