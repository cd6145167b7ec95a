using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>Plays one of several pieces of music at random.</summary>
public sealed class BgmList : Component
{
    public List<SoundClip> myClips = [];

    /// <summary>The volume of each piece.</summary>
    public List<float> myVolumes = [];

    public float myFadeoutTime = 0.5f, myFadeinTime = 1;
    public bool myLoop = true;

    /// <summary>The pause before <see cref="NextBgm"/> plays another piece, in seconds.</summary>
    public float myMinInterval, myMaxInterval;

    protected override void WhenStarted() => PlayAny();

    /// <summary>Plays another piece after a random pause.</summary>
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
