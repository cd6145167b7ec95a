/*
 * Keeps the object on the weapon's catch slot until the weapon's WeaponPartBack action ends, then
 * eases it towards the part's position over DropDelay seconds. StartImpl subscribes to the
 * weapon's agent to notice that moment. Both EndImpl and ClearOnDestroy go through Release, which
 * unsubscribes and ends the catcher's linked action, but only EndImpl can start the weapon's
 * cooldown.
 */
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The object hangs on a launched weapon part and is pulled to the weapon once the part has returned.</summary>
public class CatchedByWeaponPartAction : HeldAction
{
    protected Weapon? myWeapon;
    (double Time, Vector3 From)? myPull;

    CatchedByWeaponPartActionEntity myCatchedEntity => (CatchedByWeaponPartActionEntity)myEntity;

    protected override SceneObject? Slot => myWeapon.IsAlive() ? myWeapon.myCatchSlot : null;

    protected override void StartImpl()
    {
        base.StartImpl();
        myCharacter?.myAnimationController.OnCatched();
        myWeapon = Find<Weapon>(myCatchedEntity.CatchWeaponId);
        myWeapon?.myActionAgent.OnActionEnd += WeaponActionEnded;
        FollowSlot();
    }

    void WeaponActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        // Without a positive DropDelay no pull starts: the object stays on the slot, and
        // UpdateImpl never divides by zero.
        if (action?.myType == MyActionType.WeaponPartBack && myCatchedEntity.DropDelay > 0) myPull = (Time.Seconds, myObject.Obj.Position);
    }

    protected override void UpdateImpl()
    {
        if (myPull is not { } pull) FollowSlot();
        else if (myWeapon.IsAlive())
        {
            // With a DropDelay of 0.5, progress is 0.4 when 0.2 seconds have passed, and stays at
            // 1 from 0.5 seconds on.
            var progress = MathF.Min(1, (float)(Time.Seconds - pull.Time) / myCatchedEntity.DropDelay);
            myObject.Obj.Position = Vector3.Lerp(pull.From, myWeapon.GetPartPos(), MathUtils.SmoothPercent(progress, 1));
        }
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        // Runs before the checks below, so that the event is unsubscribed even if no cooldown
        // follows.
        var catcher = Release();
        if (catcher == null || myCharacter == null || !myWeapon.IsAlive()) return;
        // Catching a friend causes no cooldown.
        if (!catcher.IsFriendOf(myCharacter)) myWeapon.DoCd(myCatchedEntity.Cd);
    }

    public override void ClearOnDestroy()
    {
        base.ClearOnDestroy();
        Release();
    }

    /// <returns>The character that held the object.</returns>
    MyCharacter? Release()
    {
        myWeapon?.myActionAgent.OnActionEnd -= WeaponActionEnded;
        var catcher = Find<MyCharacter>(myCatchedEntity.SourceInfo?.Id ?? 0);
        catcher?.myActionAgent.EndActionByCookie(myCatchedEntity.CatchCookie);
        return catcher;
    }
}
