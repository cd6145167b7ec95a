/*
 * Drives tween components on one 100 by 100 box and checks the scale, alpha and direction that
 * result. The playback tests add a disabled scale tween, start it with PlayForward or PlayReverse
 * and move time on with Loop.Run. The curve tests call Sample directly, so no time has to pass.
 * The last test writes two templates instead and lets a window close with a tween. The box and the
 * log are shared by the helpers of one test only, as xUnit creates a new instance for each test.
 */
using System.Numerics;
using Base;
using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class TweenTests : InterfaceTest
{
    readonly List<string> log = [];
    readonly SceneObject box;

    public TweenTests() => box = AddBox("box", canvas, 0, 0, 100, 100);

    /// <summary>
    /// The tween is disabled before it is configured, so nothing moves until a test plays or
    /// samples it. Only the end value is set here; the tests rely on a start value of 1 and a
    /// duration of one second.
    /// </summary>
    UGUITweenScale AddScaleTween(Action<UGUITweenScale>? configure = null)
    {
        var tween = box.Add<UGUITweenScale>();
        tween.Enabled = false;
        tween.to = new(2);
        configure?.Invoke(tween);
        return tween;
    }

    float Scale => box.LocalScale.X;

    [Fact]
    public void A_tween_stops_exactly_at_its_end_value_and_reports_it_every_time()
    {
        var tween = AddScaleTween(t => t.delay = 0.5f);
        tween.SetOnFinished(() => log.Add($"{Scale}"));
        // The second round shows that ResetToBeginning brings back the delay and the start value.
        // With a delay of 0.5, the scale is still 1 after 0.4 seconds, about 1.5 after 1.0 and at
        // its end before 1.7.
        for (var i = 0; i < 2; i++)
        {
            tween.ResetToBeginning();
            tween.PlayForward();
            Loop.Run(0.4);
            Assert.Equal(1, Scale);
            Loop.Run(0.6);
            Assert.InRange(Scale, 1.3f, 1.7f);
            Loop.Run(0.7);
            Assert.False(tween.Enabled || tween.mStarted);
        }
        tween.PlayReverse();
        Loop.Run(2);
        // The log holds formatted numbers, so an end value that is slightly off, such as 1.9999,
        // would fail.
        Assert.Equal(["2", "2", "1"], log);
    }

    [Fact]
    public void A_tween_can_be_reversed_halfway()
    {
        var tween = AddScaleTween();
        tween.PlayForward();
        Loop.Run(0.5);
        var reached = Scale;
        tween.PlayReverse();
        Loop.Run(0.25);
        // Half a second forward reaches about 1.5 and a quarter back about 1.25. A jump to either
        // end would leave this range.
        Assert.InRange(Scale, 1.15f, reached - 0.2f);
    }

    [Fact]
    public void Looping_tweens_start_again_and_ping_pong_tweens_reverse()
    {
        var tween = AddScaleTween(t => t.style = UGUITweener.Style.PingPong);
        tween.PlayForward();
        Loop.Run(1.5);
        // After 1.5 seconds the tween has reached 2 and come halfway back. One second later it has
        // turned at 1 and is halfway up again.
        Assert.Equal((1.5f, -1), (MathF.Round(Scale, 1), tween.direction));
        Loop.Run(1);
        Assert.Equal((1.5f, 1), (MathF.Round(Scale, 1), tween.direction));
        tween.style = UGUITweener.Style.Loop;
        Loop.Run(1);
        Assert.Equal(1.5f, MathF.Round(Scale, 1));
    }

    [Theory]
    [InlineData(UGUITweener.Method.Linear, 0.25f, false, 0.25f)]
    [InlineData(UGUITweener.Method.EaseIn, 0.5f, false, 0.2929f)]
    [InlineData(UGUITweener.Method.EaseIn, 0.5f, true, 0.0858f)]
    [InlineData(UGUITweener.Method.EaseOut, 0.5f, false, 0.7071f)]
    [InlineData(UGUITweener.Method.EaseOut, 0.5f, true, 0.9142f)]
    [InlineData(UGUITweener.Method.EaseInOut, 0.25f, false, 0.0908f)]
    [InlineData(UGUITweener.Method.EaseInOut, 0.5f, true, 0.5f)]
    [InlineData(UGUITweener.Method.BounceIn, 0.5f, false, 0.7656f)]
    [InlineData(UGUITweener.Method.BounceOut, 0.5f, false, 0.2344f)]
    public void Easing_methods_shape_the_curve(UGUITweener.Method method, float factor, bool steeper, float expected)
    {
        var tween = AddScaleTween(t => (t.method, t.steeperCurves) = (method, steeper));
        tween.Sample(factor, false);
        // The scale runs from 1 to 2, so subtracting 1 leaves the eased factor. EaseIn turns 0.5
        // into 1 - sin(45°) = 0.2929, and steeper curves square that to 0.0858.
        Assert.Equal(expected, Scale - 1, 0.0002f);
    }

    [Fact]
    public void Scales_follow_a_curve_beyond_their_end_value_and_alpha_does_not()
    {
        // At factor 1 this curve yields 1.5. The scale becomes 1 + 1.5 * (2 - 1) = 2.5, while
        // alpha stops at 0.5 instead of reaching 0.75.
        var curve = Curve.Line(0, 0, 1, 1.5f);
        AddScaleTween(t => t.animationCurve = curve).Sample(1, false);
        var alpha = box.Add<UGUITweenAlpha>();
        (alpha.from, alpha.to) = (0, 0.5f);
        alpha.animationCurve = curve;
        alpha.Sample(1, false);
        Assert.Equal((2.5f, 0.5f), (Scale, box.Get<Image>()!.Colour.A));
        box.Add<Group>();
        var other = UGUITweenAlpha.Begin(box, 0, 0.1f);
        Assert.Same(alpha, other);
    }

    [Fact]
    public void A_window_closes_with_the_effect_of_a_shared_template()
    {
        Write("UI/Fade", """
            <Object>
              <UIEffectList myTweenerList="." myTime="0.3"/>
              <UGUITweenScale enabled="false" duration="0.2" from="1" to="0.5"/>
            </Object>
            """);
        Write("NewUI/Panel", """
            <Object width="300" height="200"> <PopupWindow/> <UIEffectListPrefab myPrefab="@UI/Fade"/>
              <Object name="Close" width="50" height="50"> <Image/> <Button/> <CloseWindowFadeBtn/> </Object> </Object>
            """);
        box.Active = false;
        var panel = manager.Popup("Panel")!;
        Click();
        // Closing takes time: right after the click the window still counts as open, then the
        // tween of the template shrinks it to 0.5, and it is gone only when the effect has ended.
        Assert.True(manager.IsWindowPopup("Panel"));
        Loop.Run(0.15);
        Assert.Equal(new Vector3(0.5f), panel.LocalScale);
        Loop.Run(0.2);
        Assert.False(manager.IsWindowPopup("Panel"));
        Assert.Empty(Errors);
    }
}
