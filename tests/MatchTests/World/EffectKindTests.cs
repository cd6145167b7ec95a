/*
 * Builds small effect templates in code, plays them between the player's toy and a target object,
 * and checks where they are, what they start and when they end. Template and With assemble the
 * components, Start executes the result, and Echo components write their starts, skips and ends to
 * a shared list, which tells the order of events. The constructor enters a match and empties that
 * list before each test. The last two tests go through the stored templates instead and fail on
 * the first error logged.
 */
using System.Numerics;
using Base;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>What each kind of effect does, played on the player's toy.</summary>
public class EffectKindTests : MatchTest
{
    /// <summary>
    /// The other end of each effect that Start plays. Tests move or destroy it to see how a running
    /// effect reacts.
    /// </summary>
    readonly SceneObject target;

    public EffectKindTests()
    {
        Enter(Vector3.Zero);
        target = new("Target");
        // The list is static, so it still holds the events of earlier tests.
        Echo.Events.Clear();
    }

    /// <summary>Creates the template of an effect with the given components.</summary>
    static SceneObject Template(params Action<SceneObject>[] components)
    {
        var template = new SceneObject("Effect") { Active = false };
        template.Add<TriggerInfo>();
        // Components are added in the order of the arguments, after TriggerInfo, which tests rely
        // on when they set the fade-out time.
        foreach (var add in components) add(template);
        return template;
    }

    /// <summary>
    /// Nothing is created yet: the result is a step that adds the component to whichever template
    /// it is given and then configures it. One such step, like atTarget below, can therefore serve
    /// many templates.
    /// </summary>
    static Action<SceneObject> With<T>(Action<T>? configure = null) where T : Component, new() => template =>
    {
        var component = template.Add<T>();
        configure?.Invoke(component);
    };

    /// <summary>
    /// The prefix tells effects apart in the event list: "a " gives "a starts". The short life ends
    /// the effect without help from the test.
    /// </summary>
    static SceneObject EchoEffect(string prefix, float seconds = 0.1f) =>
        Template(With<Echo>(echo => echo.myWord = prefix), With<TimeToLiveTrigger>(life => life.myTime = seconds));

    /// <summary>
    /// The toy is the source and the target object the target. The fast-forward time stands for an
    /// effect that is seen late and has to catch up.
    /// </summary>
    SceneObject Start(SceneObject template, float fastForward = 0, Dictionary<string, object>? param = null) =>
        TriggerManager.ExecuteTrigger(template, Me.Obj, target, param: param, fastForwardTime: fastForward)!;

    /// <summary>
    /// Places an effect at the target instead of at the toy that caused it.
    /// </summary>
    static readonly Action<SceneObject> atTarget = With<AttachToBoneTrigger>(place => place.myAttachToSource = false);

    /// <summary>
    /// Leaves out the events for ends, which most tests of the order don't care about.
    /// </summary>
    static string[] Starts => [.. Echo.Events.Where(word => word.EndsWith("starts") || word.Contains("skips"))];

    [Fact]
    public void A_sequence_starts_its_effects_on_time_and_ends_with_the_last()
    {
        var sequence = Template(With<SequenceTrigger>(sequence =>
        {
            // The times are not sorted on purpose: b has to start first although it is second in
            // the list, while a and c share a time and keep the order of the list.
            sequence.myTimeList = [0.5f, 0, 0.5f];
            sequence.myPrefabList = [EchoEffect("a "), EchoEffect("b "), EchoEffect("c ")];
        }));
        var running = Start(sequence);
        Assert.Equal(["b starts"], Starts);
        Run(0.52);
        Assert.Equal(["b starts", "a starts", "c starts"], Starts);
        Assert.True(running.IsAlive());
        // The last effects started at 0.5 s and live for 0.1 s, so at 0.72 s the sequence must be
        // over as well.
        Run(0.2);
        Assert.False(running.IsAlive());

        Echo.Events.Clear();
        Start(sequence, fastForward: 1);
        // Each effect is told how much of its own time has passed: 1 s for b, but only 0.5 s for a
        // and c, which were due at 0.5 s.
        Assert.Equal(["b skips 1", "b starts", "a skips 0.5", "a starts", "c skips 0.5", "c starts"], Starts.Select(Rounded));
        // An entry without a prefab starts nothing, and the sequence must not wait for it forever.
        var empty = Start(Template(With<SequenceTrigger>(s => (s.myTimeList, s.myPrefabList) = ([0], [null]))));
        Run(Frame);
        Assert.False(empty.IsAlive());

        // Cuts the word after seven characters, as in "b skips", and rounds the number behind it.
        // This works only with prefixes of one letter and a space.
        static string Rounded(string word) => word.Contains("skips") ? $"{word[..7]} {MathF.Round(float.Parse(word[8..]), 1)}" : word;
    }

    [Theory]
    [InlineData(30, "middle starts")]
    [InlineData(50, "middle starts")]
    [InlineData(51, "high starts")]
    [InlineData(0, null)]
    [InlineData("none", null)]
    public void A_condition_selects_the_effect_for_its_value(object hp, string? expected)
    {
        var choice = Template(With<ConditionTrigger>(choice =>
        {
            choice.myConditionKey = "hp";
            // The thresholds fall, and the first one that the value exceeds wins: 51 is above 50
            // and gives high, while 50 is not and falls through to 20. Neither 0 nor a text
            // exceeds any of them, so nothing starts.
            choice.myConditions = [50, 20, 0];
            choice.myTriggers = [EchoEffect("high "), EchoEffect("middle "), EchoEffect("low ")];
        }));
        Start(choice, param: new() { ["hp"] = hp });
        Assert.Equal(hp is 0 or "none" ? [] : [expected!], Starts);
    }

    [Fact]
    public void An_attached_effect_follows_its_toy_and_hides_with_it()
    {
        var onHead = With<AttachToBoneTrigger>(place =>
        {
            place.myBoneName = "top";
            place.myOffset = new(0, 0.5f, 1);
            // With this mask the effect ignores the toy's rotation. The quarter turn below would
            // otherwise swing the offset of 1 from the Z axis to the X axis.
            place.myRotationMask = Vector3.Zero;
        });
        var effect = Start(Template(onHead, template => new SceneObject("Look", template)));
        Me.Obj.Rotation = Space.Rotation(0, 90, 0);
        // The scale is set to 1 so that the height compared below isn't enlarged.
        Me.Obj.LocalScale = new(1);
        Run(2 * Frame);
        var height = Me.myMoveAgent.GetMoveHeight();
        AssertNear(new(0, height + 0.5f, 1), effect.Position);
        Me.SetPosition(new(2, 0, 0));
        Run(Frame);
        AssertNear(new(2, height + 0.5f, 1), effect.Position);
        Me.Obj.Active = false;
        Run(Frame);
        // The child is hidden and not the effect itself, which has to keep running to notice when
        // the toy comes back.
        Assert.False(effect.Find("Look")!.Active);
        Me.Obj.Active = true;
        Run(Frame);
        Assert.True(effect.Find("Look")!.Active);
    }

    [Fact]
    public void An_object_shown_by_an_effect_waits_for_its_position_and_goes_with_the_effect()
    {
        SceneObject shown = new("Shown") { Active = false };
        // The burst shows when the object became active: 3 particles after the first frame mean
        // that it has been shown at its place.
        shown.Add<Particles>().Burst = 3;
        target.Position = new(5, 0, 0);
        var effect = Start(Template(With<AttachObjectTrigger>(a => a.myObjPrefeb = shown), atTarget));
        Run(Frame);
        var copy = Assert.Single(effect.Children);
        AssertNear(target.Position, copy.Position);
        Assert.Equal(3, copy.Get<Particles>()!.Count);
        // The message stands for the toy being hidden, which must reach the attached object too.
        effect.Send("OnParentVisible", false);
        Assert.False(copy.Get<Particles>()!.Enabled);
        TriggerManager.EndTrigger(effect);
        Run(Frame);
        Assert.False(copy.IsAlive());
    }

    [Fact]
    public void A_link_is_as_long_as_the_distance_between_its_ends()
    {
        target.Position = new(5, 0, 0);
        // The offset of 1 moves the start of the link from the toy towards the target, to X = 1.
        var link = Start(Template(With<LinkTrigger>(l => l.myStartLengthOffset = 1)));
        Run(Frame);
        AssertNear(new(1, 0, 0), link.Position);
        // The expected lengths fit (distance + 1) / 10, so 0.6 for a distance of 5 and 0.1 for a
        // distance of 0 below. Width and height stay at 1.
        AssertNear(new(1, 1, 0.6f), link.LocalScale);
        AssertNear(Vector3.UnitX, link.Forward);
        target.Position = default;
        Run(Frame);
        // With both ends in one place there is no direction, yet the link keeps a positive length.
        Assert.Equal(0.1f, link.LocalScale.Z, 0.001f);
        target.Destroy();
        Run(2 * Frame);
        Assert.False(link.IsAlive());
    }

    [Fact]
    public void A_projectile_arrives_on_time_and_plays_its_end_effect_there()
    {
        target.Position = new(3, 0, 0);
        // Each shot has speed 10 and an end effect that writes to the event list; the argument
        // adds what differs between the tests.
        SceneObject Shot(Action<TrackTrigger> set) => Template(With<TrackTrigger>(t =>
        {
            (t.mySpeed, t.myTrackEndTrigger) = (10, Template(With<Echo>(), With<AttachToBoneTrigger>()));
            set(t);
        }));
        var shot = Start(Shot(t => t.myStayTime = 0.1f));
        // 3 units at speed 10 take 0.3 s, so nothing has arrived after 0.25 s, and at 0.32 s the
        // end effect has started. The stay time keeps the shot alive for another 0.1 s after
        // arrival.
        Run(0.25);
        Assert.Empty(Starts);
        Run(0.07);
        AssertNear(target.Position, shot.Position);
        Assert.Single(Starts);
        Run(Frame);
        AssertNear(target.Position, Scenes.Find<Echo>()!.Obj.Position);
        Run(0.2);
        Assert.False(shot.IsAlive());

        // A fixed time takes precedence over the speed: the shot is halfway after 0.5 s, where
        // speed 10 would have brought it to the target long before.
        var slow = Start(Shot(t => t.myFixTrackTime = 1));
        Run(0.5);
        AssertNear(new(1.5f, 0, 0), slow.Position, 0.06f);
        // The target jumps during the flight, and the shot must still end.
        target.Position = new(0, 0, 3);
        Run(1.2);
        Assert.False(slow.IsAlive());
    }

    [Fact]
    public void A_recorded_path_is_fitted_between_two_points()
    {
        target.Position = new(0, 0, 5);
        var effect = Start(Track("leap", track => track.myStayTime = 0.5f));
        // The recording sets the duration, so the wait is read from its data instead of being
        // written here.
        Run(Common.AnimationManager.Instance.GetAnimationData("leap")!.GetTotalTime() + 0.1);
        AssertNear(target.Position, effect.Position, 0.01f);
        Run(0.6);
        Assert.False(effect.IsAlive());

        // An effect that is seen late faces along its path from the first frame on.
        Me.SetPosition(new(5, 0, 5));
        target.Position = new(5, 0, 0);
        var late = Start(Track("line", track => track.mySpeed = 0.2f), fastForward: 0.5f);
        Run(Frame);
        // The path leads from Z = 5 to Z = 0, so the effect has to face -Z. Only one frame has
        // passed since it started, too little to derive the direction from earlier frames alone.
        AssertNear(-Vector3.UnitZ, late.Forward);

        Start(Template(With<TrackAnimationTrigger>(t => t.myAnimationName = "nowhere")));
        Run(Frame);
        // An unknown recording is reported once, by name, and doesn't throw. This comes last
        // because the error stays in the list.
        Assert.Contains("nowhere", Assert.Single(Errors));

        static SceneObject Track(string name, Action<TrackAnimationTrigger> set) => Template(With<TrackAnimationTrigger>(track =>
        {
            track.myAnimationName = name;
            track.myTargetOnTriggerTarget = true;
            set(track);
        }));
    }

    [Fact]
    public void Of_two_overlapping_animations_only_the_last_one_restores_the_idle_pose()
    {
        var first = Start(Template(With<AnimationTrigger>(a => (a.myStateName, a.myAnimatorDefAnim) = ("stun", "idle"))));
        first.Get<TriggerInfo>()!.myFadeoutTime = 0.2f;
        Assert.Equal("stun", State);
        var second = Start(Template(With<AnimationDurationTrigger>(a => (a.myStateName, a.myAnimatorDefAnim) = ("flat", "idle"))));
        Run(0.4);
        // The first effect has ended by itself, fade-out included. It must not bring back the idle
        // pose, because the second one is using the animator.
        Assert.False(first.IsAlive());
        Assert.Equal("flat", State);
        TriggerManager.EndTrigger(second);
        Assert.Equal("idle", State);
        // The animator's speed must be back to normal too, or later animations would play too fast
        // or too slowly.
        Assert.Equal(1, Body.Speed);
    }

    static Animator Body => Me.myAnimationController.myAnimator;
    /// <summary>
    /// While the animator fades, the state it is heading for counts, so a change shows here at
    /// once.
    /// </summary>
    static string State => Body.IsFading() ? Body.GetNextState().Name : Body.GetCurrentState().Name;

    [Fact]
    public void An_attack_while_a_stun_fades_ends_in_the_idle_pose()
    {
        var stun = Start(Template(With<AnimationDurationTrigger>(a => (a.myStateName, a.myAnimatorDefAnim) = ("stun", "idle"))));
        stun.Get<TriggerInfo>()!.myFadeoutTime = 0.2f;
        Run(0.5);
        TriggerManager.EndTrigger(stun);
        // The punch starts within the 0.2 s in which the stun fades, and on layer 2. It must not
        // keep the default layer from reaching the idle pose.
        Start(Template(With<AnimationTrigger>(a => (a.myStateName, a.myLayer) = ("punch", 2))));
        Run(0.3);
        Assert.Equal("idle", State);
    }

    [Fact]
    public void A_stun_that_begins_while_the_toy_is_flat_still_shows_afterwards()
    {
        // Both actions start together, but the flat one lasts 0.5 s and the stun 2 s. After 1 s
        // only the stun is left and must show, although it was covered when it began.
        Do(Me, new FlatActionEntity { ActionType = MyActionType.Flat, EffectID = 41005, EndTrigger = 45005, Time = 0.5f });
        var stun = Do(Me, new StatusActionEntity { ActionType = MyActionType.Stun, EffectID = 41001, Time = 2 });
        Run(1);
        Assert.Equal([stun], Me.myCharacterEntity!.ActionHandler!.Actions);
        Assert.Equal("stun", State);
        Run(1.5);
        Assert.Equal("idle", State);
    }

    [Fact]
    public void A_flat_toy_is_flat_again_after_a_short_stun()
    {
        Do(Me, new FlatActionEntity { ActionType = MyActionType.Flat, EffectID = 41005, Time = 3 });
        Run(0.3);
        // The stun runs from 0.3 s to 0.8 s within the 3 s of lying flat. The checks at 0.7 s and
        // 1.5 s therefore fall within it and after it.
        Do(Me, new StatusActionEntity { ActionType = MyActionType.Stun, EffectID = 41001, Time = 0.5f });
        Run(0.4);
        Assert.Equal("stun", State);
        Run(0.8);
        Assert.Equal("flat", State);
    }

    [Fact]
    public void A_toy_that_has_walked_with_a_raised_lid_still_holds_it_up()
    {
        Start(Template(With<AnimationDurationTrigger>(a => (a.myStateName, a.myParameterName) = ("guard_shield", "aim"))));
        Run(0.3);
        Me.myActionAgent.DoAction(Walk(Me, Vector3.UnitX));
        Run(0.3);
        // Only the beginning of the name is compared, because a run state can carry a suffix, as
        // in "run_back".
        Assert.StartsWith("run", State);
        Me.myMoveAgent.Halt();
        Run(0.8);
        // The effect was not ended, so once the toy halts, its pose must return instead of idle.
        Assert.Equal("guard_shield", State);
    }

    [Fact]
    public void The_camera_returns_after_overlapping_zoom_effects()
    {
        var controller = FollowCameraController.Instance!;
        var dist = controller.mySetting.dist;
        static SceneObject ZoomEffect(float fade)
        {
            var effect = Template(With<CameraDistTrigger>(camera => (camera.myDistScale, camera.myFadeinTime) = (0.5f, 1)));
            effect.Get<TriggerInfo>()!.myFadeoutTime = fade;
            return effect;
        }

        var first = Start(ZoomEffect(0.5f));
        Run(0.5 + Frame);
        // The zoom goes to half the distance within 1 s, so after 0.5 s half of that change is
        // done: 1 - 0.5 * 0.5 = 0.75.
        Assert.Equal(0.75f * dist, controller.GetCurrentSetting().dist, 0.02f * dist);
        var second = Start(ZoomEffect(0));
        Run(2);
        Assert.False(first.IsAlive());
        // The first zoom has ended, but the second still needs the temporary setting. Only the end
        // of the last one may remove it.
        Assert.NotNull(controller.myTempSetting);
        TriggerManager.EndTrigger(second);
        Assert.Equal((null, true), (controller.myTempSetting, controller.myAllowSmoothMove));

        Start(ZoomEffect(0));
        Run(1.5);
        var next = Start(ZoomEffect(0));
        Run(2 * Frame);
        // Two frames are far shorter than the fade-in of 1 s, so the new zoom has to continue from
        // the distance already reached. The factors must not multiply either, which would give
        // 0.25.
        Assert.Equal(0.5f * dist, controller.GetCurrentSetting().dist, 0.02f * dist);
        TriggerManager.EndTrigger(next);

        Start(Template(With<CameraShakeSimpleTrigger>(s => (s.myAmount, s.myTime) = (new(0.1f), 0.3f))));
        Run(0.1);
        // The amount is 0.1 on each axis, so the offset is at most 0.1 * sqrt(3), about 0.173. It
        // must also be above 0, or the view wouldn't shake at all.
        Assert.InRange(controller.myOffset.Length(), 0.001f, 0.18f);
        Run(0.3);
        Assert.Equal(Vector3.Zero, controller.myOffset);
    }

    [Fact]
    public void An_effect_can_move_its_toy()
    {
        var from = Me.Obj.Position;
        var forward = Me.Obj.Forward;
        // The target position is relative to the toy: (0, 0, 1) is one unit along its forward
        // direction, covered evenly in 0.5 s.
        var effect = Start(Template(With<CharacterMoveTrigger>(m => (m.myTargetPos, m.myTime) = (new(0, 0, 1), 0.5f))));
        Run(0.25 + Frame);
        AssertNear(from + forward * 0.5f, Me.Obj.Position, 0.04f);
        Run(0.4);
        AssertNear(from + forward, Me.Obj.Position, 0.01f);
        Assert.False(effect.IsAlive());
    }

    [Fact]
    public void A_countdown_effect_shows_seconds_in_the_world()
    {
        var display = new SceneObject("Number") { Active = true };
        display.Add<Text3DSetter>().myTextMesh = display.Add<WorldText>();
        var effect = Start(Template(With<CountdownTrigger>(c => (c.myPrefab, c.myAutoDestroy) = (display, true))));
        // The duration can still be set before the first frame.
        effect.Get<CountdownTrigger>()!.myDuration = 2;
        var seen = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            // The samples are taken just after 0, 1 and 2 s, when slightly less than 2, slightly
            // less than 1 and no seconds remain. The expected texts thus show that parts of a
            // second are rounded up.
            Run(Frame);
            seen.Add(effect.FindInChildren<WorldText>()!.Content);
            Run(1);
        }
        Assert.Equal(["2", "1", "0"], seen);
        Run(0.1);
        Assert.False(effect.IsAlive());
    }

    [Fact]
    public void Sounds_wait_for_their_position_and_are_skipped_if_it_is_too_far_away()
    {
        var clip = Resources.Find<SoundClip>("Music/match");
        var sound = Template(With<AudioSource>(source => source.Clip = clip), atTarget, With<SoundTrigger>());
        // The target is 8.4 units from the listener, within hearing range. One unit more is beyond
        // it, and the effect is then removed instead of playing silently.
        target.Position = MyAudioListener.Instance!.Obj.Position + new Vector3(8.4f, 0, 0);
        var near = Start(sound);
        Run(Frame);
        Assert.True(near.Get<AudioSource>()!.IsPlaying);
        target.Position += Vector3.UnitX;
        var far = Start(sound);
        Run(Frame);
        Assert.False(far.IsAlive());
    }

    [Fact]
    public void The_sliding_sound_plays_only_while_the_toy_moves()
    {
        TriggerManager.Play(41026, target);
        Run(0.2);
        var sound = Scenes.All<SlideSound>().Single().myAudioSource;
        Assert.False(sound.IsPlaying);
        // The target moves at 2 units per second for 12 frames. The sound depends on this movement
        // alone, since the target is not a toy and has no move agent.
        for (var i = 0; i < 12; i++)
        {
            target.Position += 2 * (float)Frame * Space.Right;
            Run(Frame);
        }
        Assert.True(sound.IsPlaying);
        Run(0.3);
        Assert.False(sound.IsPlaying);
    }

    [Fact]
    public void A_beam_keeps_its_width_at_every_length_and_trails_share_their_meshes()
    {
        var beam = new SceneObject("Beam").Add<EffectRangeAdjuster>();
        beam.myItems = [new("Item") { LocalScale = new(2, 2, 2) }];
        beam.myCurRange = 0.5f;
        // Setting the range twice shows that the length is computed from the original scale: 2 *
        // 0.25 = 0.5. Scaling the previous result would give 0.25.
        beam.myCurRange = 0.25f;
        AssertNear(new(2, 2, 0.5f), beam.myItems[0].LocalScale);
        beam.myCurRange = 1;
        AssertNear(new(2), beam.myItems[0].LocalScale);

        var pool = new SceneObject("Pool").Add<VarnTrailManager>();
        var mesh = pool.QueryMesh(9);
        // Sizes are rounded up to a power of two, at least 2, so that a returned mesh fits more
        // requests: 1 gives 2, 8 stays 8, and 9 gives 16.
        Assert.Equal([2, 8, 16], new[] { pool.QueryMesh(1), pool.QueryMesh(8), mesh }.Select(mesh => mesh.verticies.Length / 2));
        pool.UnQueryMesh(mesh);
        // A request for 16 needs the same size as the earlier one for 9, so the pool hands out the
        // returned mesh again.
        Assert.Same(mesh, pool.QueryMesh(16));
        mesh.indicies.AsSpan().Fill(1);
        mesh.Apply(12);
        mesh.Apply(6);
        // Apply clears only what the previous call used beyond the new count. After 12 and then 6,
        // index 6 is reset to 0, while index 12 was not in use and keeps its 1.
        Assert.Equal((0, 1), (mesh.indicies[6], mesh.indicies[12]));
    }

    [Theory]
    [InlineData(11, false, true, 1, 1)]
    [InlineData(12, false, true, 2, 2)]
    [InlineData(20, false, true, 3, 3)]
    [InlineData(5, true, true, 3, 3)]
    [InlineData(25, false, false, 2, null)] // between others a hit looks lighter and doesn't shake the view
    [InlineData(5, false, false, 1, null)]
    public void The_weight_of_a_hit_depends_on_its_damage_and_on_whether_it_concerns_the_player(
        int points, bool isBang, bool isOwn, int weight, int? shake)
    {
        var param = new Dictionary<string, object>();
        // Replaces the match of the constructor, because this test needs a foe as the source of
        // the hit and a friend as another victim.
        Enter(Vector3.Zero, Vector3.UnitX, -Vector3.UnitX);
        // Converts points into the share of full health that damage is measured in, so the limits
        // hold for any maximum health.
        var damage = points * CharacterEntity.FullHp / Me.GetBattleProp(PropType.MaxHp);
        HitWeight.AddParams(param, Toy(1), isOwn ? Me : Toy(2), damage, isBang);
        // A missing "own" entry reads as null, which means that the view doesn't shake.
        Assert.Equal((weight, shake), (param["weight"], param.GetValueOrDefault("own")));
    }

    [Theory]
    [InlineData(0.99f, false)]
    [InlineData(1, true)]
    [InlineData(1.5f, false)]
    public void An_effect_ends_with_its_animation_state_unless_the_state_had_just_finished(float normalizedTime, bool continues)
    {
        // The effect would live for 9 s, so an end in the list can only come from leaving the
        // state.
        var hook = new TriggerStateMachineBehaviour { myTriggerPrefab = EchoEffect("", seconds: 9) };
        var animator = Me.myAnimationController.myAnimator;
        hook.Entered(animator);
        // Only a state left at exactly 1 lets the effect go on. Leaving earlier, at 0.99, or
        // later, at 1.5, ends it.
        hook.Left(animator, new StateInfo("state", false, 1, normalizedTime));
        Assert.Equal(continues, !Echo.Events.Contains("ends"));
    }

    [Fact]
    public void A_toy_flashes_at_most_three_times_a_second()
    {
        var flash = Template(With<WrapFlashTrigger>(f => f.myTrigger = EchoEffect("flash ")), With<TimeToLiveTrigger>());
        for (var i = 0; i < 20; i++)
        {
            Start(flash);
            Run(0.1);
        }
        // 20 attempts at intervals of 0.1 s span 2 s, so at three flashes a second 6 get through
        // and the others are dropped.
        Assert.Equal(6, Starts.Length);
    }

    [Fact]
    public void Every_effect_of_the_game_runs_on_a_toy_and_leaves_nothing_behind()
    {
        Enter(Vector3.Zero, Vector3.UnitX);
        // Skills and thrown weapons stay until the server removes them.
        int Count() => Scenes.Roots.Count(root => root.Get<SkillScenario>() == null && root.Get<Weapon>() == null);
        var before = Count();
        foreach (var name in TemplateCheck.GetNames("Prefabs").Where(name => name.StartsWith("Trigger/")))
        {
            EffectSample.Play(Templates.Find(name)!, name["Trigger/".Length..]);
            Run(0.3);
            if (Errors.Count > 0) Assert.Fail($"{name}: {Errors[0]}");
            // The list is complete before any effect is ended, because ending one can change the
            // scene's roots during the enumeration.
            var running = Scenes.Roots.Where(root => root.Get<TriggerInfo>() != null).ToList();
            running.ForEach(effect => TriggerManager.EndTrigger(effect));
        }
        // Ended effects may still fade out, so they get time to disappear before the objects are
        // counted.
        Run(4);
        Assert.Equal(before, Count());
    }

    /// <summary>Covers the kinds of effects and widgets that no template of the game uses. Nobody would notice if they broke.</summary>
    [Fact]
    public void Every_sample_runs_on_a_toy_or_on_the_screen()
    {
        var enemy = new SampleMatch.Toy { ClassId = 130, Faction = 1, Pos = Vector3.UnitX };
        EnterSample(new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110, Weapon = 301 }, enemy] }, 3 * Frame);
        var screen = new SceneObject("Screen", Scenes.Find<GameUIManager>()!.Obj);
        // Names with an underscore are left out and are not played on their own.
        foreach (var name in TemplateCheck.GetNames("Prefabs").Where(name => name.StartsWith("Samples/") && !name.Contains('_')))
        {
            var template = Templates.Find(name)!;
            SceneObject? shown = null;
            // A template with a TriggerInfo is played as an effect. Any other is a widget or
            // object and is copied: below the screen if it has an Area, otherwise into the world.
            if (template.Get<TriggerInfo>() != null) EffectSample.Play(template, name["Samples/".Length..]);
            else shown = template.Copy(template.Area == null ? null : screen);
            Run(2.5);
            if (Errors.Count > 0) Assert.Fail($"{name}: {Errors[0]}");
            // Only copies need this, so that one sample doesn't disturb the next.
            shown?.Destroy();
        }
    }

    /// <summary>
    /// Compares by distance, so the tolerance applies to the whole offset and not to each axis.
    /// </summary>
    static void AssertNear(Vector3 expected, Vector3 actual, float tolerance = 0.001f) =>
        Assert.True(Vector3.Distance(expected, actual) <= tolerance, $"{actual} is not {expected}");
}
