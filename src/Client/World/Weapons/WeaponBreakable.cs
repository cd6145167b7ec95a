using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Can be hit itself, and looks the worse for it stage by stage.</summary>
public class WeaponBreakable : Weapon
{
    SceneObject? myPreStatusTrigger;
    int shownQuality;

    public MyEntityInfo myWeaponInfo;
    public SceneObject? myHpSliderPrefab, DamageTrigger;

    /// <summary>What it shows once it bears less than so much, in the same order.</summary>
    public List<int> myQualityRange = [];
    public List<SceneObject> myHPStatusTriggers = [];

    public override int myClassId => myWeaponInfo.ClassId;
    public WeaponBreakableEntity? myWeaponBreakableEntity => myEntity as WeaponBreakableEntity;

    public override void DoStart()
    {
        base.DoStart();
        // It may have been hit before anybody here saw it.
        ShowWear(int.MaxValue);
    }

    public override void DoRemove(bool immediate)
    {
        base.DoRemove(immediate);
        myPreStatusTrigger.OrNull()?.Destroy();
    }

    public override int GetHp() => myWeaponBreakableEntity!.Health;
    public override Dictionary<PropType, int>? GetBattlePropDict() => myWeaponBreakableEntity!.BattleProps;
    public override SceneObject? HpSliderPrefab() => myHpSliderPrefab;
    public override SceneObject? GetDamageTrigger() => DamageTrigger;

    public override void SetHp(int hp)
    {
        var entity = myWeaponBreakableEntity!;
        if (hp != entity.Health) entity.Health = hp;
        FireHpUpdated();
        ShowWear(shownQuality);
    }

    /// <param name="before">What it bore when it got the look that it has.</param>
    void ShowWear(int before)
    {
        shownQuality = myWeaponEntity!.Quality;
        var stage = myQualityRange.FindLastIndex(least => before >= least && shownQuality < least);
        if (stage < 0) return;
        TriggerManager.EndTrigger(myPreStatusTrigger);
        myPreStatusTrigger = TriggerManager.ExecuteTrigger(myHPStatusTriggers[stage], Obj, Obj, Obj);
    }
}

/// <summary>A character can hide under it.</summary>
public sealed class WeaponCover : WeaponBreakable
{
    /// <summary>How it stands over whoever hides.</summary>
    public Vector3 myCoverPos;
    public float myCoverScale = 1;

    public WeaponCoverEntity? myWeaponCoverEntity => myEntity as WeaponCoverEntity;

    public override int GetAttackSkill() => 0;

    /// <summary>Comes down over its holder, who hides.</summary>
    public void Cover(MyCharacter holder, bool immediate)
    {
        Obj.SetParent(holder.Obj, keepWorld: true);
        Obj.LocalRotation = Quaternion.Identity;
        if (!immediate) StartScaling(myCoverScale, myCoverPos);
        else
        {
            RefreshScale();
            (Obj.LocalScale, Obj.LocalPosition) = (new(myCoverScale), myCoverPos);
        }
    }

    /// <summary>Over somebody it keeps the size that hides him, whatever becomes of his own.</summary>
    public override void UpdateScale(bool force, bool immediate)
    {
        if (myOwner == null || Obj.Parent != myOwner.Obj) base.UpdateScale(force, immediate);
    }
}
