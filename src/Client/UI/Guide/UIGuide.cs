using Common;
using Engine;

namespace Client;

/// <summary>Guide whose steps are on its child objects. It is destroyed when its main step closes.</summary>
public sealed class UIGuide : Component
{
    public UIGuideBehaviour? myMainBehaiour;

    public Guide myGuide { get; set; }

    public event Action<UIGuide>? OnDestroyEvent;

    protected override void WhenCreated()
    {
        myMainBehaiour?.OnClose += _ => Obj.Destroy();
    }

    protected override void WhenDestroyed() => OnDestroyEvent?.Invoke(this);
}
