using Engine;

namespace Client;

/// <summary>Plays a piece of music once when its button is clicked.</summary>
public sealed class ButtonBgm : Component
{
    public SoundClip? myClip;
    public float myVolume = 1;

    protected override void WhenCreated()
    {
        if (Obj.Get<Button>() is { } button) button.Clicked += () => BgmManager.Instance.Play(myClip, myVolume, 0, 0, false);
    }
}
