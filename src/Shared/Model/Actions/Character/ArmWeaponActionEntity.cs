namespace Common;

/// <summary>The action of a character that holds a weapon. It also loads the kits that the player has chosen for the weapon.</summary>
public class ArmWeaponActionEntity() : CharacterActionEntity(MyActionType.ArmWeapon)
{
    public int WeaponId;

    public override LinkedAction? Held => new(WeaponId, MyActionType.WeaponArmed);

    public override void Hold(ActingEntity entity)
    {
        var character = (CharacterEntity)entity;
        character.Weapon = WeaponId;
        if (character.Game?.Find<WeaponEntity>(WeaponId) is not { } weapon) return;
        weapon.UnloadKits();
        var player = character.Game.Players.GetValueOrDefault(character.PlayerID);
        if (player?.WeaponKits.GetValueOrDefault(weapon.Info.ClassId) is { } kits) weapon.LoadKits(kits);
        character.SetWeaponProp(weapon.PropDict);
    }

    public override void Release(ActingEntity entity)
    {
        var character = (CharacterEntity)entity;
        character.Weapon = -1;
        character.RemoveWeaponProp();
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}
