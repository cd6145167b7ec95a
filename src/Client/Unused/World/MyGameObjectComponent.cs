using Engine;

namespace Client;

/// <summary>Base class for components that extend a <see cref="MyGameObject"/> of the same template and start after it.</summary>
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
