using System.Numerics;
using Common;

namespace Client;

/// <summary>An action that depends on its object's position. After a teleport, it continues from the new position.</summary>
public interface IPositionAction
{
    /// <param name="entity">The action's data for the new position.</param>
    void UpdatePos(Vector3 pos, ActionEntity entity);
}

/// <summary>An action that may keep its character from gaining anger.</summary>
public interface IStopAngerAction
{
    bool GetStopAnger();
}

/// <summary>An action that moves a part of a weapon.</summary>
public interface IWeaponPartPosAction
{
    Vector3 GetPartPos();
    Quaternion GetPartRot();
}
