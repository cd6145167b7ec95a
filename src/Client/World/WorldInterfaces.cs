using Common;
using Engine;

namespace Client;

/// <summary>Something that acts.</summary>
public interface IActionAgentObject
{
    ActionAgent GetActionAgent();
}

/// <summary>Something that can be hit. Most things have neither health to set nor looks of their own for it.</summary>
public interface IBattleObject
{
    event Action<IBattleObject>? OnHpUpdated;

    MyGameObject GetObject();
    int GetFaction();
    int GetHp();
    void SetHp(int hp) { }
    int GetBattleProp(PropType propType) => Formula.GetProp(GetBattlePropDict(), propType);
    Dictionary<PropType, int>? GetBattlePropDict() => null;

    /// <summary>The template of its health bar; none for the usual one.</summary>
    SceneObject? HpSliderPrefab() => null;

    /// <summary>The template of the effect that shows damage; none for the usual one.</summary>
    SceneObject? GetDamageTrigger() => null;

    void HandleOnDamage(IBattleObject? source, int damageValue, bool playDamageAnimation) { }
    void HandleOnCure(IBattleObject? source, int damageValue) { }

    /// <summary>Starts what a hit does to the object.</summary>
    void HandleActionList(List<ActionEntity?> actionList);
}

public interface IAnimatorObject
{
    Animator? GetAnimator();
}

/// <summary>Something in a bag of which there may be several.</summary>
public interface IBagAmountObject
{
    event Action? OnAmountUpdated;
    int GetAmount();
}

/// <summary>Something that does its work while it lies in a bag.</summary>
public interface IBagBehaviourObject
{
    void DoInBag(MyCharacter character);
    void DoOutBag(MyCharacter character);
    bool IsPasssive();
}
