/*
 * Tests subscriptions that belong to a component and end with it. Listener subscribes to the
 * events of Speaker by name, and each event adds a word to a list. Say lets the speaker raise its
 * three events in a fixed order and returns what was heard, so one string shows which
 * subscriptions are active.
 */
using Engine;

namespace EngineTests;

public delegate void Shout(string words, int times);

public class Speaker : Component
{
    /// <summary>
    /// Being static, this event has no speaker as its source; listeners name the type instead.
    /// </summary>
    public static event Action? Silence;
    public event Shout? Shouted;
    public event Action? Nodded;

    public void Speak(string words)
    {
        Shouted?.Invoke(words, 1);
        Nodded?.Invoke();
        Silence?.Invoke();
    }
}

public class Listener : Component
{
    public readonly List<string> Heard = [];
    public Speaker Speaker;

    protected internal override void WhenCreated()
    {
        // Subscriptions made in WhenCreated stay active while the component is disabled, unlike
        // the one made in WhenEnabled.
        this.Listen(Speaker, nameof(Speaker.Shouted), Hear);
        this.Listen(typeof(Speaker), nameof(Speaker.Silence), () => Heard.Add("silence"));
    }

    protected internal override void WhenEnabled() => this.Listen(Speaker, nameof(Speaker.Nodded), Nod);

    void Hear(string words, int times) => Heard.Add(words);
    void Nod() => Heard.Add("nod");

    public string TakeLog()
    {
        var log = string.Join(" ", Heard);
        Heard.Clear();
        return log;
    }
}

public class ListeningTests : EngineTest
{
    readonly Speaker speaker = new SceneObject("speaker").Add<Speaker>();
    readonly Listener listener;

    public ListeningTests()
    {
        // The object stays inactive until Speaker is set, because activating it runs WhenCreated,
        // which needs the speaker.
        var obj = new SceneObject("listener") { Active = false };
        listener = obj.Add<Listener>();
        listener.Speaker = speaker;
        obj.Active = true;
    }

    string Say(string words)
    {
        speaker.Speak(words);
        return listener.TakeLog();
    }

    [Fact]
    public void Subscriptions_end_with_their_component()
    {
        Assert.Equal("one nod silence", Say("one"));
        // The subscription made in WhenEnabled pauses while the component is disabled, and isn't duplicated afterwards.
        listener.Enabled = false;
        Assert.Equal("two silence", Say("two"));
        listener.Enabled = true;
        Assert.Equal("three nod silence", Say("three"));
        listener.Obj.DestroyNow();
        Assert.Equal("", Say("four"));
        // Listening with a destroyed component has no effect, so nothing is heard afterwards.
        listener.Listen(speaker, nameof(speaker.Nodded), () => listener.Heard.Add("too late"));
        Assert.Equal("", Say("five"));
    }

    [Fact]
    public void A_component_can_unsubscribe_from_one_source_or_from_all()
    {
        // This ends the subscriptions to the speaker object, whichever method made them. Silence
        // remains, because its source is the type.
        listener.StopListening(speaker);
        Assert.Equal("silence", Say("one"));
        listener.StopListening();
        Assert.Equal("", Say("two"));
    }

    [Fact]
    public void A_handler_without_parameters_fits_every_event()
    {
        // Shout passes two values, which are dropped for a handler that takes none. It is called
        // after Hear, which subscribed first.
        listener.Listen(speaker, nameof(speaker.Shouted), () => listener.Heard.Add("something"));
        Assert.Equal("one something nod silence", Say("one"));
        listener.StopListening(speaker);
        Assert.Equal("silence", Say("two"));
    }

    [Fact]
    public void A_handler_that_does_not_fit_is_reported_with_its_event()
    {
        // The event passes a string and a number, so a handler with one int can't take them. The
        // error comes when subscribing, not when the event is raised.
        var unfit = Assert.Throws<ArgumentException>(() => listener.Listen(speaker, nameof(speaker.Shouted), (int number) => { }));
        Assert.Contains("Speaker.Shouted", unfit.Message);
        var unknown = Assert.Throws<ArgumentException>(() => listener.Listen(speaker, "Whispered", () => { }));
        Assert.Contains("no event Whispered", unknown.Message);
    }
}
