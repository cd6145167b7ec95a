using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A thrown weapon flies straight or along a track until it has covered its distance or hits something. Then it drops to the ground and
/// finally lies where the server says.
/// </summary>
public class WeaponFlyAction : WeaponAction, IPositionAction
{
    /// <summary>
    /// How long to wait after the landing for the server's final position, in milliseconds. After that, the weapon stays where it is.
    /// Measured in server time, because on a stalled connection the position may still arrive.
    /// </summary>
    const int LandingTimeoutMs = 1500;

    double startTime;
    long? landingTime;

    public Vector3 myDir { get; set; }

    WeaponFlyActionEntity myWeaponFlyEntity => (WeaponFlyActionEntity)myEntity;

    protected override void StartImpl()
    {
        var fly = myWeaponFlyEntity;
        myDir = Space.ToDirection(fly.Rot);
        myWeapon.SetScale(fly.Scale);
        ResumeFlight();
        MeManager.MainGame!.OnHit += OnHit;
        Find<MyCharacter>(fly.SourceEntityId)?.myEquipAgent.FireWeaponThrowed();
    }

    /// <summary>Continues the flight from where the weapon is by match time.</summary>
    void ResumeFlight()
    {
        startTime = Time.Seconds - TimeManager.Instance.CalcTimeElapsed(myWeaponFlyEntity.StartTime);
        Fly();
        AddEffects(TriggerManager.Play(TriggerManager.Instance?.myWeaponFlyTrigger, myWeapon.Obj));
    }

    protected override void UpdateImpl()
    {
        if (landingTime is { } time) myShouldEnd = TimeManager.Instance.LatestServerTime > time + LandingTimeoutMs;
        else if (Fly()) Land(myWeapon.Obj.Position);
    }

    /// <returns>Whether the weapon has covered its distance.</returns>
    bool Fly()
    {
        var (pos, rot, completed) = myWeaponFlyEntity.StateAt((float)(Time.Seconds - startTime));
        (myWeapon.Obj.Position, myWeapon.Obj.Rotation) = (pos, rot);
        return completed;
    }

    void OnHit(int sourceId, int targetId, int skillId, int skillClassId, int hitIndex,
        Vector3 pos, Vector3 dir, int damageValue, List<ActionEntity?> actionList, long time)
    {
        var fly = myWeaponFlyEntity;
        if (skillId == fly.SkillId && !fly.Penetrate && landingTime == null) Land(fly.StateAt((time - fly.StartTime) / 1000f).Pos);
    }

    /// <summary>Drops the weapon before the server has sent its final position.</summary>
    void Land(Vector3 position)
    {
        landingTime = TimeManager.Instance.GetTime();
        EndEffects();
        myWeapon.Drop(position, myWeaponFlyEntity.Rot);
    }

    /// <summary>Continues the flight from another position and over another distance.</summary>
    public void UpdatePos(Vector3 pos, ActionEntity entity)
    {
        if (entity is not WeaponFlyActionEntity other) return;
        var fly = myWeaponFlyEntity;
        fly.Dist = other.Dist;
        fly.StartTime = other.StartTime;
        fly.StartPos = other.StartPos;
        landingTime = null;
        EndEffects();
        ResumeFlight();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        ClearOnDestroy();
        myWeapon.RefreshScale();
        if (myEndInfo != null) base.EndImpl(isBreak, nextAction);
        else if (landingTime == null) Land(myWeapon.Obj.Position);
    }

    public override void ClearOnDestroy() => MeManager.MainGame?.OnHit -= OnHit;
}
