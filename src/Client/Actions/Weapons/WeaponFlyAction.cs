using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A thrown weapon flies, straight on or along a track, until it has flown far enough or hits. Then it falls to the ground, and lies at
/// last where the server says.
/// </summary>
public class WeaponFlyAction : WeaponAction, IPositionAction
{
    /// <summary>
    /// Milliseconds after its landing for which the server says where it lies. If it has told of something later and not of that, the
    /// weapon lies where it is. A line that is silent for a while has yet to bring it.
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

    /// <summary>Flies on from where the match has it now.</summary>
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

    /// <returns>Whether it has flown far enough.</returns>
    bool Fly()
    {
        var (pos, rot, isOver) = myWeaponFlyEntity.StateAt((float)(Time.Seconds - startTime));
        (myWeapon.Obj.Position, myWeapon.Obj.Rotation) = (pos, rot);
        return isOver;
    }

    void OnHit(int sourceId, int targetId, int skillId, int skillClassId, int hitIndex,
        Vector3 pos, Vector3 dir, int damageValue, List<ActionEntity?> actionList, long time)
    {
        var fly = myWeaponFlyEntity;
        if (skillId == fly.SkillId && !fly.Penetrate && landingTime == null) Land(fly.StateAt((time - fly.StartTime) / 1000f).Pos);
    }

    /// <summary>The server's word is still on its way.</summary>
    void Land(Vector3 place)
    {
        landingTime = TimeManager.Instance.GetTime();
        EndEffects();
        myWeapon.Drop(place, myWeaponFlyEntity.Rot);
    }

    /// <summary>It goes on from another place, or another way.</summary>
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
