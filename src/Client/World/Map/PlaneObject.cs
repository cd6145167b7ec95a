using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The plane that brings all to the island. It flies on until the server takes it away.</summary>
public sealed class PlaneObject : MyGameObject
{
    static readonly int[] rows = [1, 2, 3, 4, 6];

    Vector3 myDir;
    double myStartTime;

    public MyPlaneInfo myPlaneInfo;

    /// <summary>What is seen of it, high above the floor over which it flies. Its front flies ahead.</summary>
    public SceneObject myDeck;

    /// <summary>Lies under everybody aboard.</summary>
    public SceneObject? mySeatShade;

    /// <summary>How what it drops comes down.</summary>
    public SceneObject? myDropTrigger;

    /// <summary>Leads those aboard along.</summary>
    public event Action<PlaneObject>? OnPosUpdated;

    public override int myClassId => myPlaneInfo.ClassId;
    public PlaneEntity myPlaneEntity => (PlaneEntity)myEntity!;

    public override void DoStart()
    {
        base.DoStart();
        myStartTime = Time.RealSeconds - TimeManager.Instance.CalcTimeElapsed(myPlaneEntity.StartTime);
        myDir = Space.Normal(myPlaneEntity.EndPos - myPlaneEntity.StartPos);
        UpdatePos();
    }

    protected override void EachFrame() => UpdatePos();

    /// <summary>Where somebody sits: in rows of one, two, three, four and six, counted from the nose.</summary>
    public Vector3 SeatOf(int number)
    {
        var row = 0;
        while (number >= rows[row] && row < rows.Length - 1)
        {
            number -= rows[row];
            row++;
        }
        var aside = 1.25f * (number - (rows[row] - 1) / 2f);
        var ahead = 2.9f - 1.5f * row;
        return myDeck.Position + Space.Rotate(Obj.Rotation, new(aside, 0.35f - 0.07f * ahead, ahead));
    }

    /// <summary>Puts it where it should be by now.</summary>
    public void UpdatePos()
    {
        if (!HasStart) return;
        Obj.Position = myPlaneEntity.StartPos + myDir * (float)(Time.RealSeconds - myStartTime) * myPlaneEntity.PlaneInfo.Speed;
        OnPosUpdated?.Invoke(this);
    }
}
