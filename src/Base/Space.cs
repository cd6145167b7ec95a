using System.Numerics;

namespace Base;

/// <summary>
/// The arithmetic of the game's space: left-handed, y up, z forward, x to the right. Angles are in degrees;
/// a rotation by angles turns about z first, then x, then y. A positive yaw turns to the right, seen from above.
/// </summary>
public static class Space
{
    const float ToRadians = MathF.PI / 180, ToDegrees = 180 / MathF.PI;

    public static readonly Vector3 Forward = new(0, 0, 1), Up = new(0, 1, 0), Right = new(1, 0, 0);

    public static Quaternion Rotation(Vector3 angles) =>
        Quaternion.CreateFromYawPitchRoll(angles.Y * ToRadians, angles.X * ToRadians, angles.Z * ToRadians);

    public static Quaternion Rotation(float x, float y, float z) => Rotation(new Vector3(x, y, z));

    /// <summary>The angles of a rotation, each from 0 to below 360.</summary>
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

    /// <summary>The rotation that looks along a direction with its top towards <paramref name="up"/>; none for no direction.</summary>
    public static Quaternion LookAlong(Vector3 direction, Vector3 up)
    {
        var z = Normal(direction);
        if (z == Vector3.Zero) return Quaternion.Identity;
        var x = Normal(Vector3.Cross(up, z));
        if (x == Vector3.Zero)
        {
            // It looks along its own top, so another one must do.
            var top = MathF.Abs(z.Y) > 0.9f ? Forward * -MathF.Sign(z.Y) : Up;
            x = Normal(Vector3.Cross(top, z));
        }
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    public static Quaternion LookAlong(Vector3 direction) => LookAlong(direction, Up);

    /// <summary>The shortest rotation that turns one direction into another.</summary>
    public static Quaternion RotationBetween(Vector3 from, Vector3 to)
    {
        from = Normal(from);
        to = Normal(to);
        var dot = Vector3.Dot(from, to);
        if (dot > 0.999999f || from == Vector3.Zero || to == Vector3.Zero) return Quaternion.Identity;
        if (dot < -0.999999f)
        {
            var axis = Normal(Vector3.Cross(Up, from));
            return Quaternion.CreateFromAxisAngle(axis == Vector3.Zero ? Right : axis, MathF.PI);
        }
        var cross = Vector3.Cross(from, to);
        return Quaternion.Normalize(new Quaternion(cross, 1 + dot));
    }

    /// <summary>A vector of length 1 in the same direction; zero for one too short to have a direction.</summary>
    public static Vector3 Normal(Vector3 v)
    {
        var length = v.Length();
        return length <= 0.00001f ? Vector3.Zero : v / length;
    }

    /// <summary>A rotation of length 1; the one that turns nothing for four zeros, which stand for "not set".</summary>
    public static Quaternion NormalizeOrIdentity(Quaternion q)
    {
        var length = q.Length();
        return length <= 0.00001f ? Quaternion.Identity : q * (1 / length);
    }

    public static Vector3 Rotate(Quaternion rotation, Vector3 v) => Vector3.Transform(v, NormalizeOrIdentity(rotation));

    /// <summary>The direction in which somebody looks.</summary>
    public static Vector3 ToDirection(Quaternion look) => Rotate(look, Forward);

    /// <summary>The yaw of a direction: 0 looks along z, 90 along x.</summary>
    public static float Yaw(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * ToDegrees;

    /// <summary>The smallest turn from one angle to another, from -180 to 180.</summary>
    public static float Turn(float from, float to)
    {
        var turn = WrapDegrees(to - from);
        return turn > 180 ? turn - 360 : turn;
    }

    /// <summary>Degrees between two directions, seen from above.</summary>
    public static float AngleBetween(Vector3 from, Vector3 to) => MathF.Abs(Turn(Yaw(from), Yaw(to)));

    static float WrapDegrees(float degrees)
    {
        degrees %= 360;
        if (degrees < 0) degrees += 360;
        return degrees >= 360 ? 0 : degrees;
    }
}
