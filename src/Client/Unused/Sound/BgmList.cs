using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>The music of a scene that has several pieces, of which chance picks one.</summary>
public sealed class BgmList : Component
{
    public List<SoundClip> myClips = [];

    /// <summary>How loud each piece is.</summary>
    public List<float> myVolumes = [];

    public float myFadeoutTime = 0.5f, myFadeinTime = 1;
    public bool myLoop = true;

    /// <summary>The seconds between two pieces for <see cref="NextBgm"/>.</summary>
    public float myMinInterval, myMaxInterval;

    protected override void WhenStarted() => PlayAny();

    /// <summary>Plays another piece after a while.</summary>
    public IEnumerator NextBgm()
    {
        yield return Wait.Seconds(RandomUtils.Range(myMinInterval, myMaxInterval));
        PlayAny();
    }

    void PlayAny()
    {
        var index = RandomUtils.Range(0, myClips.Count);
        BgmManager.Instance.Play(myClips[index], myVolumes[index], myFadeoutTime, myFadeinTime, myLoop);
    }
}
