/*
 * Keeps a carried object at the carrier's slot on each update, while HeldAction blocks its
 * movement and puts it down at the end.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The object is carried by a character.</summary>
public class CatchedAction : HeldAction
{
    MyCharacter? myCatchCharacter;

    protected override SceneObject? Slot => myCatchCharacter.IsAlive() ? myCatchCharacter.myCatchCharacterSlot : null;

    protected override void StartImpl()
    {
        base.StartImpl();
        // An object that is itself carrying another one skips the caught animation.
        if (!myActionAgent.IsCurrentActionType(MyActionType.CatchCharacter)) myCharacter?.myAnimationController.OnCatched();
        myCatchCharacter = Find<MyCharacter>(((CatchedActionEntity)myEntity).CatchCharacterId);
        if (!myActionAgent.IsRebuilding) myObject.Obj.FindInChildren<BodyMotion>()?.Lift(myObject.Obj.Position);
    }

    protected override void UpdateImpl() => FollowSlot();
}
