using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Leads the player to what matters to him now, as long as that is out of view and he is on his feet.</summary>
public abstract class PointerUI : GameUIBase
{
    public ScreenSideUI mySideUI;

    protected override void EachFrame() => mySideUI.myFollow = MeManager.MainCharacter is { myActionAgent.IsCurrentDie: false } me ? Goal(me) : null;

    protected abstract SceneObject? Goal(MyCharacter me);

    /// <summary>Which of two is nearer to a place. Either may be missing.</summary>
    protected static SceneObject? Nearer(Vector3 place, SceneObject? one, SceneObject? other) => one == null ? other
        : other == null || Vector3.DistanceSquared(place, one.Position) <= Vector3.DistanceSquared(place, other.Position) ? one : other;
}

/// <summary>Points to the nearest enemy who is on the mini map, so that nobody has to look for the fight.</summary>
public sealed class NearestFoeUI : PointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        // Nobody fights while he can shop.
        if (MyGame.Instance is not { } game || MeManager.MainGame is GameTeamMatch { ShopsLeft: > 0 }) return null;
        SceneObject? nearest = null;
        foreach (var foe in game.myEnemyCharacters)
            if (foe.MyCharacter is { myActionAgent.IsCurrentDie: false } toy && game.MiniMapCanShow(foe)) nearest = Nearer(me.Obj.Position, nearest, toy.Obj);
        return nearest;
    }
}

/// <summary>Points to the nearest thing of a class.</summary>
public sealed class ThingPointerUI : PointerUI
{
    [EntityClass] public int myClassId;

    protected override SceneObject? Goal(MyCharacter me)
    {
        SceneObject? nearest = null;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (thing.myClassId == myClassId) nearest = Nearer(me.Obj.Position, nearest, thing.Obj);
        return nearest;
    }
}

/// <summary>Leads everybody to the bomb that ticks. Before, bandits find their bomb, and who carries it and the guards find the nearest bath.</summary>
public sealed class BombPointerUI : PointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamC4 game || me.myCharacterEntity is not { } own) return null;
        SceneObject? bomb = null, place = null;
        var wantsPlace = game.GetRoleType(own.Faction) == RoleType.CT;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (thing is C4RegionObject) place = Nearer(me.Obj.Position, place, thing.Obj);
            else if (thing is AccessoryC4 { Entity: var it })
            {
                if (it.State == C4State.Start) return thing.Obj;
                wantsPlace |= it.OwnerId == own.Id;
                if (it.State == C4State.Idle) bomb = ((AccessoryC4)thing).myOwner?.Obj ?? thing.Obj;
            }
        return game.ShopsLeft > 0 ? null : wantsPlace ? place : bomb;
    }
}

/// <summary>Leads to the nearest star that nobody has, or else to an enemy who has some.</summary>
public sealed class StarPointerUI : PointerUI
{
    /// <summary>Of stars that lie there.</summary>
    [EntityClass] public List<int> myClassIds = [];

    protected override SceneObject? Goal(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamStar game) return null;
        SceneObject? free = null, taken = null;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (myClassIds.Contains(thing.myClassId)) free = Nearer(me.Obj.Position, free, thing.Obj);
            else if (thing is MyCharacter toy && toy.GetFaction() != me.GetFaction() && game.StarRecorder.CharacterStarDataDict.GetValueOrDefault(toy.myEntity!.Id)?.StarCount > 0)
                taken = Nearer(me.Obj.Position, taken, toy.Obj);
        return free ?? taken;
    }
}

/// <summary>Leads whoever carries no cookie to the nearest that nobody has, or else to an enemy who has some.</summary>
public sealed class CookiePointerUI : PointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        SceneObject? free = null, taken = null;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (thing is AccessoryMine { myEntity: AccessoryEntity cookie } it)
            {
                if (cookie.OwnerId == me.myEntity!.Id) return null;
                if (cookie.OwnerId <= 0) free = Nearer(me.Obj.Position, free, thing.Obj);
                else if (it.myOwner is MyCharacter owner && owner.GetFaction() != me.GetFaction()) taken = Nearer(me.Obj.Position, taken, owner.Obj);
            }
        return free ?? taken;
    }
}

/// <summary>Points to a partner who still stands.</summary>
public sealed class PartnerPointerUI : PointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        SceneObject? nearest = null;
        foreach (var friend in MyGame.Instance!.myCharacters)
            if (friend.MyCharacter is { myActionAgent.IsCurrentDie: false } toy && toy != me && toy.GetFaction() == me.GetFaction()) nearest = Nearer(me.Obj.Position, nearest, toy.Obj);
        return nearest;
    }
}

/// <summary>Leads empty hands to the nearest weapon that nobody has, but not those who still ride in the plane.</summary>
public sealed class WeaponPointerUI : PointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        if (me.myEquipAgent.myWeapon != null || me.myActionAgent.GetActionBySerType(SerializeType.RidePlaneActionEntity) != null) return null;
        SceneObject? nearest = null;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (thing is Weapon { myOwner: null }) nearest = Nearer(me.Obj.Position, nearest, thing.Obj);
        return nearest;
    }
}

/// <summary>Leads out of the fog.</summary>
public sealed class FogPointerUI : PointerUI
{
    protected override SceneObject? Goal(MyCharacter me) =>
        MyGame.Instance is MyGameVudur { myPosionObj: { Active: true } circle } island && Vector3.Distance(me.Obj.Position, island.Center) > island.Radius ? circle : null;
}

/// <summary>Points to what a beginner is meant to look at.</summary>
public sealed class LessonPointerUI : PointerUI
{
    protected override SceneObject? Goal(MyCharacter me) => LessonArrow.Latest;
}
