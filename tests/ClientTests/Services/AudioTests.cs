/*
 * Plays clips through a BgmManager and a SoundManager built from a template, and checks the clip,
 * volume and state of the AudioSource beside each. Time passes only through Loop, so fades can be
 * stopped halfway and measured. The expected volumes are the volume passed to Play times the
 * player's setting, which is 0.5 until a test changes it.
 */
using Client;
using Engine;

namespace ClientTests.Services;

/// <summary>Music and interface sounds follow the player's settings.</summary>
public class AudioTests : EngineTest
{
    static readonly SoundClip tune = LoadShipped("UI/click"), jingle = LoadShipped("UI/peg");

    readonly BgmManager music;
    readonly SoundManager sounds;

    public AudioTests()
    {
        // The catalogue has to know the client's components before the template that names them is
        // copied.
        ComponentCatalogue.Add(typeof(BgmManager).Assembly);
        Write("Sounds", """
            <Object>
              <Object name="Music"> <AudioSource/> <BgmManager/> </Object>
              <Object name="Sounds"> <AudioSource/> <SoundManager/> </Object>
            </Object>
            """);
        var host = Templates.Copy("Sounds")!;
        music = host.FindInChildren<BgmManager>()!;
        sounds = host.FindInChildren<SoundManager>()!;
        Loop.Step(0.02);
    }

    static SoundClip LoadShipped(string name)
    {
        // Resources.Files is shared, so it points to the shipped files only during the search and
        // is put back even if that throws.
        var files = Resources.Files;
        Resources.Files = Base.ContentFiles.Shipped;
        try
        {
            return Resources.Find<SoundClip>(name)!;
        }
        finally
        {
            Resources.Files = files;
        }
    }

    static AudioSource SourceOf(Component component) => component.Obj.Get<AudioSource>()!;

    [Fact]
    public void The_current_music_fades_out_before_the_next_begins()
    {
        var source = SourceOf(music);
        // Nothing is playing yet, so there is nothing to fade out, and a fade-in of 0 gives the
        // full volume at once: 0.8 * 0.5 = 0.4.
        music.Play(tune, 0.8f, 0.5f, 0, true);
        Assert.Equal((tune, 0.4f, true), (source.Clip, source.Volume, source.Enabled));

        music.Play(jingle, 1, 0.5f, 1, true);
        // Half of the fade-out of 0.5 seconds has passed, so the volume is near half of 0.4. The
        // next clip waits until the old one is silent.
        Loop.Run(0.25);
        Assert.Same(tune, source.Clip);
        Assert.InRange(source.Volume, 0.15f, 0.25f);
        // The fade is half done, so the rest takes half the time.
        music.Play(jingle, 1, 0.5f, 1, true);
        Loop.Run(0.3);
        Assert.Same(jingle, source.Clip);
        Loop.Run(1.2);
        Assert.Equal(0.5f, source.Volume, 3);
    }

    [Fact]
    public void The_same_music_continues_and_is_quieter_during_speech()
    {
        var source = SourceOf(music);
        music.Play(tune, 1, 0, 0, true);
        Loop.Run(0.5);
        // The next scene requests the music that is already playing.
        music.Play(tune, 0.8f, 0.5f, 1, true);
        Assert.Equal((true, 0.4f), (source.IsPlaying, source.Volume));

        // Duck works only while it is called again and again; a second after the last call the
        // volume is back at 0.4.
        for (var i = 0; i < 30; i++)
        {
            music.Duck();
            Loop.Step(1 / 60f);
        }
        Assert.InRange(source.Volume, 0.1f, 0.2f);
        Loop.Run(1);
        Assert.Equal(0.4f, source.Volume, 3);
    }

    [Fact]
    public void Music_that_is_turned_off_and_on_again_resumes()
    {
        var source = SourceOf(music);
        SettingManager.Instance.Music = 0;
        // The request is remembered although nothing is heard. Raising the setting starts the
        // music without another Play and without a step of the loop.
        music.Play(tune, 1, 0, 0, true);
        Assert.False(source.IsPlaying);
        SettingManager.Instance.Music = 0.7f;
        Assert.True(source.IsPlaying);
        Assert.Equal(0.7f, source.Volume);
    }

    [Fact]
    public void Button_sounds_follow_the_volume_setting()
    {
        var button = new SceneObject("button");
        button.Add<Button>();
        var click = button.Add<ButtonSound>();
        click.myClip = tune;
        var source = SourceOf(sounds);
        button.Get<Button>()!.Click();
        Assert.Equal((tune, 0.5f, true), (source.Clip, source.Volume, source.IsPlaying));
        SettingManager.Instance.Sound = 0;
        button.Get<Button>()!.Click();
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void The_sound_of_a_window_that_opens_replaces_the_sound_of_the_click()
    {
        var button = new SceneObject("button").Add<Button>();
        // This handler is attached before ButtonSound is added, and the jingle must win all the
        // same.
        button.Clicked += () => sounds.Play(jingle, 1);
        button.Obj.Add<ButtonSound>().myClip = tune;
        button.Click();
        Assert.Same(jingle, SourceOf(sounds).Clip);
    }

    [Fact]
    public void A_sound_can_stop_the_music_until_it_has_ended_or_its_window_closes()
    {
        music.Play(tune, 1, 0, 0, true);
        var sound = new SceneObject("fanfare").Add<UISound>();
        sound.myClip = jingle;
        // With a length of 1 the music is still off after 0.6 seconds and back after 1.8.
        sound.mySoundLength = 1;
        sound.myHideBgm = sound.myResumeBgmOnDisable = true;
        sound.Play();
        Loop.Run(0.6);
        Assert.False(SourceOf(music).IsPlaying);
        Loop.Run(1.2);
        Assert.True(SourceOf(music).IsPlaying);

        // A length of 0 sets no end by time: the music stays off until the object is deactivated,
        // and then returns at once.
        sound.mySoundLength = 0;
        sound.Play();
        Loop.Run(2);
        Assert.False(SourceOf(music).IsPlaying);
        sound.Obj.Active = false;
        Assert.True(SourceOf(music).IsPlaying);
    }
}
