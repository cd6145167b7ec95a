using Engine;

namespace Client;

/// <summary>Plays the tween on its object anew whenever the object is shown.</summary>
public sealed class PlayWhenEnable : Component
{
    protected override void WhenEnabled()
    {
        if (Obj.Get<UGUITweener>() is not { } tweener) return;
        tweener.ResetToBeginning();
        tweener.PlayForward();
    }
}
