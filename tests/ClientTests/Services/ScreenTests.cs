/*
 * Resizes the window, moves a target, changes the quality level and creates effects, and compares
 * what the components make of it. Layouts are written as templates and copied into the scene.
 * Window size, shader detail and the render limiter are static, so tests share them: the
 * constructor and Dispose set the size and detail to known values, and the test of effects
 * destroys what it made.
 */
using System.Numerics;
using Client;
using Engine;

namespace ClientTests.Services;

/// <summary>The interface and cameras adapt to the aspect ratio of the window, and rendering follows the selected quality.</summary>
public class ScreenTests : EngineTest
{
    public ScreenTests()
    {
        // Registers the client's components so that the templates below can name them.
        ComponentCatalogue.Add(typeof(QualityAdjust).Assembly);
        Screen.Resize(1280, 720);
    }

    public override void Dispose()
    {
        Screen.Resize(1280, 720);
        Shaders.Detail = 400;
        base.Dispose();
    }

    [Fact]
    public void Cameras_and_layouts_follow_the_aspect_ratio_of_the_window()
    {
        // The place lies at its first position at 4:3 (x = 0) and at its second at 21:9 (x = 100),
        // with 16:9 between them at 53.4.
        Write("Fitted", """
            <Object>
              <Canvas/>
              <Object name="Camera"> <Camera/> <FitScreenFOV/> </Object>
              <Object name="Place" width="10" height="10"> <FitScreenPosition myMinRatioPos="0 10" myMaxRatioPos="100 20"/> </Object>
              <Object name="Shape">
                <IpadSpecialUI myIpadObjs="Tablet" myNormalObjs="Wide"/>
                <Object name="Tablet"/> <Object name="Wide"/>
              </Object>
            </Object>
            """);
        var fitted = Templates.Copy("Fitted")!;
        AssertLayout(1920, 1080, fieldOfView: 5, positionX: 53.4f, isTablet: false);
        // In a window narrower than 16:9 the field of view grows by the ratio of the two shapes: 5
        // × (16/9) / (4/3) = 6.667. In a wider one it remains 5.
        AssertLayout(2048, 1536, fieldOfView: 6.667f, positionX: 0, isTablet: true);
        AssertLayout(2520, 1080, fieldOfView: 5, positionX: 100, isTablet: false);
        Assert.Empty(Errors);

        void AssertLayout(int width, int height, float fieldOfView, float positionX, bool isTablet)
        {
            Screen.Resize(width, height);
            Assert.Equal(fieldOfView, MathF.Round(fitted.FindInChildren<Camera>()!.FieldOfView, 3));
            Assert.Equal(positionX, MathF.Round(fitted.Find("Place")!.Area!.AnchoredPosition.X, 1));
            Assert.Equal((isTablet, !isTablet), (fitted.Find("Tablet")!.Active, fitted.Find("Wide")!.Active));
        }
    }

    [Fact]
    public void An_arrow_at_the_edge_of_the_screen_points_to_a_target_outside()
    {
        Write("Pointer", """
            <Object> <Canvas/>
              <Object name="Area" left="0" right="0" top="0" bottom="0">
                <ScreenSideUI myUI="Arrow"/> <Object name="Arrow" width="40" height="20"/>
              </Object>
            </Object>
            """);
        new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        var pointer = Templates.Copy("Pointer")!.FindInChildren<ScreenSideUI>()!;
        // Straight ahead of the camera the target is visible, so the arrow is hidden at first.
        var target = pointer.myFollow = new SceneObject("thing") { Position = new(0, 0, 10) };
        Loop.Step(0.02);
        Assert.False(pointer.myUI.Active);
        // Half of the 1280 wide window is 640, less half of the 40 wide arrow gives 620. The
        // second target is behind the camera and slightly to the left, and the arrow must still go
        // to the left edge.
        foreach (var (at, x) in new[] { (new Vector3(100, 0, 10), 620f), (new Vector3(-1, 0, -10), -620f) })
        {
            target.Position = at;
            Loop.Step(0.02);
            Assert.True(pointer.myUI.Active);
            Assert.Equal(x, pointer.myUI.LocalPosition.X, 1);
        }
        // A target that is destroyed while it is followed must hide the arrow, not raise an error.
        target.DestroyNow();
        Loop.Step(0.02);
        Assert.False(pointer.myUI.Active);
    }

    [Fact]
    public void The_quality_setting_applies_from_the_start_and_is_clamped_to_its_range()
    {
        var quality = new SceneObject("quality").Add<QualityAdjust>();
        quality.Obj.Add<QualityLevelJudge>();
        // The components apply the setting in their first frame.
        Loop.Step(0.02);
        Assert.Equal((250, 30, 1), (Shaders.Detail, Time.TargetFrameRate, ERenderLimiter.Instance.Level));
        // Levels outside the range act like its ends. The limiter counts the other way: 0 goes
        // with the best quality and 2 with the lowest.
        quality.Level = 7;
        Assert.Equal((400, 60, 0), (Shaders.Detail, Time.TargetFrameRate, ERenderLimiter.Instance.Level));
        quality.Level = -2;
        Assert.Equal((100, 30, 2), (Shaders.Detail, Time.TargetFrameRate, ERenderLimiter.Instance.Level));
    }

    [Fact]
    public void The_more_effects_there_are_the_fewer_parts_of_a_new_one_are_shown()
    {
        ERenderLimiter.Instance.Level = 2;
        // The list makes the four effects once and in order. Without it, each later pass over the
        // sequence would create new ones.
        var effects = Enumerable.Range(0, 4).Select(Make).ToList();
        Assert.Equal([3, 2, 2, 1], effects.Select(effect => effect.myObjects.Count(part => part!.Active)));
        // Destroyed effects must give back their places, or the limiter would go on counting them.
        foreach (var effect in effects) effect.Obj.DestroyNow();
        Assert.Equal(0, ERenderLimiter.Instance.CurrentCount);

        static LodLimited Make(int number)
        {
            // The effect is inactive until its parts and counts are set, so it is counted and
            // limited only when it is complete.
            var obj = new SceneObject($"effect {number}") { Active = false };
            var effect = obj.Add<LodLimited>();
            for (var i = 0; i < 3; i++) effect.myObjects.Add(new SceneObject($"part {i}", obj));
            effect.myRefCounts = [3, 2, 1];
            obj.Active = true;
            return effect;
        }
    }
}
