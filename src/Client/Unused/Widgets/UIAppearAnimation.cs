using Engine;

namespace Client;

/// <summary>Plays animator states whenever the element is shown: the first one on the first layer, the second on the second ...</summary>
public sealed class UIAppearAnimation : Component
{
    public Animator myAnimator;

    /// <summary>An empty name leaves its layer unchanged.</summary>
    public List<string> myAppearAnims = [];

    protected override void WhenEnabled()
    {
        for (var i = 0; i < myAppearAnims.Count; i++)
            if (!string.IsNullOrEmpty(myAppearAnims[i])) myAnimator.Play(myAppearAnims[i], i);
        myAnimator.Evaluate(0);
    }
}
