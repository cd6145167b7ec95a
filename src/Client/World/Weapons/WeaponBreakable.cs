using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>A weapon that can be damaged itself. The damage is visible in several stages.</summary>
public class WeaponBreakable : Weapon
{
    SceneObject? myPreStatusTrigger;
    int shownQuality;

    public MyEntityInfo myWeaponInfo;
    public SceneObject? myHpSliderPrefab, DamageTrigger;

    /// <summary>Thresholds for the weapon's quality. An effect starts when the quality falls below one of them.</summary>
    public List<int> myQualityRange = [];

    /// <summary>The effects for these thresholds, in the same order.</summary>
    public List<SceneObject> myHPStatusTriggers = [];

    public override int myClassId => myWeaponInfo.ClassId;
    public WeaponBreakableEntity? myWeaponBreakableEntity => myEntity as WeaponBreakableEntity;

    public override void DoStart()
    {
        base.DoStart();
        // Show the damage that the weapon took before this client saw it.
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

    /// <param name="previousQuality">The quality when the effects were last updated.</param>
    void ShowWear(int previousQuality)
    {
        shownQuality = myWeaponEntity!.Quality;
        var stage = myQualityRange.FindLastIndex(threshold => previousQuality >= threshold && shownQuality < threshold);
        if (stage < 0) return;
        TriggerManager.EndTrigger(myPreStatusTrigger);
        myPreStatusTrigger = TriggerManager.ExecuteTrigger(myHPStatusTriggers[stage], Obj, Obj, Obj);
    }
}

/// <summary>A weapon under which a character can hide.</summary>
public sealed class WeaponCover : WeaponBreakable
{
    /// <summary>The position of the weapon while it covers a character.</summary>
    public Vector3 myCoverPos;

    /// <summary>The scale of the weapon while it covers a character.</summary>
    public float myCoverScale = 1;

    public WeaponCoverEntity? myWeaponCoverEntity => myEntity as WeaponCoverEntity;

    public override int GetAttackSkill() => 0;

    /// <summary>Lowers the weapon over its holder, who hides under it.</summary>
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

    /// <summary>Does nothing while the weapon covers a character, because its size is fixed then.</summary>
    public override void UpdateScale(bool force, bool immediate)
    {
        if (myOwner == null || Obj.Parent != myOwner.Obj) base.UpdateScale(force, immediate);
    }
}
