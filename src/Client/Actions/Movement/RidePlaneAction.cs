using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Sits in the plane until he jumps.</summary>
public class RidePlaneAction : BaseAction
{
    PlaneObject? myPlane;
    int seat;
    SceneObject? myShade;

    int RiderId => myObject.myEntity!.Id;

    protected override void StartImpl()
    {
        var ride = (RidePlaneActionEntity)myEntity!;
        myPlane = Find<PlaneObject>(ride.PlaneId);
        if (myPlane == null)
        {
            LogUtils.Error($"There is no plane {ride.PlaneId} to ride in.");
            myShouldEnd = true;
            return;
        }
        var aboard = myPlane.myPlaneEntity.CharacterList;
        if (!aboard.Contains(RiderId)) aboard.Add(RiderId);
        seat = aboard.IndexOf(RiderId);
        AddEffects(TriggerManager.Play(ride.EffectId, myObject.Obj));
        myShade = myPlane.mySeatShade?.Copy(myObject.Obj);
        (myObject as MyCharacter)?.myMoveAgent.SetMoveEnable(false);
        myPlane.OnPosUpdated += MyPlane_OnPosUpdated;
        MyPlane_OnPosUpdated(myPlane);
    }

    void MyPlane_OnPosUpdated(PlaneObject plane)
    {
        if (!myObject.IsAlive()) LogUtils.Error("MyPlane_OnPosUpdated, myObject is null");
        else if (!plane.IsAlive()) LogUtils.Error("MyPlane_OnPosUpdated, myPlane is null");
        else
        {
            // He belongs to where the plane is; that he sits on it, beside the others and with his face to the player, is for the eye.
            (myObject.Obj.Position, myObject.Obj.Rotation) = (plane.SeatOf(seat), Space.Rotation(0, 180, 0));
            if (myObject == MeManager.MainCharacter) Watch(plane.myDeck);
        }
    }

    static void Watch(SceneObject deck)
    {
        if (FollowCameraController.Instance is { } camera && camera.myObserve != deck) camera.Observe(deck, null);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myPlane.IsAlive())
        {
            // He leaves where the plane is now, and falls there from his seat.
            myPlane.UpdatePos();
            var below = myPlane.Obj.Position;
            // There may be a wall; the server says soon where he comes down.
            if (myObject is MyCharacter rider) below = rider.myMoveAgent.myNavAgent.Nearest(below);
            (myObject.Obj.Position, myObject.Obj.Rotation) = (below, myPlane.Obj.Rotation);
            if (!myActionAgent.IsRebuilding) myObject.Obj.FindInChildren<BodyMotion>()?.Drop(myPlane.SeatOf(seat));
        }
        if (myObject == MeManager.MainCharacter) FollowCameraController.Instance?.StopObserve();
        ClearOnDestroy();
        (myObject as MyCharacter)?.myMoveAgent.SetMoveEnable(true);
    }

    public override void ClearOnDestroy()
    {
        myShade?.Destroy();
        if (myPlane == null) return;
        myPlane.OnPosUpdated -= MyPlane_OnPosUpdated;
        myPlane.myPlaneEntity.CharacterList.Remove(RiderId);
        myPlane = null;
    }
}
