/*
 * Carries a character along a straight line while its height follows an arc and its body spins.
 * StartImpl snaps it to the entity's start pose and calls Fly for the time already elapsed; each
 * update then calls Fly for one frame. Fly adds up the distance in myDist, which decides both the
 * height and the end of the flight.
 */
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A straight flight in a low arc, during which the character kicks and spins.</summary>
public class LinearFlyAction : CharacterAction, IPositionAction
{
    /// <summary>Height of the arc as a fraction of its length.</summary>
    const float ArcHeightFraction = 0.18f;

    Vector3 myDir;
    float myDist, startHeight;

    LinearFlyActionEntity myLinearFlyEntity => (LinearFlyActionEntity)myEntity;
    MoveAgent Agent => myCharacter!.myMoveAgent;

    protected override void StartImpl()
    {
        var fly = myLinearFlyEntity;
        Agent.Halt();
        myDir = Space.ToDirection(fly.Rot);
        // Height the character has above the flight's start before it is moved there. Fly lets it
        // fade out along the way, so the character doesn't drop at once.
        startHeight = MathF.Max(0, myCharacter!.Obj.Position.Y - fly.Pos.Y);
        (myCharacter.Obj.Position, myCharacter.Obj.Rotation) = (fly.Pos, fly.Rot);
        myCharacter.myAnimationController.OnCatched();
        Fly(fly.Speed * TimeManager.Instance.CalcTimeElapsed(fly.StartTime));
    }

    protected override void UpdateImpl()
    {
        Agent.SetRotation(myCharacter!.Obj.Rotation * Space.Rotation(0, Time.Delta * myLinearFlyEntity.RotSpeed, 0));
        Fly(myLinearFlyEntity.Speed * Time.Delta);
    }

    void Fly(float distance)
    {
        distance = MathF.Min(distance, myLinearFlyEntity.Length - myDist);
        Agent.DoMove(myDir * distance, onGround: false, allowSplit: true);
        myDist += distance;
        myShouldEnd |= myDist >= myLinearFlyEntity.Length;
        var remaining = myLinearFlyEntity.Length <= 0 ? 0 : 1 - myDist / myLinearFlyEntity.Length;
        // Without a start height the arc is a parabola, highest halfway: for length 10 it is (4 *
        // 0.18 * 10 * 0.5) * 0.5 = 1.8. At the end the remaining share is 0, and so is the height.
        var height = (startHeight + 4 * ArcHeightFraction * myLinearFlyEntity.Length * (1 - remaining)) * remaining;
        myCharacter!.Obj.Position = myCharacter.Obj.Position with { Y = myLinearFlyEntity.Pos.Y + height };
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myCharacter!.myAnimationController.OnCatchedEnd();
        myCharacter.Obj.Rotation = myLinearFlyEntity.Rot;
        if (HasExpired) myCharacter.SetPosition(myLinearFlyEntity.Pos + myDir * myLinearFlyEntity.Length);
        // If the flight was interrupted, put the character on free ground, not on top of another character.
        else myCharacter.SetPosition(Agent.myNavAgent.FindNearestWalkable(Utils.ToGround(myCharacter.Obj.Position)));
    }

    /// <summary>
    /// Continues the flight from a new start after a teleport; TransferAction calls it. Direction
    /// and speed stay as they were. The new values are written to this action's own entity, so Fly
    /// and EndImpl use them too.
    /// </summary>
    public void UpdatePos(Vector3 pos, ActionEntity entity)
    {
        if (entity is not LinearFlyActionEntity other) return;
        var fly = myLinearFlyEntity;
        fly.Length = other.Length;
        fly.StartTime = other.StartTime;
        fly.Pos = other.Pos;
        myDist = 0;
        myCharacter!.SetPosition(other.Pos + myDir * TimeManager.Instance.CalcTimeElapsed(other.StartTime) * fly.Speed);
    }
}
