using System.Numerics;

namespace Base;

/// <summary>
/// Vector and rotation helpers for the game's coordinate system: left-handed, with y up, z forward and x to the right. Angles are in
/// degrees. Euler angles rotate about z first, then x, then y. A positive yaw turns right, seen from above.
/// </summary>
public static class Space
{
    const float ToRadians = MathF.PI / 180, ToDegrees = 180 / MathF.PI;

    public static readonly Vector3 Forward = new(0, 0, 1), Up = new(0, 1, 0), Right = new(1, 0, 0);

    public static Quaternion Rotation(Vector3 angles) =>
        Quaternion.CreateFromYawPitchRoll(angles.Y * ToRadians, angles.X * ToRadians, angles.Z * ToRadians);

    public static Quaternion Rotation(float x, float y, float z) => Rotation(new Vector3(x, y, z));

    /// <summary>Returns the Euler angles of a rotation, each at least 0 and below 360.</summary>
    public static Vector3 ToEulerAngles(Quaternion q)
    {
        q = NormalizeOrIdentity(q);
        var sinX = 2 * (q.W * q.X - q.Y * q.Z);
        float x, y, z;
        if (MathF.Abs(sinX) > 0.99999f)
        {
            x = MathF.CopySign(90, sinX);
            y = MathF.Atan2(2 * (q.W * q.Y - q.X * q.Z), 1 - 2 * (q.Y * q.Y + q.Z * q.Z)) * ToDegrees;
            z = 0;
        }
        else
        {
            x = MathF.Asin(sinX) * ToDegrees;
            y = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)) * ToDegrees;
            z = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z)) * ToDegrees;
        }
        return new Vector3(WrapDegrees(x), WrapDegrees(y), WrapDegrees(z));
    }

    /// <summary>
    /// Returns the rotation that faces a direction, with its top towards <paramref name="up"/>; the identity for a zero vector.
    /// </summary>
    public static Quaternion LookAlong(Vector3 direction, Vector3 up)
    {
        var z = NormalizeOrZero(direction);
        if (z == Vector3.Zero) return Quaternion.Identity;
        var x = NormalizeOrZero(Vector3.Cross(up, z));
        if (x == Vector3.Zero)
        {
            // The direction is parallel to up, so another up vector is needed.
            var otherUp = MathF.Abs(z.Y) > 0.9f ? Forward * -MathF.Sign(z.Y) : Up;
            x = NormalizeOrZero(Vector3.Cross(otherUp, z));
        }
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    public static Quaternion LookAlong(Vector3 direction) => LookAlong(direction, Up);

    /// <summary>Returns the shortest rotation from one direction to another.</summary>
    public static Quaternion RotationBetween(Vector3 from, Vector3 to)
    {
        from = NormalizeOrZero(from);
        to = NormalizeOrZero(to);
        var dot = Vector3.Dot(from, to);
        if (dot > 0.999999f || from == Vector3.Zero || to == Vector3.Zero) return Quaternion.Identity;
        if (dot < -0.999999f)
        {
            var axis = NormalizeOrZero(Vector3.Cross(Up, from));
            return Quaternion.CreateFromAxisAngle(axis == Vector3.Zero ? Right : axis, MathF.PI);
        }
        var cross = Vector3.Cross(from, to);
        return Quaternion.Normalize(new Quaternion(cross, 1 + dot));
    }

    /// <summary>Returns the vector scaled to length 1, or zero if it is too short to have a direction.</summary>
    public static Vector3 NormalizeOrZero(Vector3 v)
    {
        var length = v.Length();
        return length <= 0.00001f ? Vector3.Zero : v / length;
    }

    /// <summary>Returns the rotation scaled to length 1, or the identity for four zeros, which mean "not set".</summary>
    public static Quaternion NormalizeOrIdentity(Quaternion q)
    {
        var length = q.Length();
        return length <= 0.00001f ? Quaternion.Identity : q * (1 / length);
    }

    public static Vector3 Rotate(Quaternion rotation, Vector3 v) => Vector3.Transform(v, NormalizeOrIdentity(rotation));

    /// <summary>Returns the direction that a rotation faces.</summary>
    public static Vector3 ToDirection(Quaternion rotation) => Rotate(rotation, Forward);

    /// <summary>Returns the yaw of a direction: 0 along z, 90 along x.</summary>
    public static float Yaw(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * ToDegrees;

    /// <summary>Returns the smallest turn from one angle to another, from -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var turn = WrapDegrees(to - from);
        return turn > 180 ? turn - 360 : turn;
    }

    /// <summary>Returns the angle between two directions seen from above, from 0 to 180.</summary>
    public static float AngleBetween(Vector3 from, Vector3 to) => MathF.Abs(DeltaAngle(Yaw(from), Yaw(to)));

    /// <summary>Whether a position is in a circle on the ground, whatever its height.</summary>
    public static bool IsInCircle(Vector3 pos, Vector3 centre, float radius) =>
        Vector3.DistanceSquared(pos with { Y = centre.Y }, centre) <= radius * radius;

    static float WrapDegrees(float degrees)
    {
        degrees %= 360;
        if (degrees < 0) degrees += 360;
        return degrees >= 360 ? 0 : degrees;
    }
}
