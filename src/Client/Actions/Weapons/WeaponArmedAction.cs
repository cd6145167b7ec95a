using Base;
using Common;

namespace Client;

public class WeaponArmedAction : WeaponAction
{
    MyCharacter? myCharacter;

    protected override void StartImpl()
    {
        myWeapon.myOwner = myCharacter = Find<MyCharacter>(((WeaponArmedActionEntity)myEntity).CharacterId)!;
        Attach();
        myWeapon.OnArmed();
        if (myCharacter == MeManager.MainCharacter && !myActionAgent.IsRebuilding)
            TriggerManager.ExecuteTrigger(TriggerManager.Instance?.myWeaponArmedTrigger, myWeapon.Obj, myCharacter.Obj);
    }

    /// <summary>Attaches the weapon to its holder's hand. It is visible whenever its holder is.</summary>
    public void Attach()
    {
        var weapon = myWeapon;
        var holder = myCharacter!;
        weapon.Obj.SetParent(holder.myAttachAgent.getBone(weapon.myPickBone), keepWorld: true);
        (weapon.Obj.LocalPosition, weapon.Obj.LocalRotation) = (weapon.myPickPosition, Space.Rotation(weapon.myPickRotation));
        Follow(holder);
        holder.OnVisibleUpdated += Follow;
        weapon.UpdateScale(force: true, immediate: myActionAgent.IsRebuilding);
        if (weapon.myArmAimPara != "") weapon.AnimatorSetBool(weapon.myArmAimPara, true);
    }

    /// <summary>Attaches the weapon again after it was moved without being detached.</summary>
    public void Reattach()
    {
        myCharacter?.OnVisibleUpdated -= Follow;
        Attach();
    }

    public void Detach()
    {
        var weapon = myWeapon;
        Release();
        weapon.SetVisible(true, VisibleFlag.ARM | VisibleFlag.HIDE_WEAPON);
        weapon.RefreshScale();
        if (weapon.myArmAimPara != "") weapon.AnimatorSetBool(weapon.myArmAimPara, false);
    }

    void Release()
    {
        myCharacter?.OnVisibleUpdated -= Follow;
        // The weapon may leave the hand while its part sticks to a toy. No other action brings the part back then.
        myWeapon.ResetFlyPart();
        PlaceInWorld(myCharacter);
    }

    void Follow(MyGameObject holder) => myWeapon.SetVisible(holder.Visible, VisibleFlag.ARM);

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myWeapon.myOwner = null;
        myWeapon.OnArmEnd();
        Detach();
    }

    public override void ClearOnDestroy() => Release();
}
