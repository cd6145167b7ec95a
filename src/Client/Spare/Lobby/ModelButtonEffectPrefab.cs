using Engine;

namespace Client;

/// <summary>Gives a button the sound that a template has; none if the template has none.</summary>
public sealed class ModelButtonEffectPrefab : Component
{
    public SceneObject? myPrefab;
    public ModelButtonSound? mySound;

    protected override void WhenCreated()
    {
        if (myPrefab?.Get<ModelButtonSound>() is { } sound) (mySound ??= Obj.Add<ModelButtonSound>()).myClip = sound.myClip;
        else if (mySound != null) mySound.Destroy();
    }
}
