/*
 * Checks where FollowCameraController puts the camera as its target runs, jumps, changes or grows.
 * Each test step changes the target or the setting, lets game time pass with Run and compares
 * positions. The steps build on each other, because the camera keeps its setting and position from
 * one to the next.
 */
using System.Numerics;
using Client;
using Engine;
using MatchTests.World;

namespace MatchTests;

public class CameraTests : MatchTest
{
    static FollowCameraController Eye => FollowCameraController.Instance!;

    [Fact]
    public void The_camera_keeps_up_with_who_runs_and_glides_after_who_jumps()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Eye.mySetting = new CameraSetting { roll = 45, dist = 10, fov = 30, distScale = 0.5f };
        Run(1);
        var seen = Eye.Obj.Position - Me.Obj.Position;
        // A roll of 45 degrees at distance 10 gives 10 × sin 45° = 7.07 both upwards and
        // backwards.
        Assert.Equal((0, 7.07f, -7.07f), (MathF.Round(seen.X, 2), MathF.Round(seen.Y, 2), MathF.Round(seen.Z, 2)));
        Assert.Equal(30, Eye.Obj.Get<Camera>()!.FieldOfView);

        MeManager.Instance.TryMove(Vector3.UnitX);
        Run(0.5);
        Assert.Equal(seen.X, (Eye.Obj.Position - Me.Obj.Position).X, 0.001f);
        MeManager.Instance.Stop();
        Run(1);

        var before = Eye.Obj.Position;
        Me.SetPosition(Me.Obj.Position + new Vector3(0, 0, 5));
        Run(0.25);
        // After a jump of 5, a quarter of a second covers about half, 2.5, and the remainder is
        // done within the next half second.
        Assert.Equal(2.5f, Eye.Obj.Position.Z - before.Z, 0.3f);
        Run(0.5);
        Assert.Equal(5, Eye.Obj.Position.Z - before.Z, 0.001f);

        // Whoever looks elsewhere and back again at once, as with an aimed shot, is led back from where the camera is by then.
        before = Eye.Obj.Position;
        var setting = Eye.mySetting;
        Toy(1).SetPosition(Me.Obj.Position + new Vector3(-4, 0, 0));
        // Changes a copy, because the unchanged setting is needed to lead the camera back to its
        // old distance.
        var farther = setting.Clone();
        farther.dist += 4;
        Eye.Observe(Toy(1).Obj, farther);
        Run(0.25);
        var away = Eye.Obj.Position;
        Assert.Equal(-2, away.X - before.X, 0.3f);
        Eye.Observe(null, setting);
        Run(Frame);
        Assert.Equal(0, Vector3.Distance(away, Eye.Obj.Position), 0.1f);
        Run(1);
        Assert.Equal(0, Vector3.Distance(before, Eye.Obj.Position), 0.001f);

        // Something twice as large is seen from half as far again.
        Toy(1).Enabled = false;
        Toy(1).Obj.LocalScale = new(2);
        Eye.Observe(Toy(1).Obj, Eye.mySetting);
        Run(2);
        // At scale 2 with distScale 0.5 the distance is 10 × 1.5 = 15.
        Assert.Equal(15, Vector3.Distance(Eye.Obj.Position, Toy(1).Obj.Position), 0.01f);
        Eye.StopObserve();
        Eye.Pause = true;
        before = Eye.Obj.Position;
        Run(1);
        Assert.Equal(before, Eye.Obj.Position);
        // Who has fallen into a hole can still watch the others.
        Eye.Observe(Toy(1).Obj, null);
        Run(1);
        Assert.NotEqual(before, Eye.Obj.Position);
        Assert.Empty(Errors);
    }
}
