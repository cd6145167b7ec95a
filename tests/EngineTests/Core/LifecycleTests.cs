/*
 * Pins down the order in which components are created, started, updated and destroyed, and what
 * happens to routines, copies, messages, scenes and positions along the way. Diary components
 * write each step into one static list, which the tests read and empty with TakeLog. Time passes
 * only through Loop.Step and Loop.Run, so whatever appears in the list before such a call happened
 * immediately. Destroy and Scenes.Load take effect at the end of a frame, while DestroyNow acts at
 * once.
 */
using System.Collections;
using System.Numerics;
using Engine;

namespace EngineTests;

/// <summary>Logs each step of its lifecycle.</summary>
public class Diary : Component
{
    /// <summary>
    /// Shared by all diaries, so the list shows the order between components. The test class clears
    /// it in its constructor.
    /// </summary>
    public static readonly List<string> Lines = [];
    public bool Breaks;
    public List<int> Numbers = [1, 2];
    public Dictionary<string, int> Names = [];
    public Diary? Friend;

    void Note(string step)
    {
        // The line is added before the exception, so a failing step still shows up in the log.
        Lines.Add($"{Obj.Name} {step}");
        if (Breaks) throw new InvalidOperationException("broken on purpose");
    }

    protected internal override void WhenCreated() => Note("created");
    protected internal override void WhenEnabled() => Note("enabled");
    protected internal override void WhenStarted() => Note("started");
    protected internal override void EachFrame() => Note("frame");
    protected internal override void LateFrame() => Note("late");
    protected internal override void WhenDisabled() => Note("disabled");
    protected internal override void WhenDestroyed() => Note("destroyed");

    public void OnOpen(string by) => Note("opened by " + by);
    /// <summary>
    /// Covers three kinds of waiting: for a frame, for a time and for another routine. Step 4 must
    /// come after "rested".
    /// </summary>
    public IEnumerator Walk()
    {
        Note("step 1");
        yield return null;
        Note("step 2");
        yield return Wait.Seconds(0.5f);
        Note("step 3");
        yield return Run(Rest());
        Note("step 4");
    }

    IEnumerator Rest()
    {
        yield return null;
        yield return null;
        Note("rested");
    }
}

/// <summary>
/// The negative StartOrder puts this component before a plain Diary in WhenStarted and EachFrame,
/// and the positive LateOrder puts it after one in LateFrame. Creating and enabling still go from
/// parent to child.
/// </summary>
[StartOrder(-1), LateOrder(5)]
public class EarlyDiary : Diary;

public class LifecycleTests : EngineTest
{
    public LifecycleTests() => Diary.Lines.Clear();

    static string TakeLog()
    {
        var log = string.Join(", ", Diary.Lines);
        Diary.Lines.Clear();
        return log;
    }

    /// <summary>
    /// The family is inactive while it is built, so no step runs until a test activates it. The
    /// child has the type with the special order.
    /// </summary>
    static SceneObject CreateFamily()
    {
        var family = new SceneObject("family") { Active = false };
        family.Add<Diary>();
        new SceneObject("child", family).Add<EarlyDiary>();
        return family;
    }

    [Fact]
    public void All_components_of_a_tree_go_through_each_step_of_their_lifecycle_together()
    {
        var family = CreateFamily();
        Assert.Equal("", TakeLog());
        family.Active = true;
        // All components are created before the first is enabled, so WhenEnabled can rely on the
        // whole tree.
        Assert.Equal("family created, child created, family enabled, child enabled", TakeLog());
        Loop.Step(0.1);
        Assert.Equal("child started, family started, child frame, family frame, family late, child late", TakeLog());
        family.Children[0].Active = false;
        Loop.Step(0.1);
        Assert.Equal("child disabled, family frame, family late", TakeLog());
        family.Children[0].Active = true;
        // Destroy only marks the family here. The child counts as dead at once because its parent
        // is marked, yet both still take part in the coming frame.
        family.Destroy();
        Assert.False(family.Children[0].Get<Diary>().IsAlive());
        Loop.Step(0.1);
        // There is no "child started" here, because WhenStarted runs once and not after each
        // activation.
        const string LastFrame = "child enabled, child frame, family frame, family late, child late";
        Assert.Equal($"{LastFrame}, family disabled, child disabled, family destroyed, child destroyed", TakeLog());
        Loop.Step(0.1);
        Assert.Equal("", TakeLog());
    }

    [Fact]
    public void A_failing_component_is_reported_and_does_not_stop_the_others()
    {
        var bad = new SceneObject("bad").Add<Diary>();
        // Set after Add, so that creating and enabling succeed and exactly three steps fail:
        // started, frame and late.
        bad.Breaks = true;
        new SceneObject("good").Add<Diary>();
        TakeLog();
        Loop.Step(0.1);
        Assert.Equal("bad started, good started, bad frame, good frame, bad late, good late", TakeLog());
        Assert.Equal(3, Errors.Count);
        Assert.Contains("Diary.EachFrame failed on bad", Errors[1]);
    }

    [Fact]
    public void A_destroyed_object_is_not_alive_whatever_refers_to_it()
    {
        var family = CreateFamily();
        var diary = family.Get<Diary>();
        var child = family.Children[0];
        family.Destroy(delay: 0.25f);
        IEnumerable? nothing = null;
        // IsAlive can be asked of a null reference and answers false.
        Assert.False(nothing.IsAlive());
        Assert.True(diary.IsAlive());
        // At 0.2 seconds the delay of 0.25 has not passed; after another 0.1 it has.
        Loop.Run(0.2);
        Assert.True(diary.IsAlive());
        Loop.Run(0.1);
        Assert.False(diary.IsAlive());
        Assert.False(((object)child).IsAlive());
        // None of these calls on a destroyed object may have an effect or cause an error.
        family.Active = true;
        diary!.Enabled = false;
        family.DestroyNow();
        Assert.Empty(Scenes.Roots);
        TakeLog();
        var late = new SceneObject("late").Add<Diary>();
        // A living object that gets a destroyed parent is destroyed too, but only after it has
        // gone through one complete frame. The diary added to the family never appears in the log.
        late.Obj.Parent = family;
        family.Active = false;
        family.Active = true;
        family.Add<Diary>();
        Loop.Step(0.1);
        Assert.Equal("late created, late enabled, late started, late frame, late late, late disabled, late destroyed", TakeLog());
        Assert.Empty(Scenes.Roots);
        Assert.Empty(Errors);
    }

    class AddsChildWhenDestroyed : Component
    {
        /// <summary>
        /// The parent is already being destroyed here, so the new diary must not even be created.
        /// </summary>
        protected internal override void WhenDestroyed() => new SceneObject("heir", Obj).Add<Diary>();
    }

    [Fact]
    public void A_component_added_in_WhenDestroyed_never_runs()
    {
        var obj = new SceneObject("dying");
        obj.Add<AddsChildWhenDestroyed>();
        obj.Destroy();
        Loop.Run(0.2);
        Assert.Equal("", TakeLog());
        Assert.Empty(Errors);
    }

    class AddsChildWhenDisabled : Component
    {
        /// <summary>
        /// At this point the parent is not yet destroyed, so the child still comes to life and then
        /// goes through all steps of the destruction.
        /// </summary>
        protected internal override void WhenDisabled() => new SceneObject("word", Obj).Add<Diary>();
    }

    [Fact]
    public void A_child_added_in_WhenDisabled_is_destroyed_with_its_parent()
    {
        var obj = new SceneObject("dying");
        obj.Add<AddsChildWhenDisabled>();
        obj.Destroy();
        Loop.Run(0.2);
        Assert.Equal("word created, word enabled, word disabled, word destroyed", TakeLog());
    }

    class ReenablesItself : Diary
    {
        bool hasTried;

        protected internal override void WhenDisabled()
        {
            base.WhenDisabled();
            // Without this guard each disabling would enable the component again, and the
            // destruction would never end.
            if (hasTried) return;
            hasTried = true;
            Enabled = false;
            Enabled = true;
        }
    }

    [Fact]
    public void A_destroyed_object_can_not_be_revived()
    {
        var obj = new SceneObject("gone");
        var child = new SceneObject("child", obj);
        child.Add<ReenablesItself>().Destroy();
        TakeLog();
        Loop.Run(0.2);
        // The component may enable itself once more, but it is disabled again before it is
        // destroyed.
        Assert.EndsWith("child disabled, child enabled, child disabled, child destroyed", TakeLog());

        obj.DestroyNow();
        var home = new SceneObject("home");
        // The child was destroyed together with its old parent, so a living parent neither revives
        // it nor lists it.
        child.Parent = home;
        Assert.False(child.IsAlive());
        Assert.Empty(home.Children);
    }

    [Fact]
    public void A_child_removed_from_its_parent_in_the_same_frame_is_not_destroyed_with_it()
    {
        var family = CreateFamily();
        var child = family.Children[0];
        family.Destroy();
        // Which children are destroyed is decided at the end of the frame, so a child that has
        // left by then survives.
        child.Parent = null;
        Assert.True(child.IsAlive());
        Loop.Step(0.1);
        Assert.Equal([child], Scenes.Roots);
    }

    [Fact]
    public void Routines_wait_and_end_with_their_object()
    {
        var diary = new SceneObject("walker").Add<Diary>();
        diary.Enabled = false;
        // A disabled component does not start a routine, but Run still returns an object that can
        // be asked for its state.
        Assert.False(diary.Run(diary.Walk()).IsRunning);
        diary.Enabled = true;
        TakeLog();
        var routine = diary.Run(diary.Walk());
        // Run executes the routine up to its first yield before it returns.
        Assert.Equal("walker step 1", TakeLog());
        Loop.Run(1);
        Assert.False(routine.IsRunning);
        // The diary also logs its frames, so only the lines of the routine are compared.
        var steps = Diary.Lines.Where(line => line.Contains("step") || line.Contains("rested"));
        Assert.Equal(["walker step 2", "walker step 3", "walker rested", "walker step 4"], steps);
        TakeLog();
        diary.Run(diary.Walk());
        // Deactivating the object ends the routine for good. Activating it again does not resume
        // it, so step 2 never comes.
        diary.Obj.Active = false;
        diary.Obj.Active = true;
        Loop.Run(1);
        Assert.DoesNotContain("walker step 2", Diary.Lines);
    }

    [Fact]
    public void A_delayed_action_runs_once_unless_it_is_stopped()
    {
        var diary = new SceneObject("walker").Add<Diary>();
        var done = new List<string>();
        diary.After(0.5f, () => done.Add("work"));
        diary.After(0.5f, () => done.Add("stopped")).Stop();
        Loop.Run(0.4);
        Assert.Empty(done);
        Loop.Run(1);
        Assert.Equal(["work"], done);
    }

    sealed class Sleeper : Component
    {
        public readonly List<string> Lines = [];

        public IEnumerator Nap()
        {
            for (var i = 0; i < 3; i++)
            {
                Lines.Add($"{i}");
                // A wait of zero seconds still lasts until the next frame, otherwise the loop
                // would finish within one call.
                yield return Wait.Seconds(0);
            }
        }

        public IEnumerator Night()
        {
            yield return Run(Nap());
            Lines.Add("morning");
        }

        /// <summary>
        /// Shows whether a routine can still be started during destruction. The expected answer is
        /// "gone".
        /// </summary>
        protected internal override void WhenDestroyed() => Lines.Add(Run(Nap()).IsRunning ? "haunts" : "gone");
    }

    [Fact]
    public void The_shortest_wait_is_a_frame_and_a_routine_continues_as_soon_as_the_one_it_waits_for_has_ended()
    {
        var sleeper = new SceneObject("sleeper").Add<Sleeper>();
        sleeper.Run(sleeper.Night());
        Assert.Equal(["0"], sleeper.Lines);
        Loop.Step(0.1);
        Loop.Step(0.1);
        // The first two steps add "1" and "2". In the third Nap ends, and Night adds "morning" in
        // the same frame instead of one frame later.
        Loop.Step(0.1);
        Assert.Equal(["0", "1", "2", "morning"], sleeper.Lines);
        sleeper.Destroy();
        Loop.Step(0.1);
        Assert.Equal("gone", sleeper.Lines[^1]);
        Assert.False(sleeper.IsEnabledInTree());
    }

    [Fact]
    public void The_references_of_a_copy_point_into_the_copy_and_its_lists_are_new()
    {
        var family = CreateFamily();
        var child = family.Children[0].Get<Diary>()!;
        var outside = new SceneObject("outside").Add<Diary>();
        // One reference stays inside the family and the other leads out of it. In the copy the
        // first must point to the copied child, the second to the same outside object.
        family.Get<Diary>()!.Friend = child;
        child.Friend = outside;
        var copy = family.Copy();
        Assert.Equal("family(Clone)", copy.Name);
        var copied = copy.Get<Diary>()!;
        Assert.Same(copy.Children[0].Get<Diary>(), copied.Friend);
        Assert.Same(outside, copied.Friend!.Friend);
        copied.Numbers.Add(3);
        Assert.Equal([1, 2], family.Get<Diary>()!.Numbers);
        Assert.NotSame(copied.Names, family.Get<Diary>()!.Names);
    }

    [Fact]
    public void Messages_reach_components_that_have_the_method_even_when_inactive()
    {
        var family = CreateFamily();
        family.Send("OnOpen", "me");
        // A message that no component has a method for is ignored.
        family.Send("OnNothing");
        // The child has the same method but is not called, so Send reaches only the components of
        // the object itself.
        Assert.Equal("family opened by me", TakeLog());
    }

    sealed class AddsObjectWhenDestroyed : Component
    {
        protected internal override void WhenDestroyed() => new SceneObject("ghost");
    }

    [Fact]
    public void Scenes_change_after_the_frame_and_keep_the_objects_that_are_marked_for_it()
    {
        Write("Scene/Room", """<Object><Object name="table"><Diary/></Object></Object>""");
        var (gone, kept) = (new SceneObject("gone"), new SceneObject("kept"));
        kept.KeepAcrossScenes();
        Scenes.Load("Room");
        // Load has only made a request so far; the old objects live until the frame is over.
        Assert.True(gone.IsAlive());
        Loop.Step(0.1);
        Assert.False(gone.IsAlive());
        Assert.True(kept.IsAlive());
        Assert.Equal("Room", Scenes.Current);
        // There is no "started" yet, because the scene was loaded after the updates of this frame.
        Assert.Equal("table created, table enabled", TakeLog());
        Assert.NotNull(Scenes.Find("Room/table"));
        // An object created while the old scene is being cleared away must not end up in the new
        // one. The same change also has a failing Loaded handler, which has to be reported.
        gone = new SceneObject("haunted");
        gone.Add<AddsObjectWhenDestroyed>();
        Scenes.Loaded += Fail;
        Scenes.Load("Room");
        Loop.Step(0.1);
        // The event is static, so the handler would otherwise fail again on later loads.
        Scenes.Loaded -= Fail;
        Assert.Null(Scenes.Find("ghost"));
        Assert.Contains("broken on purpose", Assert.Single(Errors));
        Errors.Clear();
        var failures = 0;
        Scenes.LoadFailed += () => failures++;
        Scenes.Load("Nowhere");
        Loop.Step(0.1);
        // A scene that does not exist leaves the current one in place and is announced once.
        Assert.Equal((1, "Room"), (failures, Scenes.Current));
        Assert.Single(Errors);

        static void Fail(string scene) => throw new InvalidOperationException("broken on purpose");
    }

    [Fact]
    public void Positions_follow_the_parent()
    {
        var parent = new SceneObject("parent") { LocalPosition = new(10, 0, 0), LocalAngles = new(0, 90, 0), LocalScale = new(2) };
        var child = new SceneObject("child", parent) { LocalPosition = new(0, 0, 1) };
        // The local offset of 1 is doubled by the scale, turned from z to x by the 90 degrees and
        // added to 10, which gives 12.
        AssertNear(new(12, 0, 0), child.Position);
        parent.LocalPosition = Vector3.Zero;
        AssertNear(new(2, 0, 0), child.Position);
        // Without a parent, local and world values are the same, so the child takes over position
        // 2, scale 2 and angle 90.
        child.SetParent(null, keepWorld: true);
        AssertNear(new(2, 0, 0), child.LocalPosition);
        AssertNear(new(2), child.LocalScale);
        AssertNear(new(0, 90, 0), child.Angles);
        child.SetParent(parent, keepWorld: true);
        AssertNear(new(0, 0, 1), child.LocalPosition);

        static void AssertNear(Vector3 expected, Vector3 actual) =>
            Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"expected {expected}, got {actual}");
    }
}
