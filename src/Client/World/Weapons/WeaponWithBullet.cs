using Common;

namespace Client;

/// <summary>A weapon that shoots as long as it has ammunition. When it is empty, it can only be thrown.</summary>
public abstract class WeaponWithBullet : Weapon
{
    const string EmptyPostfix = "no_bullet";

    bool myIsShooting;
    long myStartShootingTime;
    int myStartBullet;

    public MyEntityInfo myBulletInfo;

    /// <summary>Raised when the remaining ammunition has changed.</summary>
    public event Action? BulletChangedEvent;

    public override int myClassId => myBulletInfo.ClassId;
    public WeaponWithBulletEntity? myWeaponWithBulletEntity => myEntity as WeaponWithBulletEntity;

    protected BulletCostType BulletType => myWeaponWithBulletEntity!.BulletInfo.BulletType;

    public override void DoStart()
    {
        base.DoStart();
        AnimatorSetBool(EmptyPostfix, myWeaponWithBulletEntity!.Bullet == 0);
    }

    /// <summary>
    /// Returns the remaining ammunition, of which a full weapon has 10000. During continuous fire, it is calculated from the elapsed time.
    /// </summary>
    public int GetBullet()
    {
        var entity = myWeaponWithBulletEntity!;
        if (BulletType != BulletCostType.Multi || !myIsShooting) return entity.Bullet;
        var info = entity.BulletInfo;
        var seconds = TimeManager.Instance.CalcTimeElapsed(myStartShootingTime) - info.BulletCostDelay;
        if (seconds < 0) return myStartBullet;
        var shots = (int)(info.BulletCostSpeed * seconds) + 1;
        var props = Formula.MergeKitProp(myOwner?.myCharacterEntity!.PropDict, entity.KitPropDict);
        return Formula.BULLET_COST(shots, myStartBullet, info.Bullet, props);
    }

    public void SetBullet(int value)
    {
        var entity = myWeaponWithBulletEntity!;
        if (value == entity.Bullet) return;
        if (value == 0 || entity.Bullet == 0) AnimatorSetBool(EmptyPostfix, value == 0);
        entity.Bullet = value;
        BulletChangedEvent?.Invoke();
    }

    /// <summary>Returns whether shooting starts and ends with the skill.</summary>
    public virtual bool ShootOnSkillStart() => true;

    public virtual void StartShoot()
    {
        myStartBullet = GetBullet();
        myStartShootingTime = TimeManager.Instance.GetTime();
        myIsShooting = true;
    }

    public virtual void EndShoot() => myIsShooting = false;

    public override void OnSkillStart(SkillAction action)
    {
        base.OnSkillStart(action);
        if (ShootOnSkillStart()) StartShoot();
    }

    public override void OnSkillEnd(SkillAction action)
    {
        base.OnSkillEnd(action);
        if (ShootOnSkillStart()) EndShoot();
    }

    public override bool CanDoSkill() => GetBullet() > 0;
    public override bool HasSkillDown() => BulletType == BulletCostType.Multi;
    public override string? GetAnimationPostfix() => GetBullet() < 1 ? EmptyPostfix : base.GetAnimationPostfix();
}

public class WeaponGun : WeaponWithBullet
{
    public WeaponGunEntity? myWeaponGunEntity => myEntity as WeaponGunEntity;
}
