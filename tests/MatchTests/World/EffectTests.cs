/*
 * Runs effects through TriggerManager in a match without a server and checks which notifications
 * they get, and in what order. Each test executes inactive templates for a source object, then
 * compares the static record, or whether the effect is alive, with what is expected. Time passes
 * only inside Run, so a check between two calls sees one exact moment.
 */
using System.Numerics;
using Client;
using Engine;

namespace MatchTests.World;

/// <summary>Records the events that an effect receives.</summary>
public sealed class Echo : BaseTrigger
{
    public static readonly List<string> Events = [];

    /// <summary>
    /// Precedes each entry so that one record can tell several effects apart: "c " gives "c
    /// begins".
    /// </summary>
    public string myWord = "";

    void Log(string what) => Events.Add(myWord + what);
    protected override void WhenEnabled() => Log($"enabled for {mySource.Name}");
    protected override void WhenStarted() => Log("begins");
    public void OnTriggerFastForward(float seconds) => Log($"skips {seconds}");
    public void OnTriggerStart() => Log("starts");
    public void OnTriggerFadeout(float seconds) => Log($"fades {seconds}");
    public void OnTriggerEnd() => Log("ends");
}

/// <summary>How effects start, end and exclude each other.</summary>
public class EffectTests : MatchTest
{
    static SceneObject Template(string word, float fade = 0)
    {
        // The manager runs a copy, so the template stays inactive and records nothing itself.
        var template = new SceneObject("Effect") { Active = false };
        template.Add<TriggerInfo>().myFadeoutTime = fade;
        template.Add<Echo>().myWord = word;
        return template;
    }

    public EffectTests()
    {
        Enter(Vector3.Zero);
        // The list is static and outlives a test's instance, so entries of an earlier test have to
        // go.
        Echo.Events.Clear();
    }

    [Fact]
    public void An_effect_is_notified_before_its_first_frame_and_ends_once_it_has_faded()
    {
        var effect = TriggerManager.ExecuteTrigger(Template("", fade: 0.5f), Me.Obj, null, fastForwardTime: 0.25f)!;
        Assert.Equal([$"enabled for {Me.Obj.Name}", "skips 0.25", "starts"], Echo.Events);
        Run(Frame);
        Echo.Events.Clear();
        TriggerManager.EndTrigger(effect);
        // Ending an effect that is already fading must not notify it again: the record holds a
        // single "fades 0.5".
        TriggerManager.EndTrigger(effect);
        Run(0.4);
        Assert.Equal(["fades 0.5"], Echo.Events);
        // The 0.4 seconds so far are short of the 0.5 second fade; 0.6 are past it.
        Run(0.2);
        Assert.Equal(["fades 0.5", "ends"], Echo.Events);
        Assert.False(effect.IsAlive());

        Assert.Null(TriggerManager.ExecuteTrigger(null, Me.Obj, null));
        Assert.Null(TriggerManager.Instance!.ExecuteTrigger(0, Me.Obj, null));
        Assert.Null(TriggerManager.Instance.ExecuteTrigger(45999, Me.Obj, null));
        // Asking again for the missing id 45999 adds no second error, and null and 0 add none.
        Assert.Null(TriggerManager.Instance.ExecuteTrigger(45999, Me.Obj, null));
        Assert.Null(TriggerManager.ExecuteTrigger(new SceneObject("Bare"), Me.Obj, null));
        Assert.Equal(["load trigger failed!!!45999", "Trigger Component not exists, name = Bare(Clone)"], Errors);
    }

    [Fact]
    public void An_effect_that_belongs_to_an_object_ends_with_it()
    {
        var source = new SceneObject("Source");
        var effect = TriggerManager.ExecuteTrigger(Template(""), source, null)!;
        effect.Get<TriggerInfo>()!.EndBySource();
        effect.Get<TriggerInfo>()!.EndBySource();
        source.Destroy();
        Run(2 * Frame);
        Assert.False(effect.IsAlive());
        // Two calls of EndBySource and the loss of the source must together give one end.
        Assert.Equal(1, Echo.Events.Count(word => word == "ends"));
    }

    [Fact]
    public void Of_exclusive_effects_the_last_one_stays_and_stacked_ones_take_over_from_each_other()
    {
        var manager = TriggerManager.Instance!;
        BaseTrigger Start(string word) => TriggerManager.ExecuteTrigger(Template(word), Me.Obj, null)!.Get<BaseTrigger>()!;
        var (a, b, c) = (Start("a "), Start("b "), Start("c "));
        manager.NotifyStartObjectMutexTrigger(a);
        manager.NotifyStartObjectMutexTrigger(b);
        // By now a has given way to b, so this end arrives late.
        manager.NotifyEndObjectMutexTrigger(a);
        manager.NotifyStartMutexTrigger(b);
        Assert.False(a.IsAlive());
        Assert.Same(b, manager.GetMutexTrigger(typeof(Echo)));
        manager.EndMutexTrigger(typeof(Echo));
        Assert.False(b.IsAlive());

        var d = Start("d ");
        foreach (var trigger in new[] { c, d }) manager.NotifyStartObjectHeapTrigger(trigger);
        Echo.Events.Clear();
        // False means that another effect remains, here c, which begins at once. True means that
        // the last one has gone, leaving a count of 0.
        Assert.False(manager.NotifyEndObjectHeapTrigger(d));
        Assert.Equal(["c begins"], Echo.Events);
        Assert.True(manager.NotifyEndObjectHeapTrigger(c));
        Assert.Equal(0, manager.GetObjectHeapTriggerCount(c));
    }
}
