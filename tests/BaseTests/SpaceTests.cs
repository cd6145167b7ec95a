using System.Numerics;
using Base;

namespace BaseTests;

public class SpaceTests
{
    static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True((expected - actual).Length() < 0.001f, $"expected {expected}, got {actual}");

    [Fact]
    public void Positive_yaw_turns_right_and_positive_pitch_tilts_down()
    {
        AssertNear(Space.Right, Space.Rotate(Space.Rotation(0, 90, 0), Space.Forward));
        AssertNear(-Space.Up, Space.Rotate(Space.Rotation(90, 0, 0), Space.Forward));
        AssertNear(Space.Up, Space.Rotate(Space.Rotation(0, 0, 90), Space.Right));
        AssertNear(Space.Right, Space.Rotate(Space.Rotation(45, 90, 0), new(0, 0.70711f, 0.70711f)));
    }

    [Theory]
    [InlineData(10, 200, 30)]
    [InlineData(350, 5, 359)]
    [InlineData(90, 40, 0)]
    [InlineData(270, 40, 0)]
    [InlineData(0, 0, 0)]
    public void Euler_angles_survive_conversion_to_a_quaternion_and_back(float x, float y, float z)
    {
        var q = Space.Rotation(x, y, z);
        var converted = Space.Rotation(Space.ToEulerAngles(q));
        AssertNear(Space.Rotate(q, new(1, 2, 3)), Space.Rotate(converted, new(1, 2, 3)));
        Assert.Equal(x, Space.ToEulerAngles(q).X, 0.1f);
    }

    [Fact]
    public void LookAlong_turns_forward_into_the_given_direction()
    {
        foreach (var direction in new Vector3[] { new(1, 0, 0), new(-1, 2, 3), new(0, 1, 0), new(0, -1, 0), new(0, 0, -1) })
            AssertNear(Space.NormalizeOrZero(direction), Space.Rotate(Space.LookAlong(direction), Space.Forward));
        Assert.Equal(Quaternion.Identity, Space.LookAlong(Vector3.Zero));
        AssertNear(new(0, 0, -1), Space.Rotate(Space.RotationBetween(Space.Forward, -Space.Forward), Space.Forward));
        Assert.Equal(-20, Space.DeltaAngle(350, 330), 0.001f);
        Assert.Equal(20, Space.DeltaAngle(350, 10), 0.001f);
    }

    [Fact]
    public void A_curve_passes_through_its_points_and_is_constant_beyond_its_ends()
    {
        var curve = Curve.Linear(new(0, 0), new(0.5f, 1), new(1, 0.5f));
        Assert.Equal([0, 0, 0.5f, 1, 0.5f, 0.5f],
            new[] { -1, 0, 0.25f, 0.5f, 1, 9 }.Select(t => MathF.Round(curve.Evaluate(t), 4)));
    }
}
