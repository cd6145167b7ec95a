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
        if (MyGame.Instance is not { } game) return null;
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

/// <summary>Shows who carries the bomb where it has to go, and all others where it ticks. Bandits also find one that was lost.</summary>
public sealed class BombPointerUI : PointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        if (MeManager.MainGame is not GameTeamC4 game || me.myCharacterEntity is not { } own) return null;
        SceneObject? bomb = null, place = null;
        var isMine = false;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (thing is C4RegionObject) place = Nearer(me.Obj.Position, place, thing.Obj);
            else if (thing is AccessoryC4 { Entity: var it })
            {
                isMine = it.OwnerId == own.Id;
                if (it.State == C4State.Start || it is { State: C4State.Idle, OwnerId: <= 0 } && game.GetRoleType(own.Faction) == RoleType.T) bomb = thing.Obj;
            }
        return isMine ? place : bomb;
    }
}

/// <summary>Leads whoever carries no cookie to the nearest that nobody has.</summary>
public sealed class CookiePointerUI : PointerUI
{
    protected override SceneObject? Goal(MyCharacter me)
    {
        SceneObject? nearest = null;
        foreach (var thing in GameObjectManager.Instance!.myObjectList)
            if (thing is AccessoryMine { myEntity: AccessoryEntity cookie })
            {
                if (cookie.OwnerId == me.myEntity!.Id) return null;
                if (cookie.OwnerId <= 0) nearest = Nearer(me.Obj.Position, nearest, thing.Obj);
            }
        return nearest;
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
