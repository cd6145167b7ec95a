using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>What developers see and control during a match.</summary>
public class DebugToolTests : MatchTest
{
    [Fact]
    public void The_debug_panel_of_a_toy_shows_the_last_message_of_each_tag()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        foreach (var (toy, tag, msg) in new[] { (1, "aim", "none"), (1, "way", "left"), (0, "aim", "Tom"), (1, "aim", "Pip") })
            Receive<MsgDebugTag>(new DebugTagMsg { CharacterId = Toy(toy).myEntity!.Id, Tag = tag, Msg = msg });
        Run(Frame);
        Assert.Equal(["1: aim Pip, way left", "0: aim Tom"], Scenes.All<DebugTagPanel>(includeInactive: true).Select(Lines));
        Assert.Empty(Errors);

        static string Lines(DebugTagPanel panel)
        {
            var toy = panel.myAttachUI.myAttachObject == Me.Obj ? 0 : 1;
            var lines = panel.Obj.FindAllInChildren<DebugTagItem>().Select(item => $"{item.myTagText.Content} {item.myMsgText.Content}");
            return $"{toy}: {string.Join(", ", lines)}";
        }
    }

    [Fact]
    public void The_debug_controls_lock_the_camera_and_set_its_distance()
    {
        SettingManager.Instance.IsDebug = true;
        Enter(Vector3.Zero);
        SettingManager.Instance.IsDebug = false;
        var (camera, button) = (FollowCameraController.Instance!, Scenes.Find<LockCamera>()!.myButton);
        button.Click();
        Me.SetPosition(new(3, 0, 0));
        Run(Frame);
        Assert.Equal(Vector3.Zero, camera.FollowObj!.Position with { Y = 0 });
        button.Click();
        Assert.Same(Me.Obj, camera.FollowObj);

        var depth = Scenes.Find<ViewDepthControl>(includeInactive: true)!;
        depth.Obj.Parent!.Active = true;
        Run(Frame);
        Assert.Equal("16.700", depth.myValue.Text);
        depth.mySlider.Value = 0;
        Assert.Equal((depth.myMinDepth, "40.000"), (camera.mySetting.dist, depth.myValue.Text));
        foreach (var text in new[] { "5", "NaN", "far", "" }) depth.myValue.Text = text;
        Assert.Equal((5, 1), (camera.mySetting.dist, depth.mySlider.Value));
        Assert.Empty(Errors);
    }
}
