using Common;
using Engine;

namespace Client;

/// <summary>Charges a weapon. The character's properties grow with the charge.</summary>
public class WeaponChargeAction : CharacterAction
{
    double myStartTime;
    bool myUpdateEnd;

    protected override void StartImpl() => myStartTime = Time.Seconds;

    protected override void UpdateImpl()
    {
        if (myUpdateEnd) return;
        var charge = (WeaponChargeActionEntity)myEntity;
        myUpdateEnd = charge.Time <= 0;
        var progress = myUpdateEnd ? charge.Percent : (float)(Time.Seconds - myStartTime) / charge.Time;
        var percent = Math.Clamp(progress, 0, 1);
        var props = charge.Props;
        // The speed only changes if the skill says so.
        props.Remove(PropType.Speed, out var speed);
        foreach (var (type, value) in props.ToArray()) props[type] = (int)(value * percent);
        if (charge.SkillPropDict.TryGetValue(PropType.WeaponChargeAdditionSpeed, out var extraSpeed))
            props[PropType.Speed] = (int)((extraSpeed + speed) * percent);
        myCharacter!.myCharacterEntity!.SetActionProp(charge.PropCookie, props);
        myCharacter.myEquipAgent.myWeapon?.UpdateScale(force: true, immediate: true);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // Keep the properties if another charge follows, because it takes them over.
        if (nextAction?.myType == MyActionType.WeaponCharge) return;
        myCharacter!.myCharacterEntity!.RemoveActionProp(((WeaponChargeActionEntity)myEntity).PropCookie);
    }
}
