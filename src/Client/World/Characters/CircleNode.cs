/*
 * Registers with CircleShadowSystem from its start to its destruction, and creates or destroys its
 * circle when the system says so.
 */
using Engine;

namespace Client;

/// <summary>Marks where a toy gets its circle shadow.</summary>
public sealed class CircleNode : Component
{
    SceneObject? myCircle;
    bool myVisible = true;

    public float scale = 0.3f;

    protected override void WhenStarted() => CircleShadowSystem.Instance?.NotifyAdd(this);
    protected override void WhenDestroyed() => CircleShadowSystem.Instance?.NotifyRemove(this);

    public void SetVisible(bool visible)
    {
        // Remembered even while there is no circle, so that NotifyCreate can apply it to one made
        // later.
        myVisible = visible;
        myCircle?.Active = visible;
    }

    public void NotifyCreate()
    {
        myCircle ??= CircleShadowSystem.Instance?.CirclePrefab?.Copy(Obj, circle => circle.LocalScale = new(scale, scale, 1));
        SetVisible(myVisible);
    }

    public void NotifyDestroy()
    {
        myCircle?.Destroy();
        myCircle = null;
    }
}
