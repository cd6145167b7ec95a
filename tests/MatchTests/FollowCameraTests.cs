using System.Numerics;
using Client;
using Engine;
using MatchTests.World;

namespace MatchTests;

public class FollowCameraTests : MatchTest
{
    static FollowCameraController Controller => FollowCameraController.Instance!;

    [Fact]
    public void The_camera_keeps_up_with_a_running_toy_and_glides_after_a_sudden_jump()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Controller.mySetting = new CameraSetting { roll = 45, dist = 10, fov = 30, distScale = 0.5f };
        Run(1);
        var offset = Controller.Obj.Position - Me.Obj.Position;
        Assert.Equal((0, 7.07f, -7.07f), (MathF.Round(offset.X, 2), MathF.Round(offset.Y, 2), MathF.Round(offset.Z, 2)));
        Assert.Equal(30, Controller.Obj.Get<Camera>()!.FieldOfView);

        MeManager.Instance.TryMove(Vector3.UnitX);
        Run(0.5);
        Assert.Equal(offset.X, (Controller.Obj.Position - Me.Obj.Position).X, 0.001f);
        MeManager.Instance.Stop();
        Run(1);

        var before = Controller.Obj.Position;
        Me.SetPosition(Me.Obj.Position + new Vector3(0, 0, 5));
        Run(0.25);
        Assert.Equal(2.5f, Controller.Obj.Position.Z - before.Z, 0.3f);
        Run(0.5);
        Assert.Equal(5, Controller.Obj.Position.Z - before.Z, 0.001f);

        // When the camera turns to another object and straight back, as for an aimed shot, it returns from where it has got to.
        before = Controller.Obj.Position;
        var setting = Controller.mySetting;
        Toy(1).SetPosition(Me.Obj.Position + new Vector3(-4, 0, 0));
        var farSetting = setting.Clone();
        farSetting.dist += 4;
        Controller.Observe(Toy(1).Obj, farSetting);
        Run(0.25);
        var away = Controller.Obj.Position;
        Assert.Equal(-2, away.X - before.X, 0.3f);
        Controller.Observe(null, setting);
        Run(Frame);
        Assert.Equal(0, Vector3.Distance(away, Controller.Obj.Position), 0.1f);
        Run(1);
        Assert.Equal(0, Vector3.Distance(before, Controller.Obj.Position), 0.001f);

        // An object of twice the size is viewed from 1.5 times the distance.
        Toy(1).Enabled = false;
        Toy(1).Obj.LocalScale = new(2);
        Controller.Observe(Toy(1).Obj, Controller.mySetting);
        Run(2);
        Assert.Equal(15, Vector3.Distance(Controller.Obj.Position, Toy(1).Obj.Position), 0.01f);
        Controller.StopObserve();
        Controller.Pause = true;
        before = Controller.Obj.Position;
        Run(1);
        Assert.Equal(before, Controller.Obj.Position);
        // The camera pauses when the player has fallen into a hole, but they can still watch others.
        Controller.Observe(Toy(1).Obj, null);
        Run(1);
        Assert.NotEqual(before, Controller.Obj.Position);
        Assert.Empty(Errors);
    }
}
