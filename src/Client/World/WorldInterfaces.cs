using Engine;

namespace Client;

/// <summary>An object that performs actions.</summary>
public interface IActionAgentObject
{
    ActionAgent GetActionAgent();
}

public interface IAnimatorObject
{
    Animator? GetAnimator();
}

/// <summary>A stackable object in a bag.</summary>
public interface IBagAmountObject
{
    event Action<IBagAmountObject>? OnAmountUpdated;
    int GetAmount();
}

/// <summary>An object that has an effect while it is in a bag.</summary>
public interface IBagBehaviourObject
{
    void DoInBag(MyCharacter character);
    void DoOutBag(MyCharacter character);
    bool IsPasssive();
}
