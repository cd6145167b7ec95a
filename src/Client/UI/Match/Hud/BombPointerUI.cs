using Common;
using Engine;

namespace Client;

/// <summary>
/// Points everybody to a ticking bomb. Before that, it points bandits to their bomb, and the bomb carrier and the guards to the nearest
/// bath.
/// </summary>
public sealed class BombPointerUI : ObjectivePointerUI
{
    protected override SceneObject? FindTarget(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamC4 game || me.myCharacterEntity is not { } entity) return null;
        SceneObject? bomb = null, bath = null;
        var wantsBath = game.GetRoleType(entity.Faction) == RoleType.CT;
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
        {
            if (obj is C4RegionObject) bath = GetNearer(me, bath, obj.Obj);
            if (obj is not AccessoryC4 accessory) continue;
            if (accessory.Entity.State == C4State.Start) return accessory.Obj;
            if (accessory.Entity.State == C4State.Idle) bomb = accessory.myOwner?.Obj ?? accessory.Obj;
            if (accessory.Entity.OwnerId == entity.Id) wantsBath = true;
        }
        if (game.ShopSecondsLeft > 0) return null;
        return wantsBath ? bath : bomb;
    }
}
