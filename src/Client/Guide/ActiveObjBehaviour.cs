/*
 * Applies myActive to each object in myObjects that is still alive, and then lets the base class
 * do its part.
 */
using Engine;

namespace Client;

/// <summary>Shows or hides objects.</summary>
public sealed class ActiveObjBehaviour : SetActiveBehaviour
{
    public List<SceneObject> myObjects = [];

    protected override void SetActive(SceneObject obj) => obj.Active = myActive;

    protected override void DoBehaviourImpl()
    {
        foreach (var obj in myObjects)
            if (obj.IsAlive()) SetActive(obj);
        base.DoBehaviourImpl();
    }
}
