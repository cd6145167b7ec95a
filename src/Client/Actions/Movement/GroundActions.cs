using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// What the ground does to those on it. Falls and drifts are reckoned from their records alone, so that one heard of late is where it should
// be.

/// <summary>Falls into a hole, out of sight.</summary>
public sealed class FallAction : BaseAction
{
    /// <summary>Seconds over which the speed to the side runs down; from then on it goes on at half of what it was.</summary>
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
        var aside = fall.Speed * (t < SPEED_TIME ? t - t * t / 4 : t / 2);
        myObject.Obj.Position = fall.StartPos + aside - new Vector3(0, fall.StartSpd * t + fall.Grivaty * t * t / 2, 0);
        myObject.Obj.Rotation = fall.StartRot * Space.Rotation(fall.RotSpeed * t);
        var flight = (myObject as Weapon)?.myWeaponEntity?.WeaponInfo.ThrowInfo;
        if (flight != null) myObject.Obj.Rotation *= Space.Rotation(flight.Rotation);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (!myObject.IsAlive()) return;
        // Back on firm ground, if the end says where, before anybody looks for ground below.
        base.EndImpl(isBreak, nextAction);
        // Who is knocked out stays down there until he is back.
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

    /// <summary>Down there is no ground to throw one on.</summary>
    void SetShadows(bool shown)
    {
        var colour = shown ? GlobalShaderSetting.Instance?.ShadowColor ?? default : default;
        foreach (var renderer in Character?.myRenderers ?? (myObject as Weapon)?.myRenderers ?? [])
            foreach (var material in renderer.Materials) material.SetColour("_ShadowColor", colour);
    }
}

/// <summary>A current carries it along.</summary>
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

/// <summary>A toy swims, and holds no weapon out.</summary>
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
