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

    /// <summary>Whether the pointer may lead to a character: an enemy who is neither hidden nor knocked out.</summary>
    protected static bool IsReachableEnemy(MyCharacter me, MyCharacter character) =>
        !character.IsFriendOf(me) && character is { Visible: true, myActionAgent.IsCurrentDie: false };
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

/// <summary>Points unarmed players to the nearest free weapon, but not into the fog, and not while they ride in the plane.</summary>
public sealed class WeaponPointerUI : ObjectivePointerUI
{
    protected override SceneObject? FindTarget(MyCharacter me)
    {
        if (me.myEquipAgent.myWeapon != null || me.IsInPlane) return null;
        var island = MeManager.MainGame as GameVudur;
        SceneObject? nearest = null;
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
            if (obj is Weapon { myOwner: null } && island?.IsThreatenedByFog(obj.Obj.Position) != true)
                nearest = GetNearer(me, nearest, obj.Obj);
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
