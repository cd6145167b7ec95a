using System.Numerics;

namespace Client;

/// <summary>How the camera of a match looks at the object that it follows. Angles are in degrees.</summary>
public sealed class CameraSetting
{
    /// <summary>Downward tilt.</summary>
    public float roll;

    /// <summary>Distance from the camera to the point that it looks at.</summary>
    public float dist;

    public float fov;

    /// <summary>Horizontal direction of view; 0 is along z.</summary>
    public float yaw;

    /// <summary>The point that the camera looks at, relative to the followed object.</summary>
    public Vector3 offset;

    /// <summary>How much the distance grows with the size of the followed object; 0 for not at all.</summary>
    public float distScale;

    public float maxDist;

    public CameraSetting Clone() => (CameraSetting)MemberwiseClone();

    public static CameraSetting Lerp(CameraSetting start, CameraSetting end, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return new()
        {
            roll = float.Lerp(start.roll, end.roll, t),
            dist = float.Lerp(start.dist, end.dist, t),
            fov = float.Lerp(start.fov, end.fov, t),
            yaw = float.Lerp(start.yaw, end.yaw, t),
            offset = Vector3.Lerp(start.offset, end.offset, t),
            distScale = float.Lerp(start.distScale, end.distScale, t),
            maxDist = float.Lerp(start.maxDist, end.maxDist, t),
        };
    }
}
