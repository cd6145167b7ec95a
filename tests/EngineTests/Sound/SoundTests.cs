using Engine;

namespace EngineTests;

public class SoundTests : EngineTest
{
    readonly List<float> heard = [];

    public SoundTests()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Resources.Reset();
        Mixer.Heard = samples => heard.AddRange(samples);
    }

    public override void Dispose()
    {
        Mixer.Heard = null;
        base.Dispose();
    }

    float Loudness(int side)
    {
        var sum = 0f;
        for (var i = side; i < heard.Count; i += 2) sum += heard[i] * heard[i];
        heard.Clear();
        return sum;
    }

    [Fact]
    public void A_sound_is_heard_from_its_side_and_not_from_afar()
    {
        var source = new SceneObject("source").Add<AudioSource>();
        new SceneObject("ears").Add<AudioListener>();
        (source.Clip, source.InWorld) = (Resources.Find<SoundClip>("UI/click"), true);
        Assert.NotNull(source.Clip);
        source.Obj.Position = new(3, 0, 0);
        source.Play();
        Assert.True(source.IsPlaying);
        Loop.Run(source.Clip.Length + 0.2);
        Assert.False(source.IsPlaying);
        var (left, right) = (heard.Where((_, i) => i % 2 == 0).Sum(x => x * x), heard.Where((_, i) => i % 2 == 1).Sum(x => x * x));
        Assert.True(right > left * 1.5f && left > 0, $"left {left}, right {right}");
        heard.Clear();
        source.Obj.Position = new(20, 0, 0);
        source.Play();
        Loop.Run(0.5);
        Assert.Equal(0, Loudness(0) + Loudness(1));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Music_goes_round_and_a_disabled_source_is_silent()
    {
        var source = new SceneObject("source").Add<AudioSource>();
        (source.Clip, source.Loop) = (Resources.Find<SoundClip>("UI/click"), true);
        source.Play();
        Loop.Run(source.Clip!.Length * 3);
        Assert.True(source.IsPlaying);
        source.Enabled = false;
        Loop.Run(0.2);
        heard.Clear();
        Loop.Run(0.5);
        Assert.Equal(0, Loudness(0));
        Assert.Equal(0, Mixer.VoiceCount);
        source.Play();
        Assert.False(source.IsPlaying);
    }
}
