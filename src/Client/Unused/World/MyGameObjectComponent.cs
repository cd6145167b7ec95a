using Engine;

namespace Client;

/// <summary>Helps a <see cref="MyGameObject"/> on the same template, and begins its work when that has started.</summary>
public abstract class MyGameObjectComponent : Component
{
    public MyGameObject myGameObject;

    protected override void WhenStarted()
    {
        if (myGameObject.HasStart) StartImpl();
        else myGameObject.OnStart += _ => StartImpl();
    }

    protected virtual void StartImpl() { }
}
