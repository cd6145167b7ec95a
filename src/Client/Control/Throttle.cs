using System.Numerics;
using Engine;

namespace Client;

/// <summary>Sends a direction at once after a pause, and then at most one an interval: always the newest. Counts real time.</summary>
sealed class Throttle(Action<Vector3> send)
{
    double lastSendTime = double.NegativeInfinity;
    Vector3? pendingDir;

    /// <param name="interval">Seconds.</param>
    public void Submit(Vector3 dir, float interval)
    {
        pendingDir = dir;
        Step(interval);
    }

    /// <summary>Sends what was held back, if its time has come.</summary>
    public void Step(float interval)
    {
        if (pendingDir is not { } dir || Time.UnscaledSeconds - lastSendTime < interval) return;
        pendingDir = null;
        lastSendTime = Time.UnscaledSeconds;
        send(dir);
    }

    public void Drop() => pendingDir = null;
}
