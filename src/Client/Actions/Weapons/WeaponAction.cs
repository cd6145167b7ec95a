using Common;
using Engine;

namespace Client;

/// <summary>
/// Base class for actions of a weapon. The action entities link the weapon to its holder; these classes only show the result.
/// </summary>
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
        if (myEndInfo is PosActionEndInfo end) (obj.Position, obj.Rotation) = (end.Pos, end.Rot);
        else myWeapon.Drop(obj.Position, (holder.OrNull()?.Obj ?? obj).Rotation);
    }
}
