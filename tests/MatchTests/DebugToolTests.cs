using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>What developers see and steer during a match.</summary>
public class DebugToolTests : MatchTest
{
    [Fact]
    public void Each_toy_has_a_line_for_each_tag_with_its_last_message()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        foreach (var (toy, tag, msg) in new[] { (1, "aim", "none"), (1, "way", "left"), (0, "aim", "Tom"), (1, "aim", "Pip") })
            Tell<MsgDebugTag>(new DebugTagMsg { CharacterId = Toy(toy).myEntity!.Id, Tag = tag, Msg = msg });
        Run(Frame);
        Assert.Equal(["1: aim Pip, way left", "0: aim Tom"], Scenes.All<DebugTagPanel>(inactiveToo: true).Select(Lines));
        Assert.Empty(Errors);

        static string Lines(DebugTagPanel panel)
        {
            var toy = panel.myAttachUI.myAttachObject == Me.Obj ? 0 : 1;
            var lines = panel.Obj.FindAllInChildren<DebugTagItem>().Select(item => $"{item.myTagText.Content} {item.myMsgText.Content}");
            return $"{toy}: {string.Join(", ", lines)}";
        }
    }

    [Fact]
    public void The_camera_stays_where_it_is_told_to_and_goes_as_far_away()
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

        var depth = Scenes.Find<ViewDepthControl>(inactiveToo: true)!;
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
