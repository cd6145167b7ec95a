using Engine;

namespace Client;

/// <summary>The toggle sound of a shared template.</summary>
public sealed class ToggleSoundPrefab : Component
{
    public SceneObject myPrefab;
    public ToggleSound? mySound;

    protected override void WhenCreated()
    {
        mySound = mySound.CopyFrom(myPrefab, Obj);
        if (mySound != null && myPrefab.Get<ToggleSound>() is { } shared)
            (mySound.myVolume, mySound.myOnlyPlayWhileOn) = (shared.myVolume, shared.myOnlyPlayWhileOn);
    }
}

/// <summary>The drop-down sound of a shared template.</summary>
public sealed class IDropDownSoundPrefab : Component
{
    public SceneObject myPrefab;
    public IDropDownSound? mySound;

    protected override void WhenCreated()
    {
        mySound = mySound.CopyFrom(myPrefab, Obj);
        if (mySound != null && myPrefab.Get<IDropDownSound>() is { } shared) mySound.myVolume = shared.myVolume;
    }
}

/// <summary>What a shared template plays when an element is shown and hidden.</summary>
public sealed class UIEnableSoundPrefab : Component
{
    public SceneObject myPrefab;
    public EnableSound? myEnableSound;
    public DisableSound? myDisableSound;

    protected override void WhenCreated()
    {
        myEnableSound = myEnableSound.CopyFrom(myPrefab, Obj);
        myDisableSound = myDisableSound.CopyFrom(myPrefab, Obj);
        // It was enabled before it had its clip.
        myEnableSound?.Play();
    }
}

/// <summary>The sound of a shared template that code plays.</summary>
public sealed class UISoundPrefab : Component
{
    public SceneObject myPrefab;

    UISound? mySound;

    public void Play() => mySound?.Play();
    public void Stop() => mySound?.Stop();

    protected override void WhenCreated()
    {
        if (myPrefab.Get<UISound>() is not { } shared) return;
        mySound = Obj.Add<UISound>();
        mySound.Clone(shared);
    }
}
