using Common;
using Engine;

namespace Client;

/// <summary>Base class for actions of a weapon. The action entities link a weapon to its holder; these classes only show it.</summary>
public abstract class WeaponAction : BaseAction
{
    protected Weapon myWeapon => (Weapon)myObject;

    /// <summary>
    /// Places the weapon in the world: where the server says, or otherwise on the ground, facing the same way as its holder.
    /// </summary>
    protected void PlaceInWorld(MyCharacter? holder)
    {
        var obj = myWeapon.Obj;
        obj.SetParent(null, keepWorld: true);
        if (myEndInfo is PosActionEndInfo place) (obj.Position, obj.Rotation) = (place.Pos, place.Rot);
        else myWeapon.Drop(obj.Position, (holder.OrNull()?.Obj ?? obj).Rotation);
    }
}
