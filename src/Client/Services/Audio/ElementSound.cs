using Engine;

namespace Client;

/// <summary>A sound that a UI element plays on a certain event.</summary>
public abstract class ElementSound : Component
{
    public SoundClip? myClip;
    public float myVolume = 1;

    public void Play() => SoundManager.Instance.Play(myClip, myVolume);

    /// <summary>
    /// Plays the click sound, unless the click has already caused another sound, for example by opening a window. A new window selects its
    /// first tab one frame later, so sounds of the previous frame count too.
    /// </summary>
    protected void PlayForClick()
    {
        if (Time.Frame - SoundManager.Instance.LastPlayedFrame > 1) Play();
    }
}

/// <summary>Plays when the button on this object is clicked.</summary>
public sealed class ButtonSound : ElementSound
{
    protected override void WhenCreated()
    {
        if (Obj.Get<Button>() is { } button) button.Clicked += PlayForClick;
    }
}

/// <summary>Plays when the toggle on this object changes.</summary>
public sealed class ToggleSound : ElementSound
{
    public bool myOnlyPlayWhileOn = true;

    protected override void WhenCreated()
    {
        if (Obj.Get<Toggle>() is { } toggle) toggle.Changed += isOn => { if (isOn || !myOnlyPlayWhileOn) PlayForClick(); };
    }
}

/// <summary>Plays when the drop-down list on this object opens and when it closes.</summary>
public sealed class IDropDownSound : ElementSound
{
    protected override void WhenCreated()
    {
        if (Obj.Get<IDropDown>() is not { } list) return;
        list.OnClick += Play;
        list.OnSelected += Play;
    }
}

/// <summary>Plays when the element is shown.</summary>
public sealed class EnableSound : ElementSound
{
    protected override void WhenEnabled() => Play();
}
