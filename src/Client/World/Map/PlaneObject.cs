using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The plane that brings the players to the island. It flies on until the server removes it.</summary>
public sealed class PlaneObject : MyGameObject
{
    static readonly int[] rows = [1, 2, 3, 4, 6];

    Vector3 myDir;
    double myStartTime;

    public MyPlaneInfo myPlaneInfo;

    /// <summary>The visible plane, high above the position of this object. Its front points in the direction of flight.</summary>
    public SceneObject myDeck;

    /// <summary>The shadow below each passenger.</summary>
    public SceneObject? mySeatShade;

    /// <summary>The effect that makes dropped objects fall.</summary>
    public SceneObject? myDropTrigger;

    /// <summary>Raised when the plane has moved, so that its passengers move along.</summary>
    public event Action<PlaneObject>? OnPosUpdated;

    public override int myClassId => myPlaneInfo.ClassId;
    public PlaneEntity myPlaneEntity => (PlaneEntity)myEntity!;

    public override void DoStart()
    {
        base.DoStart();
        myStartTime = Time.RealSeconds - TimeManager.Instance.CalcTimeElapsed(myPlaneEntity.StartTime);
        myDir = Space.NormalizeOrZero(myPlaneEntity.EndPos - myPlaneEntity.StartPos);
        UpdatePos();
    }

    protected override void EachFrame() => UpdatePos();

    /// <summary>Returns the position of a seat. The rows have one, two, three, four and six seats, counted from the nose.</summary>
    public Vector3 GetSeatPosition(int number)
    {
        var row = 0;
        while (number >= rows[row] && row < rows.Length - 1)
        {
            number -= rows[row];
            row++;
        }
        var x = 1.25f * (number - (rows[row] - 1) / 2f);
        var z = 2.9f - 1.5f * row;
        return myDeck.Position + Space.Rotate(Obj.Rotation, new(x, 0.35f - 0.07f * z, z));
    }

    /// <summary>Moves the plane to its position at the current time.</summary>
    public void UpdatePos()
    {
        if (!HasStart) return;
        Obj.Position = myPlaneEntity.StartPos + myDir * (float)(Time.RealSeconds - myStartTime) * myPlaneEntity.PlaneInfo.Speed;
        OnPosUpdated?.Invoke(this);
    }
}
