using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Leads the player to what matters to him now, as long as that is out of view and he is on his feet.</summary>
public abstract class ObjectivePointerUI : GameUIBase
{
    public ScreenSideUI mySideUI;

    protected override void EachFrame() =>
        mySideUI.myFollow = MeManager.MainCharacter is { myActionAgent.IsCurrentDie: false } me ? Goal(me) : null;

    protected abstract SceneObject? Goal(MyCharacter me);

    /// <summary>What lies nearer to the own toy: what was found so far, if anything, or something else.</summary>
    protected static SceneObject Nearer(MyCharacter me, SceneObject? found, SceneObject other)
    {
        if (found == null) return other;
        var place = me.Obj.Position;
        return Vector3.DistanceSquared(place, found.Position) <= Vector3.DistanceSquared(place, other.Position) ? found : other;
    }
}

/// <summary>Points to the nearest enemy who is on the mini map, so that nobody has to look for the fight.</summary>
public sealed class EnemyPointerUI : ObjectivePointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        // Nobody fights while he can shop.
        if (MyGame.Instance is not { } game || MeManager.MainGame is GameTeamMatch { ShopSecondsLeft: > 0 }) return null;
        SceneObject? nearest = null;
        foreach (var foe in game.myEnemyCharacters)
            if (foe.MyCharacter is { myActionAgent.IsCurrentDie: false } toy && game.MiniMapCanShow(foe))
                nearest = Nearer(me, nearest, toy.Obj);
        return nearest;
    }
}

/// <summary>Points to the nearest thing of a class.</summary>
public sealed class ThingPointerUI : ObjectivePointerUI
{
    [EntityClass] public int myClassId;

    protected override SceneObject? Goal(MyCharacter me)
    {
        SceneObject? nearest = null;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (thing.myClassId == myClassId) nearest = Nearer(me, nearest, thing.Obj);
        return nearest;
    }
}

/// <summary>
/// Leads everybody to the bomb that ticks. Before, bandits find their bomb, and who carries it and the guards find the nearest bath.
/// </summary>
public sealed class BombPointerUI : ObjectivePointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamC4 game || me.myCharacterEntity is not { } own) return null;
        SceneObject? bomb = null, bath = null;
        var wantsBath = game.GetRoleType(own.Faction) == RoleType.CT;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
        {
            if (thing is C4RegionObject) bath = Nearer(me, bath, thing.Obj);
            if (thing is not AccessoryC4 it) continue;
            if (it.Entity.State == C4State.Start) return it.Obj;
            if (it.Entity.State == C4State.Idle) bomb = it.myOwner?.Obj ?? it.Obj;
            if (it.Entity.OwnerId == own.Id) wantsBath = true;
        }
        if (game.ShopSecondsLeft > 0) return null;
        return wantsBath ? bath : bomb;
    }
}

/// <summary>Leads to the nearest star that nobody has, or else to an enemy who has some.</summary>
public sealed class StarPointerUI : ObjectivePointerUI
{
    /// <summary>Of stars that lie there.</summary>
    [EntityClass] public List<int> myClassIds = [];

    protected override SceneObject? Goal(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamStar game) return null;
        SceneObject? free = null, taken = null;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
        {
            if (myClassIds.Contains(thing.myClassId)) free = Nearer(me, free, thing.Obj);
            if (thing is not MyCharacter toy || toy.IsFriendOf(me)) continue;
            if (game.StarRecorder.GetGameData(toy.myEntity!.Id)?.StarCount > 0) taken = Nearer(me, taken, toy.Obj);
        }
        return free ?? taken;
    }
}

/// <summary>Leads whoever carries no cookie to the nearest that nobody has, or else to an enemy who has some.</summary>
public sealed class CookiePointerUI : ObjectivePointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        SceneObject? free = null, taken = null;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
        {
            if (thing is not AccessoryMine { myAccessoryEntity: { } cookie } it) continue;
            if (cookie.OwnerId == me.myEntity!.Id) return null;
            if (cookie.OwnerId <= 0) free = Nearer(me, free, it.Obj);
            else if (it.myOwner is { } owner && !owner.IsFriendOf(me)) taken = Nearer(me, taken, owner.Obj);
        }
        return free ?? taken;
    }
}

/// <summary>Points to a partner who still stands.</summary>
public sealed class PartnerPointerUI : ObjectivePointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        SceneObject? nearest = null;
        foreach (var somebody in MyGame.Instance!.myCharacters)
            if (somebody.MyCharacter is { myActionAgent.IsCurrentDie: false } toy && toy != me && toy.IsFriendOf(me))
                nearest = Nearer(me, nearest, toy.Obj);
        return nearest;
    }
}

/// <summary>Leads empty hands to the nearest weapon that nobody has, but not those who still ride in the plane.</summary>
public sealed class WeaponPointerUI : ObjectivePointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        if (me.myEquipAgent.myWeapon != null || me.IsRiding) return null;
        SceneObject? nearest = null;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (thing is Weapon { myOwner: null }) nearest = Nearer(me, nearest, thing.Obj);
        return nearest;
    }
}

/// <summary>Leads out of the fog.</summary>
public sealed class FogPointerUI : ObjectivePointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        if (MyGame.Instance is not MyGameVudur { myPosionObj: { Active: true } circle } island) return null;
        return Vector3.Distance(me.Obj.Position, island.Center) > island.Radius ? circle : null;
    }
}

/// <summary>Points to what a beginner is meant to look at.</summary>
public sealed class LessonPointerUI : ObjectivePointerUI
{
    protected override SceneObject? Goal(MyCharacter me) => LessonArrow.Latest;
}
