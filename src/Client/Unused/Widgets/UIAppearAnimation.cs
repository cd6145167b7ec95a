using Engine;

namespace Client;

/// <summary>Plays animator states whenever the element is shown, one on each layer.</summary>
public sealed class UIAppearAnimation : Component
{
    public Animator myAnimator;

    /// <summary>The state for each layer. An empty name leaves its layer unchanged.</summary>
    public List<string> myAppearAnims = [];

    protected override void WhenEnabled()
    {
        for (var i = 0; i < myAppearAnims.Count; i++)
            if (!string.IsNullOrEmpty(myAppearAnims[i])) myAnimator.Play(myAppearAnims[i], i);
        myAnimator.Evaluate(0);
    }
}
