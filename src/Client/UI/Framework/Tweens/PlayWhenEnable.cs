using Engine;

namespace Client;

/// <summary>Restarts the tween on its object whenever the object is shown.</summary>
public sealed class PlayWhenEnable : Component
{
    protected override void WhenEnabled()
    {
        if (Obj.Get<UGUITweener>() is not { } tweener) return;
        tweener.ResetToBeginning();
        tweener.PlayForward();
    }
}
