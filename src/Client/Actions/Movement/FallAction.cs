using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The object falls into a hole, out of sight. The fall is computed from the action entity alone, so that an action received late still
/// shows the object where it should be.
/// </summary>
public sealed class FallAction : BaseAction
{
    /// <summary>Seconds in which the sideways speed drops to zero. After that it continues at half its initial value.</summary>
    const float SPEED_TIME = 2;

    MyCharacter? Character => myObject as MyCharacter;
    FallActionEntity myFallEntity => (FallActionEntity)myEntity;

    protected override void StartImpl()
    {
        myObject.Obj.Position = myFallEntity.StartPos;
        if (Character is { } character)
        {
            character.myMoveAgent.SetMoveEnable(false);
            character.myAnimationController.OnFall();
            HoldCamera(true);
        }
        SetShadows(false);
    }

    protected override void UpdateImpl()
    {
        var fall = myFallEntity;
        var t = TimeManager.Instance.CalcTimeElapsed(fall.StartTime);
        var sideways = fall.Speed * (t < SPEED_TIME ? t - t * t / 4 : t / 2);
        myObject.Obj.Position = fall.StartPos + sideways - new Vector3(0, fall.StartSpd * t + fall.Grivaty * t * t / 2, 0);
        myObject.Obj.Rotation = fall.StartRot * Space.Rotation(fall.RotSpeed * t);
        var flight = (myObject as Weapon)?.myWeaponEntity?.WeaponInfo.ThrowInfo;
        if (flight != null) myObject.Obj.Rotation *= Space.Rotation(flight.Rotation);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (!myObject.IsAlive()) return;
        // If the server sent an end position, return to firm ground first: the code below looks for ground under the object.
        base.EndImpl(isBreak, nextAction);
        // A knocked-out character stays down there until it respawns.
        if (Character is { myCharacterEntity.Hp: 0 } character) character.OnRelive += EndFall;
        else EndFall(myObject);
    }

    void EndFall(MyGameObject obj)
    {
        if (Character is { } character)
        {
            character.OnRelive -= EndFall;
            character.myMoveAgent.SetMoveEnable(true);
            character.myAnimationController.OnFallEnd();
            HoldCamera(false);
        }
        SetShadows(true);
    }

    void HoldCamera(bool hold)
    {
        if (Character == MeManager.MainCharacter && FollowCameraController.Instance is { } camera) camera.Pause = hold;
    }

    /// <summary>Shows or hides the object's shadow. Inside a hole there is no ground to cast it on.</summary>
    void SetShadows(bool shown)
    {
        var colour = shown ? GlobalShaderSetting.Instance?.ShadowColor ?? default : default;
        foreach (var renderer in Character?.myRenderers ?? (myObject as Weapon)?.myRenderers ?? [])
            foreach (var material in renderer.Materials) material.SetColour("_ShadowColor", colour);
    }
}
