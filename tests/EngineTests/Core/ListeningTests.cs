using Engine;

namespace EngineTests;

public delegate void Shout(string words, int times);

public class Speaker : Component
{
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
        this.Listen(Speaker, nameof(Speaker.Shouted), Hear);
        this.Listen(typeof(Speaker), nameof(Speaker.Silence), () => Heard.Add("silence"));
    }

    protected internal override void WhenEnabled() => this.Listen(Speaker, nameof(Speaker.Nodded), Nod);

    void Hear(string words, int times) => Heard.Add(words);
    void Nod() => Heard.Add("nod");

    public string Told()
    {
        var told = string.Join(" ", Heard);
        Heard.Clear();
        return told;
    }
}

public class ListeningTests : EngineTest
{
    readonly Speaker speaker = new SceneObject("speaker").Add<Speaker>();
    readonly Listener listener;

    public ListeningTests()
    {
        var obj = new SceneObject("listener") { Active = false };
        listener = obj.Add<Listener>();
        listener.Speaker = speaker;
        obj.Active = true;
    }

    string Say(string words)
    {
        speaker.Speak(words);
        return listener.Told();
    }

    [Fact]
    public void What_a_component_hears_ends_with_it()
    {
        Assert.Equal("one nod silence", Say("one"));
        // What it began when it was enabled rests while it is disabled, and isn't doubled afterwards.
        listener.Enabled = false;
        Assert.Equal("two silence", Say("two"));
        listener.Enabled = true;
        Assert.Equal("three nod silence", Say("three"));
        listener.Obj.DestroyNow();
        Assert.Equal("", Say("four"));
        listener.Listen(speaker, nameof(speaker.Nodded), () => listener.Heard.Add("too late"));
        Assert.Equal("", Say("five"));
    }

    [Fact]
    public void One_source_can_be_left_for_another()
    {
        listener.StopListening(speaker);
        Assert.Equal("silence", Say("one"));
        listener.StopListening();
        Assert.Equal("", Say("two"));
    }

    [Fact]
    public void Whoever_asks_for_nothing_hears_that_something_was_told()
    {
        listener.Listen(speaker, nameof(speaker.Shouted), () => listener.Heard.Add("something"));
        Assert.Equal("one something nod silence", Say("one"));
        listener.StopListening(speaker);
        Assert.Equal("silence", Say("two"));
    }

    [Fact]
    public void A_handler_that_does_not_fit_is_named()
    {
        var unfit = Assert.Throws<ArgumentException>(() => listener.Listen(speaker, nameof(speaker.Shouted), (int number) => { }));
        Assert.Contains("Speaker.Shouted", unfit.Message);
        var unknown = Assert.Throws<ArgumentException>(() => listener.Listen(speaker, "Whispered", () => { }));
        Assert.Contains("no event Whispered", unknown.Message);
    }
}
