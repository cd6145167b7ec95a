using Common;
using Engine;

namespace Client;

/// <summary>An object that can be hit. The default implementations are for objects without variable health or their own effects.</summary>
public interface IBattleObject
{
    event Action<IBattleObject>? OnHpUpdated;

    MyGameObject GetObject();
    int GetFaction();
    int GetHp();
    void SetHp(int hp) { }
    int GetBattleProp(PropType propType) => Formula.GetProp(GetBattlePropDict(), propType);
    Dictionary<PropType, int>? GetBattlePropDict() => null;

    /// <summary>Returns the template of the object's health bar, or null for the default one.</summary>
    SceneObject? HpSliderPrefab() => null;

    /// <summary>Returns the template of the effect that shows damage, or null for the default one.</summary>
    SceneObject? GetDamageTrigger() => null;

    void HandleOnDamage(IBattleObject? source, int damageValue, bool playDamageAnimation) { }
    void HandleOnCure(IBattleObject? source, int damageValue) { }

    /// <summary>Starts the actions that a hit causes on the object.</summary>
    void HandleActionList(List<ActionEntity?> actionList);
}
