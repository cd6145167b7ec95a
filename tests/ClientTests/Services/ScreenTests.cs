using System.Numerics;
using Client;
using Engine;
using EngineTests;

namespace ClientTests.Services;

/// <summary>Elements and cameras fit every shape of the window, also when it changes, and the picture follows the chosen quality.</summary>
public class ScreenTests : EngineTest
{
    public ScreenTests()
    {
        ComponentCatalogue.Add(typeof(QualityAdjust).Assembly);
        Preferences.Current = new Preferences();
        Screen.Resize(1280, 720);
    }

    public override void Dispose()
    {
        Screen.Resize(1280, 720);
        Shaders.Detail = 400;
        base.Dispose();
    }

    [Fact]
    public void Cameras_places_and_backgrounds_follow_the_shape_of_the_window()
    {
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
        Fits(1920, 1080, view: 5, place: 53.4f, isTablet: false);
        Fits(2048, 1536, view: 6.667f, place: 0, isTablet: true);
        Fits(2520, 1080, view: 5, place: 100, isTablet: false);
        Assert.Empty(Errors);

        void Fits(int width, int height, float view, float place, bool isTablet)
        {
            Screen.Resize(width, height);
            Assert.Equal(view, MathF.Round(fitted.FindInChildren<Camera>()!.FieldOfView, 3));
            Assert.Equal(place, MathF.Round(fitted.Find("Place")!.Area!.AnchoredPosition.X, 1));
            Assert.Equal((isTablet, !isTablet), (fitted.Find("Tablet")!.Active, fitted.Find("Wide")!.Active));
        }
    }

    [Fact]
    public void What_lies_outside_the_picture_is_pointed_to_from_its_edge()
    {
        Write("Pointer", """
            <Object> <Canvas/>
              <Object name="Area" left="0" right="0" top="0" bottom="0">
                <ScreenSideUI myUI="Arrow"/> <Object name="Arrow" width="40" height="20"/>
              </Object>
            </Object>
            """);
        new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        var side = Templates.Copy("Pointer")!.FindInChildren<ScreenSideUI>()!;
        var thing = side.myFollow = new SceneObject("thing") { Position = new(0, 0, 10) };
        Loop.Step(0.02);
        Assert.False(side.myUI.Active);
        foreach (var (at, x) in new[] { (new Vector3(100, 0, 10), 620f), (new Vector3(-1, 0, -10), -620f) })
        {
            thing.Position = at;
            Loop.Step(0.02);
            Assert.True(side.myUI.Active);
            Assert.Equal(x, side.myUI.LocalPosition.X, 1);
        }
        thing.DestroyNow();
        Loop.Step(0.02);
        Assert.False(side.myUI.Active);
    }

    [Fact]
    public void The_chosen_quality_holds_from_the_start_and_within_its_bounds()
    {
        var quality = new SceneObject("quality").Add<QualityAdjust>();
        quality.Obj.Add<QualityLevelJudge>();
        Loop.Step(0.02);
        Assert.Equal((250, 30, 1), (Shaders.Detail, Time.TargetFrameRate, ERenderLimiter.Instance.Level));
        quality.Level = 7;
        Assert.Equal((400, 60, 0), (Shaders.Detail, Time.TargetFrameRate, ERenderLimiter.Instance.Level));
        quality.Level = -2;
        Assert.Equal((100, 30, 2), (Shaders.Detail, Time.TargetFrameRate, ERenderLimiter.Instance.Level));
    }

    [Fact]
    public void The_more_effects_are_shown_the_less_each_further_one_shows()
    {
        ERenderLimiter.Instance.Level = 2;
        var effects = Enumerable.Range(0, 4).Select(Make).ToList();
        Assert.Equal([3, 2, 2, 1], effects.Select(effect => effect.myObjects.Count(part => part!.Active)));
        foreach (var effect in effects) effect.Obj.DestroyNow();
        Assert.Equal(0, ERenderLimiter.Instance.CurrentCount);

        static LodLimited Make(int number)
        {
            var obj = new SceneObject($"effect {number}") { Active = false };
            var effect = obj.Add<LodLimited>();
            for (var i = 0; i < 3; i++) effect.myObjects.Add(new SceneObject($"part {i}", obj));
            effect.myRefCounts = [3, 2, 1];
            obj.Active = true;
            return effect;
        }
    }
}
