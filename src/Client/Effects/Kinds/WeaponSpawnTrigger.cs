using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Makes a weapon float and turn where it can be picked up.</summary>
public sealed class WeaponSpawnTrigger : BaseTrigger
{
    /// <summary>Cycle time if none is given: too slow to be noticed.</summary>
    const float StillDuration = 1000;

    Weapon? myWeapon;
    Vector3 myFloatFrom, myFloatTo;
    Quaternion myRot = Quaternion.Identity;

    /// <summary>Fixed rotation of the weapon, to which the turning is added.</summary>
    Quaternion spawnRotation = Quaternion.Identity;
    float myTime;

    /// <summary>Position over one cycle, from 0 at the top to 1 at the bottom.</summary>
    public Curve? myFloatCurve;

    /// <summary>Seconds per cycle.</summary>
    public float myFloatDuration;

    public float Duration => myFloatDuration > 0 ? myFloatDuration : StillDuration;

    protected override void WhenStarted()
    {
        myWeapon = mySource.Get<Weapon>();
        if (myWeapon == null) return;
        if (GameEntityManager.Instance.GetEntityInfo(myWeapon.myClassId) is WeaponInfo info)
            spawnRotation = Space.Rotation(info.SpawnRotation);
        mySource.LocalScale = myWeapon.mySpawnScale;
        myFloatFrom = mySource.Position + myWeapon.mySpawnFloatOffset;
        myFloatTo = mySource.Position - myWeapon.mySpawnFloatOffset;
    }

    protected override void EachFrame()
    {
        if (!myWeapon.IsAlive()) return;
        if (myWeapon.mySpawnRotationSpeed != Vector3.Zero)
        {
            myRot *= Space.Rotation(myWeapon.mySpawnRotationSpeed * Time.Delta);
            mySource.Rotation = myRot * spawnRotation;
        }
        if (myWeapon.mySpawnFloatOffset == Vector3.Zero) return;
        myTime = (myTime + Time.Delta / Duration) % 1;
        mySource.Position = Vector3.Lerp(myFloatFrom, myFloatTo, Math.Clamp(myFloatCurve?.Evaluate(myTime) ?? 0, 0, 1));
    }

    /// <summary>Releases the weapon immediately, because a character may hold it in the same frame.</summary>
    public void OnTriggerEnd() => myWeapon = null;
}
