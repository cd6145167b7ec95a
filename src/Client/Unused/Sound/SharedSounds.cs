using Engine;

namespace Client;

/// <summary>Copies the toggle sound of a shared template.</summary>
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

/// <summary>Copies the drop-down sound of a shared template.</summary>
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

/// <summary>Copies the sounds that a shared template plays when an element is shown or hidden.</summary>
public sealed class UIEnableSoundPrefab : Component
{
    public SceneObject myPrefab;
    public EnableSound? myEnableSound;
    public DisableSound? myDisableSound;

    protected override void WhenCreated()
    {
        myEnableSound = myEnableSound.CopyFrom(myPrefab, Obj);
        myDisableSound = myDisableSound.CopyFrom(myPrefab, Obj);
        // A sound component that has just been added was enabled before it had its clip, so play the sound now.
        myEnableSound?.Play();
    }
}

/// <summary>Copies the sound of a shared template, which is then played from code.</summary>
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
