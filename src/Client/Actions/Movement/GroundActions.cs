using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// Effects of the ground on objects. Falls and drifts are computed from their action entities alone, so that an action received late still
// shows the object where it should be.

/// <summary>The object falls into a hole, out of sight.</summary>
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
        // A knocked-out character stays down there until it is revived.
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

/// <summary>A current carries the object along.</summary>
public sealed class DriftingAction : BaseAction
{
    DriftingActionEntity myDriftEntity => (DriftingActionEntity)myEntity;

    protected override void StartImpl()
    {
        myObject.Obj.Position = myDriftEntity.StartPos;
        AddEffects(TriggerManager.Play(myDriftEntity.EffectID, myObject.Obj));
        (myObject as MyCharacter)?.myMoveAgent.SetMoveEnable(false);
    }

    protected override void UpdateImpl()
    {
        var drift = myDriftEntity;
        if (drift.Speed <= 0) return;
        var covered = drift.Speed * TimeManager.Instance.CalcTimeElapsed(drift.StartTime);
        myObject.Obj.Position = drift.StartPos + drift.PosOffset + drift.Dir * covered;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myObject.IsAlive()) (myObject as MyCharacter)?.myMoveAgent.SetMoveEnable(true);
    }
}

/// <summary>A toy swims and doesn't hold out its weapon.</summary>
public sealed class InDeepWaterAction : StatusAction
{
    protected override void StartImpl()
    {
        base.StartImpl();
        if (myCharacter == null) return;
        myCharacter.myAnimationController.UpdateWeaponPostfix();
        myCharacter.myAnimationController.OnSwim();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        if (myCharacter.IsAlive()) myCharacter.myAnimationController.UpdateWeaponPostfix();
    }
}
