/*
 * Tests the animator from state changes down to the movement of bones. Most tests share a door
 * built from a clip, a controller and an object template, which the constructor writes before it
 * copies the template. Some let the loop advance time, while others call Evaluate with exact times
 * to check fields and events. The last two use the shipped models and compare foot positions.
 */
using System.Numerics;
using Engine;

namespace EngineTests;

/// <summary>
/// The controller creates these hooks by type name and fills Name from the attribute. Lines is
/// static because the tests have no reference to the hooks, so it must be cleared before each test.
/// </summary>
public class DoorHook : StateHook
{
    public static readonly List<string> Lines = [];
    public string Name = "";
    public override void Entered(Animator animator) => Lines.Add("into " + Name);
    public override void Left(Animator animator) => Lines.Add("out of " + Name);
}

public class Door : Component
{
    public bool Open;
    public float Gap;
    public int Creaks;
    /// <summary>
    /// The clip finds this private method by name. Counting only "loud" proves that the value of
    /// the event arrives too.
    /// </summary>
    void OnCreak(string how) { if (how == "loud") Creaks++; }
}

public class AnimatorTests : EngineTest
{
    readonly Animator animator;
    readonly Door door;

    public AnimatorTests()
    {
        DoorHook.Lines.Clear();
        // The y track is an offset from the object's own height: with the door at 5, a key of 1
        // gives 6.
        Write("Clip/opening", """
            <Clip length="1">
              <Track field="Door.Gap"><Key t="0" v="0"/><Key t="1" v="2"/></Track>
              <Track field="Open"><Key t="0" v="0"/><Key t="1" v="1"/></Track>
              <Track field="y"><Key t="0" v="1"/><Key t="1" v="0"/></Track>
              <Event t="0" call="OnCreak" value="loud"/>
              <Event t="0.5" call="OnCreak" value="loud"/>
            </Clip>
            """);
        // The transitions under Any apply whichever state is current. The state "open" has no
        // clip, so animated fields return to their original values there.
        Write("Animator/door", """
            <Animator>
              <Bool name="push"/> <Trigger name="slam"/> <Int name="wind"/>
              <Layer start="closed">
                <State name="closed"> <DoorHook name="closed"/> <To state="opening" when="push" fade="0"/> </State>
                <State name="opening" clip="opening"> <DoorHook name="opening"/> <To state="open" at="end" fade="0.5"/> </State>
                <State name="open"> <DoorHook name="open"/> </State>
                <Any> <To state="closed" when="slam" fade="0"/> <To state="closed" when="wind>3" fade="0"/> </Any>
              </Layer>
            </Animator>
            """);
        Write("Door", """<Object pos="0 5 0"><Door/><Animator controller="door"/></Object>""");
        door = Templates.Copy("Door")!.Get<Door>()!;
        animator = door.Obj.Get<Animator>()!;
    }

    [Fact]
    public void States_follow_their_transitions_and_notify_their_hooks()
    {
        Loop.Run(0.5);
        Assert.Equal("closed", animator.GetCurrentState().Name);
        animator.SetBool("push", true);
        Loop.Run(0.5);
        Assert.Equal("opening", animator.GetCurrentState().Name);
        // Now 1.25 seconds have passed since "opening" began at the latest, beyond its length of 1
        // but within the fade of 0.5, so "open" is still the next state.
        Loop.Run(0.75);
        Assert.Equal("open", animator.GetNextState().Name);
        Loop.Run(0.5);
        Assert.Equal("open", animator.GetCurrentState().Name);
        Assert.False(animator.IsFading());
        // If push stayed true, "closed" would lead straight back to "opening".
        animator.SetBool("push", false);
        animator.SetTrigger("slam");
        Loop.Run(0.1);
        Assert.Equal("closed", animator.GetCurrentState().Name);
        // The transition has used up the trigger, unlike a Bool, which keeps its value.
        Assert.False(animator.GetBool("slam"));
        // Without a fade the old state is left before the new one is entered. With a fade the
        // order is reversed, because the old state is left only when the fade is over.
        Assert.Equal([
            "into closed",
            "out of closed", "into opening",
            "into open", "out of opening",
            "out of open", "into closed",
        ], DoorHook.Lines);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Clips_animate_fields_and_send_their_events()
    {
        animator.Play("opening");
        animator.Evaluate(0);
        // Evaluating zero seconds already applies the first keys and sends the event at 0.
        Assert.Equal((0f, 6f, 1), (door.Gap, door.Obj.LocalPosition.Y, door.Creaks));
        animator.Evaluate(0.5f);
        Assert.Equal(1, door.Gap, 0.01f);
        // The event at 0.5 is not sent when time stops exactly there, but with the next advance.
        // This keeps it from being sent twice.
        Assert.Equal(1, door.Creaks);
        animator.Evaluate(0.25f);
        Assert.Equal(2, door.Creaks);
        Assert.True(door.Open);
        animator.CrossFade("open", 0.5f);
        animator.Evaluate(0.25f);
        // Halfway through the fade the clip has reached its end, where Gap is 2. Half of that and
        // half of the original 0 give about 1.
        Assert.InRange(door.Gap, 0.5f, 1.5f);
        animator.Evaluate(1);
        Assert.Equal((0f, 5f, false), (door.Gap, door.Obj.LocalPosition.Y, door.Open));
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_error_in_an_animator_is_reported_with_its_line()
    {
        Write("Animator/wrong", """
            <Animator>
              <Bool name="run"/>
              <Layer start="idle">
                <State name="idle"> <To state="idle" when="rum"/> </State>
              </Layer>
            </Animator>
            """);
        Assert.Null(Resources.Find<AnimatorController>("wrong"));
        Assert.Contains("wrong.xml(4): There is no parameter rum. Did you mean run?", Assert.Single(Errors));
    }

    [Fact]
    public void Animations_keep_their_speed_in_a_game_that_runs_for_weeks()
    {
        Write("Animator/mill", """<Animator><Layer start="turning"><State name="turning" clip="opening" loop="true"/></Layer></Animator>""");
        animator.Controller = Resources.Find<AnimatorController>("mill");
        // This is 1,814,400 seconds, where neighbouring float values are 0.125 apart. Adding 1/60
        // to such a float would change nothing, so the time must not simply be summed up. The 30
        // frames make half a second, which brings Gap to 1.
        animator.Evaluate(21 * 24 * 3600);
        for (var frame = 0; frame < 30; frame++) animator.Evaluate(1 / 60f);
        Assert.Equal(1, door.Gap, 0.05f);
    }

    [Fact]
    public void An_animator_continues_when_its_model_shows_another_file()
    {
        UseShippedContent();
        var toy = new SceneObject("toy");
        var model = toy.Add<Model>();
        model.Clips = Resources.Find<ModelData>("Character/clips");
        model.Show(Resources.Find<ModelData>("Map/crate"));
        toy.Add<Animator>().Controller = Resources.Find<AnimatorController>("gallery");
        Loop.Step(0.02);
        // The animator has already run on the crate, so it must find the nodes of the new file
        // before "run" can move them.
        model.Show(Resources.Find<ModelData>("Character/ember"));
        toy.Get<Animator>()!.Play("run");
        Loop.Step(0.02);
        var foot = toy.Find("Foot_L")!.Position;
        Loop.Run(0.25);
        Assert.True(Vector3.Distance(foot, toy.Find("Foot_L")!.Position) > 0.05f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_run_clip_moves_the_feet_of_a_toy()
    {
        UseShippedContent();
        var toy = new SceneObject("toy");
        var model = toy.Add<Model>();
        model.Clips = Resources.Find<ModelData>("Character/clips");
        model.Show(Resources.Find<ModelData>("Character/ember"));
        Assert.Empty(Errors);
        var foot = toy.Find("Foot_L")!;
        Assert.NotNull(model.FindClip("run"));
        var standing = foot.Position;
        var pose = new Pose(model.File!.Nodes.Count);
        // The pose is filled with the rest pose before Sample writes the clip's values for time 0
        // into it.
        pose.Set(model.File.RestPose);
        model.FindClip("run")!.Sample(0, pose);
        model.Apply(pose);
        Assert.True(Vector3.Distance(standing, foot.Position) > 0.05f);
    }
}
