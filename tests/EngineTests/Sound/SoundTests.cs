/*
 * Judges sounds by the numbers that the mixer puts out. Mixer.OfflineOutput appends what is mixed
 * while the loop runs to a list in which left and right alternate; tests clear that list just
 * before the stretch they measure, then compare energies, peaks or the steps between samples. The
 * Play helper gives each sound a source of its own. The mixer is static, so what a test changes in
 * it must be put back, in Dispose or in a finally block.
 */
using Engine;

namespace EngineTests;

public class SoundTests : EngineTest
{
    const int Left = 0, Right = 1;

    /// <summary>The mixed samples, left and right in turn.</summary>
    readonly List<float> output = [];

    public SoundTests()
    {
        UseShippedContent();
        Mixer.OfflineOutput = samples => output.AddRange(samples);
    }

    /// <summary>
    /// The static hook holds on to this test's list, so it is removed before the base class resets
    /// the engine.
    /// </summary>
    public override void Dispose()
    {
        Mixer.OfflineOutput = null;
        base.Dispose();
    }

    /// <summary>
    /// Even indices are left and odd ones right, which holds only while the list starts with a left
    /// sample.
    /// </summary>
    IEnumerable<float> GetSamples(int channel) => output.Where((_, i) => i % 2 == channel);

    /// <summary>
    /// The sum of squares grows with the length of the stretch too, so compare only stretches of
    /// equal length.
    /// </summary>
    float GetEnergy(int channel) => GetSamples(channel).Sum(sample => sample * sample);

    [Fact]
    public void A_sound_comes_from_its_direction_and_is_not_heard_from_afar()
    {
        var source = new SceneObject("source").Add<AudioSource>();
        new SceneObject("ears").Add<AudioListener>();
        source.Clip = Resources.Find<SoundClip>("UI/click");
        source.InWorld = true;
        Assert.NotNull(source.Clip);
        source.Obj.Position = new(3, 0, 0);
        source.Play();
        Assert.True(source.IsPlaying);
        // The extra 0.2 seconds let the sound end by itself, so that IsPlaying can be checked
        // without a call to Stop.
        Loop.Run(source.Clip.Length + 0.2);
        Assert.False(source.IsPlaying);
        Assert.True(GetEnergy(Left) > 0);
        Assert.True(GetEnergy(Right) > GetEnergy(Left) * 1.5f, $"left {GetEnergy(Left)}, right {GetEnergy(Right)}");
        // Without this the first, audible sound would be counted in the silence that is expected
        // from 20 units away.
        output.Clear();
        source.Obj.Position = new(20, 0, 0);
        source.Play();
        Loop.Run(0.5);
        Assert.Equal(0, GetEnergy(Left) + GetEnergy(Right));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Looping_sounds_repeat_and_a_disabled_source_is_silent()
    {
        var source = new SceneObject("source").Add<AudioSource>();
        source.Clip = Resources.Find<SoundClip>("UI/click");
        source.Loop = true;
        source.Play();
        Loop.Run(source.Clip!.Length * 3);
        Assert.True(source.IsPlaying);
        source.Enabled = false;
        // What is still heard in these 0.2 seconds is thrown away; after them the output must be
        // exactly 0.
        Loop.Run(0.2);
        output.Clear();
        Loop.Run(0.5);
        Assert.Equal(0, GetEnergy(Left));
        Assert.Equal(0, Mixer.VoiceCount);
        // Play on a disabled source has no effect, rather than waiting for it to be enabled.
        source.Play();
        Assert.False(source.IsPlaying);
    }

    /// <summary>
    /// Starts a clip on a new source. The source becomes a child of the maker, if there is one,
    /// which is how the sounds of one Toy are told from those of another.
    /// </summary>
    AudioSource Play(string clip, float volume, bool inWorld = true, bool loops = false, SceneObject? maker = null)
    {
        var source = new SceneObject("source", maker).Add<AudioSource>();
        source.Clip = Resources.Find<SoundClip>(clip);
        source.Volume = volume;
        source.InWorld = inWorld;
        source.Loop = loops;
        source.Play();
        return source;
    }

    [Fact]
    public void The_same_hit_sound_is_never_played_twice_in_a_row_and_coin_sounds_climb_a_scale()
    {
        var hits = Resources.Find<SoundClip>("Hit/light")!;
        // 60 draws give each of the four recordings ample chance to turn up, and 59 neighbouring
        // pairs to compare.
        var names = Enumerable.Range(0, 60).Select(_ => hits.ChooseRecording().Name).ToList();
        Assert.All(names.Zip(names.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.Equal(4, names.Distinct().Count());

        var coins = Resources.Find<SoundClip>("Pick/coin")!;
        SceneObject me = new("me"), other = new("other");
        // The sounds of other players' coins don't interrupt the scale.
        SceneObject[] pickers = [me, other, me, other, other, me];
        // The last character of a recording's name is its step on the scale. Each picker climbs
        // alone: "me" is at places 1, 3 and 6 and gets 1, 2, 3, "other" at 2, 4 and 5 gets the
        // same, which interleaves to 112233.
        Assert.Equal("112233", string.Concat(pickers.Select(picker => coins.ChooseRecording(picker).Name[^1])));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Marks its object as the maker of the sounds that are played beneath it.
    /// </summary>
    sealed class Toy : Component, ISoundMaker
    {
        public SceneObject Maker => Obj;
    }

    [Fact]
    public void A_shower_of_coins_is_hardly_louder_than_one_coin()
    {
        var (me, other) = (Maker(), Maker());
        var bomb = Loudest("Boom/big", 1, [me]);
        var coin = Loudest("Pick/coin", 1, [me]);
        var shower = Loudest("Pick/coin", 30, [me]);
        Assert.True(shower < bomb / 2 && shower < coin * 1.25f, $"bomb {bomb}, shower {shower}, a coin {coin}");
        // One player's coins don't make another's quieter.
        Assert.True(Loudest("Pick/coin", 30, [me, other]) > shower * 1.1f);

        static SceneObject Maker() => new SceneObject("toy").Add<Toy>().Obj;

        // Returns the volume of the loudest tenth of a second.
        float Loudest(string clip, int count, SceneObject[] makers)
        {
            // Lets the sounds of the previous call fade out, so that they neither count in this
            // measurement nor dampen its first coin.
            Loop.Run(2);
            output.Clear();
            for (var i = 0; i < count; i++)
            {
                // Makers take turns, so with two of them each makes 15 of the 30 sounds.
                Play(clip, 0.5f, inWorld: false, maker: makers[i % makers.Length]);
                Loop.Run(0.05);
            }
            Loop.Run(0.5);
            // One channel has Mixer.Rate samples a second, so each chunk is a tenth of a second.
            // Its volume is the root of the mean square, which also suits a shorter last chunk.
            return GetSamples(Left).Chunk(Mixer.Rate / 10).Max(part => MathF.Sqrt(part.Average(sample => sample * sample)));
        }
    }

    [Fact]
    public void Harder_hits_sound_louder_and_deeper()
    {
        var light = HearVariants("Hit/light");
        var medium = HearVariants("Hit/medium");
        var heavy = HearVariants("Hit/heavy");
        AssertHarder(medium, light);
        AssertHarder(heavy, medium);

        static void AssertHarder(List<(float Strength, float Depth)> hard, List<(float Strength, float Depth)> soft)
        {
            // The weakest of the harder hits is compared with the strongest of the softer ones, so
            // the ranges can't overlap whichever recordings were chosen.
            Assert.True(hard.Min(hit => hit.Strength) > soft.Max(hit => hit.Strength) * 1.5f);
            Assert.True(hard.Min(hit => hit.Depth) > soft.Max(hit => hit.Depth));
        }

        // Eight plays, because a hit has several recordings and one play would judge only one of
        // them.
        List<(float Strength, float Depth)> HearVariants(string hit) => [.. Enumerable.Range(0, 8).Select(_ => Hear(hit))];

        // Returns the energy of the sound, and the fraction of it that is below 300 hertz.
        (float Strength, float Depth) Hear(string hit)
        {
            output.Clear();
            Play(hit, 0.5f);
            Loop.Run(0.6);
            float lowEnergy = 0, lowPassed = 0;
            foreach (var sample in GetSamples(Left))
            {
                // A simple low-pass filter: the value follows each sample by 3.85 % of the gap, so
                // slow swings pass and fast ones are flattened. The factor depends on the sample
                // rate; 1 - e^(-2π · 300 / 48000) ≈ 0.0385 gives 300 hertz at 48000 samples a
                // second.
                lowPassed += (sample - lowPassed) * 0.0385f;
                lowEnergy += lowPassed * lowPassed;
            }
            // Dividing by the whole energy makes the depth independent of the volume.
            return (GetEnergy(Left), lowEnergy / GetEnergy(Left));
        }
    }

    [Fact]
    public void When_there_are_too_many_sounds_the_quietest_hit_is_dropped_and_never_speech()
    {
        // Quieter than all the hits, so volume alone would make it the first to go.
        var speech = Play("Music/victory", 0.01f, inWorld: false);
        var hits = new List<AudioSource>();
        for (var i = 0; i < 40; i++)
        {
            // The hits start apart from each other, since equal ones that start together share one
            // voice.
            Loop.Run(0.04);
            // Volumes fall from 0.5 to 0.11, except for the loud one at 20. With the speech, 41
            // sounds compete for 32 voices, and the last hit is the quietest.
            hits.Add(Play("Music/defeat", i == 20 ? 0.9f : 0.5f - i * 0.01f));
        }
        Assert.True(speech.IsPlaying);
        Assert.True(hits[0].IsPlaying && hits[20].IsPlaying);
        Assert.False(hits[39].IsPlaying);
        Assert.Equal(32, Mixer.VoiceCount);
    }

    [Fact]
    public void With_an_audio_device_sounds_are_decoded_in_the_background_and_play_from_their_beginning()
    {
        var whole = Hear();
        // Both resets come before the second hearing, which could otherwise use what the first one
        // had already decoded.
        Mixer.Reset();
        Resources.Reset();
        Mixer.HasDevice = Mixer.DecodesInBackground = true;
        try
        {
            // Two silent arrays would be equal too, so the first must contain sound.
            Assert.Contains(whole, sample => sample != 0);
            Assert.Equal(whole, Hear());
        }
        finally
        {
            Mixer.HasDevice = Mixer.DecodesInBackground = false;
        }

        float[] Hear()
        {
            Play("UI/open", 0.5f, inWorld: false);
            var mixed = new float[Mixer.Rate / 2];
            // Blocks that are silent because decoding isn't done are mixed again, and the first
            // block with sound is returned. If the voice had moved on meanwhile, that block would
            // differ from the one decoded at once. The limit of 60,000 waits keeps a failure from
            // hanging the tests.
            for (var wait = 0; Mixer.VoiceCount > 0 && wait < 60_000; wait++)
            {
                Mixer.Mix(mixed);
                if (mixed.AsSpan().ContainsAnyExcept(0)) break;
                Thread.Sleep(1);
            }
            return mixed;
        }
    }

    [Fact]
    public void The_length_of_a_sound_is_known_before_decoding_and_a_damaged_sound_stays_silent()
    {
        var whole = File.ReadAllBytes(Path.Combine(Base.ContentFiles.Shipped.Root, "Bundles/Sound/UI/click/1.ogg"));
        using (var reader = new NVorbis.VorbisReader(new MemoryStream(whole)))
            Assert.Equal(reader.TotalTime.TotalSeconds, new Recording("click", () => whole).Length, 4);
        // The first 100 bytes stay, so the recording can still be created, and the damage shows
        // only when it is played: no samples and one logged error.
        whole.AsSpan(100, 2000).Clear();
        Mixer.OfflineOutput = null;
        Assert.Equal(0, new Recording("damaged", () => whole).Play().Read(new float[100]));
        Assert.Contains("damaged", Assert.Single(Errors));
        Errors.Clear();
        // Data without a readable header is already refused by the constructor, before anything is
        // played.
        Assert.Throws<InvalidDataException>(() => new Recording("text", () => "OggS and no more"u8.ToArray()));
    }

    [Fact]
    public void Eight_simultaneous_hits_sound_like_one_and_loud_sounds_are_not_clipped()
    {
        // Volumes run from 0 to 7/8, and all eight start before the loop moves on.
        for (var i = 0; i < 8; i++) Play("Hit/heavy", i / 8f);
        Loop.Run(0.02);
        Assert.Equal(1, Mixer.VoiceCount);
        foreach (var clip in (string[])["Hit/medium", "Boom/big", "Boom/small", "Boom/foam", "Die/pop"]) Play(clip, 1);
        output.Clear();
        Loop.Run(0.5);
        // Five sounds at full volume must stay loud, yet below 1, the full scale of a sample.
        Assert.InRange(output.Max(MathF.Abs), 0.5f, 0.96f);
    }

    /// <summary>
    /// All fires are at the same place; their volumes stand in for their distances.
    /// </summary>
    [Fact]
    public void Of_many_fires_only_the_nearest_is_heard()
    {
        var one = Hear(0.4f);
        // The louder fires come last, so keeping simply the first one would fail. Energy grows
        // with the square of the volume, so even a second fire as loud as the first would leave
        // the range of 20 %.
        var many = Hear([.. Enumerable.Repeat(0.2f, 30), .. Enumerable.Repeat(0.4f, 10)]);
        Assert.InRange(many, one * 0.8f, one * 1.2f);

        float Hear(params float[] volumes)
        {
            var fires = volumes.Select(volume => Play("Fire/burn", volume, loops: true)).ToList();
            // Gives the mixer time to settle on a fire before the measurement starts.
            Loop.Run(0.5);
            output.Clear();
            Loop.Run(2.4);
            foreach (var fire in fires) fire.Stop();
            Loop.Run(0.1);
            return GetEnergy(Left);
        }
    }

    [Theory]
    [InlineData("Weapon/dryerHum")]
    [InlineData("Mode/plane")]
    [InlineData("Music/defeat")]
    public void Looping_sounds_have_no_audible_seam(string clip)
    {
        var source = Play(clip, 0.5f, inWorld: false, loops: true);
        Loop.Run(source.Clip!.Length + 0.5);
        var left = GetSamples(Left).ToArray();
        // The index in the left channel at which the second round starts. It is right only because
        // nothing was put out before this sound.
        var seam = (int)(source.Clip.Length * Mixer.Rate);
        // A click would be a jump between neighbouring samples. The largest step within 8 samples
        // of the seam may not exceed the largest one in the ordinary sound that follows.
        Assert.InRange(GetMaxStep(seam - 8, seam + 8), 0, GetMaxStep(seam + 100, seam + 3000));

        // Reads one sample past the last i, so left must be longer than "to".
        float GetMaxStep(int from, int to) => Enumerable.Range(from, to - from).Max(i => MathF.Abs(left[i + 1] - left[i]));
    }
}
