using System.Numerics;

namespace Engine;

/// <summary>Marks the position from which the player hears. Without one, the main camera is used.</summary>
public sealed class AudioListener : Component
{
    static AudioListener? currentListener;

    protected internal override void WhenEnabled() => currentListener = this;

    protected internal override void WhenDisabled()
    {
        if (currentListener == this) currentListener = null;
    }

    internal static SceneObject? ListenerObject => currentListener?.Obj ?? Camera.Main?.Obj;

    /// <summary>Returns the volume of a sound in the world at the left and the right ear, from 0 to 1.</summary>
    internal static (float Left, float Right) GetStereoGain(Vector3 position, float near, float far)
    {
        if (ListenerObject is not { } listener) return (1, 1);
        var offset = position - listener.Position;
        var distance = offset.Length();
        var volume = Math.Clamp(1 - (distance - near) / MathF.Max(far - near, 0.001f), 0, 1);
        // The nearer the sound, the less its direction matters.
        var right = (Camera.Main?.Obj ?? listener).Right;
        var strength = MathF.Min(distance / MathF.Max(near, 0.01f), 1);
        var pan = distance < 0.01f ? 0 : Vector3.Dot(offset, right) / distance * strength * 0.7f;
        return (volume * MathF.Min(1 - pan, 1), volume * MathF.Min(1 + pan, 1));
    }
}
