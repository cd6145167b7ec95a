using Engine;

namespace Client;

/// <summary>A sound that the interface plays when something happens to an element.</summary>
public abstract class ElementSound : Component
{
    public SoundClip? myClip;
    public float myVolume = 1;

    public void Play() => SoundManager.Instance.Play(myClip, myVolume);

    /// <summary>
    /// Plays it for a click, unless one hears already what has come of that: a window that drops. Its first tab is chosen a frame later.
    /// </summary>
    protected void PlayForClick()
    {
        if (Time.Frame - SoundManager.Instance.LastPlayedFrame > 1) Play();
    }
}

/// <summary>When its button is clicked.</summary>
public sealed class ButtonSound : ElementSound
{
    protected override void WhenCreated()
    {
        if (Obj.Get<Button>() is { } button) button.Clicked += PlayForClick;
    }
}

/// <summary>When its toggle changes.</summary>
public sealed class ToggleSound : ElementSound
{
    public bool myOnlyPlayWhileOn = true;

    protected override void WhenCreated()
    {
        if (Obj.Get<Toggle>() is { } toggle) toggle.Changed += isOn => { if (isOn || !myOnlyPlayWhileOn) PlayForClick(); };
    }
}

/// <summary>When the list of its drop-down opens and closes.</summary>
public sealed class IDropDownSound : ElementSound
{
    protected override void WhenCreated()
    {
        if (Obj.Get<IDropDown>() is not { } list) return;
        list.OnClick += Play;
        list.OnSelected += Play;
    }
}

/// <summary>When its element is shown.</summary>
public sealed class EnableSound : ElementSound
{
    protected override void WhenEnabled() => Play();
}
