using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The character sits in the plane until it jumps.</summary>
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
        var passengers = myPlane.myPlaneEntity.CharacterList;
        if (!passengers.Contains(RiderId)) passengers.Add(RiderId);
        seat = passengers.IndexOf(RiderId);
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
            // In the match, the rider is at the plane's position. The seat and the rotation towards the camera are only visual.
            (myObject.Obj.Position, myObject.Obj.Rotation) = (plane.GetSeatPosition(seat), Space.Rotation(0, 180, 0));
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
            // The rider leaves at the plane's current position, and its body falls there from the seat.
            myPlane.UpdatePos();
            var landingPos = myPlane.Obj.Position;
            // There may be a wall, so use the nearest walkable position until the server sends where the rider lands.
            if (myObject is MyCharacter rider) landingPos = rider.myMoveAgent.myNavAgent.FindNearestWalkable(landingPos);
            (myObject.Obj.Position, myObject.Obj.Rotation) = (landingPos, myPlane.Obj.Rotation);
            if (!myActionAgent.IsRebuilding) myObject.Obj.FindInChildren<BodyMotion>()?.Drop(myPlane.GetSeatPosition(seat));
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
