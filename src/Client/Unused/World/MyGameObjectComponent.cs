using Engine;

namespace Client;

/// <summary>Extends a <see cref="MyGameObject"/> of the same template, and starts after it.</summary>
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
