using Common;
using Engine;

namespace Client;

/// <summary>
/// The character is hidden, with what he holds. An effect on each of them says who sees what of them: friends a shimmer, others nothing.
/// A weapon that strikes is seen.
/// </summary>
public sealed class HideAction : StatusAction
{
    readonly Dictionary<MyGameObject, SceneObject?> myTriggerDict = [];

    protected override void StartImpl()
    {
        base.StartImpl();
        if (myCharacter is not { } character) return;
        Hide(character);
        if (character.myEquipAgent.myWeapon is { IsInSkill: false } weapon) Hide(weapon);
        character.SetCircleNodeVisible(false, CircleNodeVisibleFlag.FADE);
        character.myEquipAgent.OnWeaponUpdated += WeaponUpdated;
        myActionAgent.OnActionStart += ActionStarted;
        myActionAgent.OnActionEnd += ActionEnded;
    }

    /// <summary>At its end, too.</summary>
    public override void ClearOnDestroy()
    {
        base.ClearOnDestroy();
        if (myCharacter is not { } character) return;
        character.myEquipAgent.OnWeaponUpdated -= WeaponUpdated;
        myActionAgent.OnActionStart -= ActionStarted;
        myActionAgent.OnActionEnd -= ActionEnded;
        foreach (var hidden in myTriggerDict.Keys.ToArray()) Show(hidden);
        character.SetCircleNodeVisible(true, CircleNodeVisibleFlag.FADE);
    }

    void Hide(MyGameObject? what)
    {
        if (what != null && !myTriggerDict.ContainsKey(what))
            myTriggerDict[what] = TriggerManager.Play(TriggerManager.Instance?.myHideEffectTrigger, what.Obj);
    }

    void Show(MyGameObject? what)
    {
        if (what != null && myTriggerDict.Remove(what, out var effect)) TriggerManager.EndTrigger(effect);
    }

    void WeaponUpdated(MyCharacter character, Weapon? before, Weapon? now)
    {
        Show(before);
        Hide(now);
    }

    void ActionStarted(SceneObject obj, BaseAction action)
    {
        if (IsByWeapon(action)) Show(myCharacter!.myEquipAgent.myWeapon);
    }

    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (IsByWeapon(action)) Hide(myCharacter!.myEquipAgent.myWeapon);
    }

    static bool IsByWeapon(BaseAction? action) => action?.myEntity is SkillActionEntity { IsByWeapon: true };
}
