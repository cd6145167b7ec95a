using Common;
using Engine;

namespace Client;

/// <summary>
/// What happens to a weapon. That a weapon and its holder belong together stands in their records; here one sees it.
/// </summary>
public abstract class WeaponAction : BaseAction
{
    protected Weapon myWeapon => (Weapon)myObject;

    /// <summary>Puts the weapon into the world: where the server says, or else onto the ground, as its holder looked.</summary>
    protected void PlaceInWorld(MyCharacter? holder)
    {
        var obj = myWeapon.Obj;
        obj.SetParent(null, keepWorld: true);
        if (myEndInfo is PosActionEndInfo place) (obj.Position, obj.Rotation) = (place.Pos, place.Rot);
        else myWeapon.Drop(obj.Position, (holder.OrNull()?.Obj ?? obj).Rotation);
    }
}
