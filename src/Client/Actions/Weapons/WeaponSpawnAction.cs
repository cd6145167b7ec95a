using Base;

namespace Client;

/// <summary>The weapon is at a spawn point, visible to everyone, until somebody picks it up.</summary>
public class WeaponSpawnAction : WeaponAction
{
    protected override void StartImpl()
    {
        var entity = myWeapon.myWeaponEntity!;
        var weapon = myWeapon.Obj;
        weapon.Position = Utils.ToGround(entity.Pos) + Space.Rotate(entity.Rot, entity.WeaponInfo.SpawnOffset);
        weapon.Rotation = Space.NormalizeOrIdentity(entity.Rot) * Space.Rotation(entity.WeaponInfo.SpawnRotation);
        AddEffects(TriggerManager.Play(myWeapon.mySpawnTrigger ?? TriggerManager.Instance?.myWeaponSpawnTrigger, weapon));
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myWeapon.myOwner == null) myWeapon.Drop(myWeapon.Obj.Position, myWeapon.myEntity!.Rot);
    }
}
