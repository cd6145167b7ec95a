using System.Numerics;
using Engine;

namespace Client;

/// <summary>Sends a direction at once after a pause, and then at most one an interval: always the newest. Counts real time.</summary>
sealed class Throttle(Action<Vector3> send)
{
    double last = double.NegativeInfinity;
    Vector3? held;

    /// <param name="interval">Seconds.</param>
    public void Take(Vector3 dir, float interval)
    {
        held = dir;
        Step(interval);
    }

    /// <summary>Sends what was held back, if its time has come.</summary>
    public void Step(float interval)
    {
        if (held is not { } dir || Time.UnscaledSeconds - last < interval) return;
        held = null;
        last = Time.UnscaledSeconds;
        send(dir);
    }

    public void Drop() => held = null;
}
