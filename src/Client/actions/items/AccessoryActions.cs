/*
 * Covers both ends of wearing. The item's own action hides it and runs an effect on its wearer,
 * then shows it again and puts it down when it ends. The character's action enters the item in his
 * equipment and takes it out again. Neither calls the other: each looks up its counterpart once,
 * at the start, by the id in its own record, and keeps it for the end.
 */
using Common;
using Engine;

namespace Client;

/// <summary>An action of something to wear.</summary>
public class AccessoryAction : BaseAction
{
    protected Accessory? myAccessory => myObject as Accessory;
}

/// <summary>It is worn: only its effect on the wearer is seen. Afterwards it lies where the server says.</summary>
public sealed class AccessoryWearedAction : AccessoryAction
{
    /// <summary>Seconds for which the place where it lands is marked.</summary>
    const float MarkTime = 1;

    MyCharacter? myCharacter;
    SceneObject? myWearEffect;

    protected override void StartImpl()
    {
        // Null if the id leads to no character. The item is hidden all the same, but no effect
        // runs.
        myCharacter = GameObjectManager.Instance?.GetObject(((AccessoryWearedActionEntity)myEntity).CharacterId) as MyCharacter;
        myAccessory!.myOwner = myCharacter;
        Attach();
        if (myCharacter != null) myWearEffect = TriggerManager.ExecuteTrigger(myAccessory.myWearEffect, myCharacter.Obj, myCharacter.Obj);
    }

    public void Attach()
    {
        myAccessory!.SetVisible(false);
        myAccessory.DoWear(myCharacter);
    }

    public void Detach()
    {
        myAccessory!.SetVisible(true);
        myAccessory.DoTakeOff();
        TriggerManager.EndTrigger(myWearEffect);
        // The wearer may be gone by now, so he is asked for again and each use below copes with
        // null.
        var (thing, wearer) = (myAccessory.Obj, myCharacter.IsAlive() ? myCharacter.Obj : null);
        // Without a place from the server it lands where the wearer stands.
        if (myEndInfo is not PosActionEndInfo place)
        {
            if (wearer != null) (thing.Position, thing.Rotation) = (wearer.Position, wearer.Rotation);
            return;
        }
        // With a drop effect the item starts at the wearer and the effect gets the landing place
        // as its target. Without one it is put there directly.
        var drop = TriggerManager.Instance?.myAccessoryDropTrigger;
        (thing.Position, thing.Rotation) = (drop != null && wearer != null ? wearer.Position : place.Pos, place.Rot);
        if (drop == null) return;
        var target = new SceneObject("tmpDropTarget") { Position = place.Pos, Rotation = place.Rot };
        TriggerManager.ExecuteTrigger(drop, thing, target);
        target.Destroy(MarkTime);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myAccessory!.myOwner = null;
        Detach();
    }

    public override void ClearOnDestroy() => Detach();
}

/// <summary>A character wears something. What that does to him stands in the record.</summary>
public sealed class WearAccessoryAction : CharacterAction
{
    Accessory? myAccessory;

    protected override void StartImpl()
    {
        myAccessory = GameObjectManager.Instance?.GetObject(((WearAccessoryActionEntity)myEntity).AccessoryId) as Accessory;
        if (myAccessory != null) myCharacter!.myEquipAgent.AddAccessory(myAccessory);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // Takes out the very object that was added, so nothing happens if none was found at the
        // start.
        if (myAccessory != null) myCharacter!.myEquipAgent.RemoveAccessory(myAccessory);
    }
}
