using Engine;

namespace Client;

/// <summary>
/// Points to the nearest free cookie, or else to the nearest enemy who carries one and isn't hiding, unless the player already carries a
/// cookie.
/// </summary>
public sealed class CookiePointerUI : ObjectivePointerUI
{
    protected override SceneObject? FindTarget(MyCharacter me)
    {
        SceneObject? freeCookie = null, carrier = null;
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
        {
            if (obj is not AccessoryMine { myAccessoryEntity: { } cookie } accessory) continue;
            if (cookie.OwnerId == me.myEntity!.Id) return null;
            if (cookie.OwnerId <= 0) freeCookie = GetNearer(me, freeCookie, accessory.Obj);
            else if (accessory.myOwner is { } owner && IsReachableEnemy(me, owner)) carrier = GetNearer(me, carrier, owner.Obj);
        }
        return freeCookie ?? carrier;
    }
}
