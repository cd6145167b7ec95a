using System.Numerics;
using Base;

namespace Engine;

/// <summary>Plays a motion each time its element is shown, whether or not the scaled clock runs.</summary>
public sealed class OpenMotion : Component, INeedsArea
{
    readonly List<(Motion.Track Track, MotionTarget Target)> moved = [];
    float time;
    int called;
    Vector2 swung;

    public Motion? Motion;

    /// <summary>How far above its upper edge the element hangs: it turns about that point. None turns it about its middle.</summary>
    public float? Hangs;

    protected internal override void WhenEnabled()
    {
        moved.Clear();
        // Sought anew each time: the place at rest may have changed.
        foreach (var track in Motion?.Tracks ?? [])
            try { moved.Add((track, MotionTarget.Find(Obj, track))); }
            catch (TemplateException problem) { Loop.Log.Error(problem.Message); }
        called = 0;
        Show(0);
    }

    protected internal override void WhenDisabled()
    {
        Show(Motion?.Length ?? 0);
        foreach (var (track, target) in moved) target.Restore(track.Curve.Evaluate(time));
    }

    internal override void Animate()
    {
        if (Motion == null || time >= Motion.Length) return;
        var now = time + Time.UnscaledDelta;
        if (Motion.Loops && now >= Motion.Length)
        {
            now %= MathF.Max(Motion.Length, 0.01f);
            called = 0;
        }
        Show(MathF.Min(now, Motion.Length));
        for (; called < Motion.Calls.Count && Motion.Calls[called].Time <= time; called++)
            Obj.Send(Motion.Calls[called].Message, Motion.Calls[called].Value);
    }

    void Show(float at)
    {
        time = at;
        var area = Obj.Area!;
        area.Offset -= swung;
        foreach (var (track, target) in moved) target.Write(track.Curve.Evaluate(time));
        if (Hangs is not { } above) return;
        var peg = new Vector3(0, area.Max.Y + above, 0);
        var away = peg - Space.Rotate(Obj.LocalRotation, peg);
        swung = new(away.X, away.Y);
        area.Offset += swung;
    }
}
