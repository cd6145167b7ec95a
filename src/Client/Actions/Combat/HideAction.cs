/*
 * Gives the character and the weapon in its hand a hide effect each, recorded in myTriggerDict.
 * Events then keep the weapon's state current: a weapon change shows the old weapon and hides the
 * new one, and an action by weapon removes the effect until that action ends. StatusAction.EndImpl
 * calls ClearOnDestroy, so both ways of ending unsubscribe and show everything again.
 */
using Common;
using Engine;

namespace Client;

/// <summary>
/// Hides a character and the weapon in its hand. An effect on each of them decides who sees them: friends see a shimmer, others nothing.
/// The weapon is visible while it attacks.
/// </summary>
public sealed class HideAction : StatusAction
{
    /// <summary>
    /// A key marks an object as hidden, even if its effect is null, so Hide never plays a second
    /// effect on it.
    /// </summary>
    readonly Dictionary<MyGameObject, SceneObject?> myTriggerDict = [];

    protected override void StartImpl()
    {
        base.StartImpl();
        if (myCharacter is not { } character) return;
        Hide(character);
        // A weapon in mid-skill stays visible for now; ActionEnded hides it afterwards.
        if (character.myEquipAgent.myWeapon is { IsInSkill: false } weapon) Hide(weapon);
        character.SetCircleNodeVisible(false, CircleNodeVisibleFlag.FADE);
        character.myEquipAgent.OnWeaponUpdated += WeaponUpdated;
        myActionAgent.OnActionStart += ActionStarted;
        myActionAgent.OnActionEnd += ActionEnded;
    }

    /// <summary>Also called when the action ends.</summary>
    public override void ClearOnDestroy()
    {
        base.ClearOnDestroy();
        if (myCharacter is not { } character) return;
        character.myEquipAgent.OnWeaponUpdated -= WeaponUpdated;
        myActionAgent.OnActionStart -= ActionStarted;
        myActionAgent.OnActionEnd -= ActionEnded;
        // Show removes entries from the dictionary, so the loop runs over a copy of the keys.
        foreach (var hidden in myTriggerDict.Keys.ToArray()) Show(hidden);
        character.SetCircleNodeVisible(true, CircleNodeVisibleFlag.FADE);
    }

    void Hide(MyGameObject? obj)
    {
        if (obj != null && !myTriggerDict.ContainsKey(obj))
            myTriggerDict[obj] = TriggerManager.Play(TriggerManager.Instance?.myHideEffectTrigger, obj.Obj);
    }

    void Show(MyGameObject? obj)
    {
        if (obj != null && myTriggerDict.Remove(obj, out var effect)) TriggerManager.EndTrigger(effect);
    }

    void WeaponUpdated(MyCharacter character, Weapon? previous, Weapon? current)
    {
        Show(previous);
        Hide(current);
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
