using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Points to the player's current objective while it is out of view, unless the player's character is knocked out.</summary>
public abstract class ObjectivePointerUI : GameUIBase
{
    public ScreenSideUI mySideUI;

    protected override void EachFrame() =>
        mySideUI.myFollow = MeManager.MainCharacter is { myActionAgent.IsCurrentDie: false } me ? FindTarget(me) : null;

    protected abstract SceneObject? FindTarget(MyCharacter me);

    /// <summary>
    /// Returns the object that is nearer to the player's character. <paramref name="found"/> is the nearest one so far, if any.
    /// </summary>
    protected static SceneObject GetNearer(MyCharacter me, SceneObject? found, SceneObject other)
    {
        if (found == null) return other;
        var position = me.Obj.Position;
        return Vector3.DistanceSquared(position, found.Position) <= Vector3.DistanceSquared(position, other.Position) ? found : other;
    }
}

/// <summary>Points to the nearest enemy on the mini map, so that players don't have to search for a fight.</summary>
public sealed class EnemyPointerUI : ObjectivePointerUI
{
    protected override SceneObject? FindTarget(MyCharacter me)
    {
        // There is no fighting while the shops are open.
        if (MyGame.Instance is not { } game || MeManager.MainGame is GameTeamMatch { ShopSecondsLeft: > 0 }) return null;
        SceneObject? nearest = null;
        foreach (var enemy in game.myEnemyCharacters)
            if (enemy.MyCharacter is { myActionAgent.IsCurrentDie: false } toy && game.MiniMapCanShow(enemy))
                nearest = GetNearer(me, nearest, toy.Obj);
        return nearest;
    }
}

/// <summary>Points to the nearest object of an entity class.</summary>
public sealed class ThingPointerUI : ObjectivePointerUI
{
    [EntityClass] public int myClassId;

    protected override SceneObject? FindTarget(MyCharacter me)
    {
        SceneObject? nearest = null;
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
            if (obj.myClassId == myClassId) nearest = GetNearer(me, nearest, obj.Obj);
        return nearest;
    }
}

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

/// <summary>Points to the nearest free star, or else to the nearest enemy who carries stars.</summary>
public sealed class StarPointerUI : ObjectivePointerUI
{
    /// <summary>Entity classes of stars that lie on the ground.</summary>
    [EntityClass] public List<int> myClassIds = [];

    protected override SceneObject? FindTarget(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamStar game) return null;
        SceneObject? freeStar = null, carrier = null;
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
        {
            if (myClassIds.Contains(obj.myClassId)) freeStar = GetNearer(me, freeStar, obj.Obj);
            if (obj is not MyCharacter toy || toy.IsFriendOf(me)) continue;
            if (game.StarRecorder.GetGameData(toy.myEntity!.Id)?.StarCount > 0) carrier = GetNearer(me, carrier, toy.Obj);
        }
        return freeStar ?? carrier;
    }
}

/// <summary>
/// Points to the nearest free cookie, or else to the nearest enemy who carries one, unless the player already carries a cookie.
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
            else if (accessory.myOwner is { } owner && !owner.IsFriendOf(me)) carrier = GetNearer(me, carrier, owner.Obj);
        }
        return freeCookie ?? carrier;
    }
}

/// <summary>Points to the nearest partner who isn't knocked out.</summary>
public sealed class PartnerPointerUI : ObjectivePointerUI
{
    protected override SceneObject? FindTarget(MyCharacter me)
    {
        SceneObject? nearest = null;
        foreach (var character in MyGame.Instance!.myCharacters)
            if (character.MyCharacter is { myActionAgent.IsCurrentDie: false } toy && toy != me && toy.IsFriendOf(me))
                nearest = GetNearer(me, nearest, toy.Obj);
        return nearest;
    }
}

/// <summary>Points unarmed players to the nearest free weapon, but not while they ride in the plane.</summary>
public sealed class WeaponPointerUI : ObjectivePointerUI
{
    protected override SceneObject? FindTarget(MyCharacter me)
    {
        if (me.myEquipAgent.myWeapon != null || me.IsInPlane) return null;
        SceneObject? nearest = null;
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
            if (obj is Weapon { myOwner: null }) nearest = GetNearer(me, nearest, obj.Obj);
        return nearest;
    }
}

/// <summary>Points to the centre of the safe zone while the player is in the fog.</summary>
public sealed class FogPointerUI : ObjectivePointerUI
{
    protected override SceneObject? FindTarget(MyCharacter me)
    {
        if (MyGame.Instance is not MyGameVudur { myPosionObj: { Active: true } circle } game) return null;
        return Vector3.Distance(me.Obj.Position, game.Center) > game.Radius ? circle : null;
    }
}

/// <summary>Points to the latest arrow of the tutorial.</summary>
public sealed class TutorialPointerUI : ObjectivePointerUI
{
    protected override SceneObject? FindTarget(MyCharacter me) => TutorialArrow.Latest;
}
