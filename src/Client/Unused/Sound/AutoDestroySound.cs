using System.Collections;
using Engine;

namespace Client;

/// <summary>Destroys its object when the sound on it has ended.</summary>
public sealed class AutoDestroySound : Component
{
    public AudioSource myAudioSource;

    protected override void WhenStarted()
    {
        if (myAudioSource.Loop) Loop.Log.Error("循环的音效无法自动销毁");
        else Run(Follow());
    }

    IEnumerator Follow()
    {
        yield return Wait.Seconds(1);
        while (myAudioSource.IsPlaying) yield return Wait.Seconds(0.5f);
        Obj.Destroy();
    }
}
