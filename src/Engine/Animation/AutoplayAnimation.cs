using System.Numerics;
using Base;

namespace Engine;

/// <summary>A component that plays an animation on unscaled time whenever its element is shown.</summary>
public sealed class AutoplayAnimation : Component, INeedsArea
{
    readonly List<(PropertyAnimation.Track Track, AnimationTarget Target)> targets = [];
    float time;
    int nextEvent;
    Vector2 swingOffset;

    public PropertyAnimation? Motion;

    /// <summary>
    /// For elements that swing: the distance from the upper edge to the point above it that
    /// the element hangs from. If null, the element rotates around its pivot.
    /// </summary>
    public float? Hangs;

    protected internal override void WhenEnabled()
    {
        targets.Clear();
        // Find the fields again each time, because the object's rest position may have changed.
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
        var nextTime = time + Time.UnscaledDelta;
        if (Motion.Loops && nextTime >= Motion.Length)
        {
            nextTime %= MathF.Max(Motion.Length, 0.01f);
            nextEvent = 0;
        }
        Show(MathF.Min(nextTime, Motion.Length));
        for (; nextEvent < Motion.Events.Count && Motion.Events[nextEvent].Time <= time; nextEvent++)
            Obj.Send(Motion.Events[nextEvent].Message, Motion.Events[nextEvent].Value);
    }

    void Show(float newTime)
    {
        time = newTime;
        var area = Obj.Area!;
        area.Offset -= swingOffset;
        foreach (var (track, target) in targets) target.Write(track.Curve.Evaluate(time));
        if (Hangs is not { } distance) return;
        var hook = new Vector3(0, area.Max.Y + distance, 0);
        var shift = hook - Space.Rotate(Obj.LocalRotation, hook);
        swingOffset = new(shift.X, shift.Y);
        area.Offset += swingOffset;
    }
}
