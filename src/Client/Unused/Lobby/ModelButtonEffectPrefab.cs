using Engine;

namespace Client;

/// <summary>Gives a button the sound of a template, or removes its sound if the template has none.</summary>
public sealed class ModelButtonEffectPrefab : Component
{
    public SceneObject? myPrefab;
    public ModelButtonSound? mySound;

    protected override void WhenCreated()
    {
        if (myPrefab?.Get<ModelButtonSound>() is not { } sound)
        {
            mySound?.Destroy();
            return;
        }
        mySound ??= Obj.Add<ModelButtonSound>();
        mySound.myClip = sound.myClip;
    }
}
