using Common;
using Engine;

namespace Client;

/// <summary>The object is held: something else controls its position until it is put down.</summary>
public abstract class HeldAction : BaseAction
{
    /// <summary>Null if the held object isn't a character.</summary>
    protected MyCharacter? myCharacter => myObject as MyCharacter;

    /// <summary>The slot that the object follows; null if the holder is gone.</summary>
    protected abstract SceneObject? Slot { get; }

    /// <summary>Stops the character and keeps it from moving until the action ends.</summary>
    protected override void StartImpl()
    {
        myCharacter?.myMoveAgent.Halt();
        myCharacter?.myMoveAgent.SetMoveEnable(false);
    }

    protected void FollowSlot()
    {
        if (Slot is { } slot) (myObject.Obj.Position, myObject.Obj.Rotation) = (slot.Position, slot.Rotation);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // Don't put down a thrown character, because its flight starts from where it is.
        if (nextAction is not LinearFlyAction) PutDown();
        myCharacter?.myAnimationController.OnCatchedEnd();
    }

    public override void ClearOnDestroy() => PutDown();

    /// <summary>Puts the object down where the server says, or otherwise on the ground directly below.</summary>
    void PutDown()
    {
        if (myEndInfo is PosActionEndInfo) base.EndImpl(isBreak: true, null);
        else myObject.SetPosition(Utils.ToGround(myObject.Obj.Position));
    }
}
