using System.Numerics;

namespace Engine;

/// <summary>Stands where the player's ears are. Without one the main camera hears.</summary>
public sealed class AudioListener : Component
{
    static AudioListener? current;

    protected internal override void WhenEnabled() => current = this;

    protected internal override void WhenDisabled()
    {
        if (current == this) current = null;
    }

    internal static SceneObject? ListenerObject => current?.Obj ?? Camera.Main?.Obj;

    /// <summary>How loud something in the world comes at the left and at the right ear, from 0 to 1.</summary>
    internal static (float Left, float Right) StereoGain(Vector3 from, float near, float far)
    {
        if (ListenerObject is not { } ears) return (1, 1);
        var way = from - ears.Position;
        var distance = way.Length();
        var loudness = Math.Clamp(1 - (distance - near) / MathF.Max(far - near, 0.001f), 0, 1);
        // The nearer, the less it matters at which side something is.
        var right = (Camera.Main?.Obj ?? ears).Right;
        var weight = MathF.Min(distance / MathF.Max(near, 0.01f), 1);
        var side = distance < 0.01f ? 0 : Vector3.Dot(way, right) / distance * weight * 0.7f;
        return (loudness * MathF.Min(1 - side, 1), loudness * MathF.Min(1 + side, 1));
    }
}
