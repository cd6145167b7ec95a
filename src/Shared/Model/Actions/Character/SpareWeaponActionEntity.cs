/*
 * Keeps the character's SpareWeapon set to WeaponId from Hold to Release, and names the weapon's
 * matching WeaponSpared action through Held.
 */
namespace Common;

public class SpareWeaponActionEntity() : CharacterActionEntity(MyActionType.SpareWeapon)
{
    public int WeaponId;

    public override LinkedAction? Held => new(WeaponId, MyActionType.WeaponSpared);
    public override bool ReleasesHeld => true;

    public override void Hold(ActingEntity entity) => ((CharacterEntity)entity).SpareWeapon = WeaponId;
    /// <summary>
    /// Resets the field without comparing it with WeaponId, so releasing an old action after a new
    /// Hold would clear the new weapon.
    /// </summary>
    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).SpareWeapon = -1;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}
