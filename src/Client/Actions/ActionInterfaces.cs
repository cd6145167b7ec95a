using System.Numerics;
using Common;

namespace Client;

/// <summary>An action that knows its object's place and goes on from another when the object is moved.</summary>
public interface IPositionAction
{
    /// <param name="entity">What caused the move.</param>
    void UpdatePos(Vector3 pos, ActionEntity entity);
}

/// <summary>An action that may keep its character from getting angry.</summary>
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
