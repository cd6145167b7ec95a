using Engine;

namespace Client;

/// <summary>Base class for animated parts of an effect, which run at the effect's speed.</summary>
public class SpeedScaledObj : Component
{
    public float mySpeedScale { get; set; } = 1;
    public float DeltaTimeScaled => Time.Delta * mySpeedScale;
}
