using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Limits how often directions are sent. After a pause the first one is sent immediately, then at most one per interval, always the latest.
/// Intervals are in real time.
/// </summary>
sealed class Throttle(Action<Vector3> send)
{
    double lastSendTime = double.NegativeInfinity;
    Vector3? pendingDir;

    /// <param name="interval">In seconds.</param>
    public void Submit(Vector3 dir, float interval)
    {
        pendingDir = dir;
        Step(interval);
    }

    /// <summary>Sends a direction that was held back, if the interval is over.</summary>
    public void Step(float interval)
    {
        if (pendingDir is not { } dir || Time.UnscaledSeconds - lastSendTime < interval) return;
        pendingDir = null;
        lastSendTime = Time.UnscaledSeconds;
        send(dir);
    }

    public void Cancel() => pendingDir = null;
}
