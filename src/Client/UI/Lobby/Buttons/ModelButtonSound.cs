using Engine;

namespace Client;

/// <summary>Sound for clicks on the 3D button on the same object.</summary>
public sealed class ModelButtonSound : Component
{
    public SoundClip? myClip;
    public float myVolume = 1;

    protected override void WhenCreated()
    {
        if (Obj.Get<ModelButton>() is { } button) button.OnClick += Play;
    }

    void Play() => SoundManager.Instance.Play(myClip, myVolume);
}
