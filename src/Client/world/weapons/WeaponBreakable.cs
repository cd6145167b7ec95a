/*
 * Keeps a weapon's health and its visible damage in step with its entity. SetHp stores the health,
 * compares the last shown quality with the entity's present one, and swaps the running status
 * effect when a threshold was crossed downwards. DoStart has to run first, because it records the
 * quality that the first comparison starts from.
 */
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
    /// <summary>
    /// SetHp reads this with the index of myQualityRange, so it needs at least as many entries.
    /// </summary>
    public List<SceneObject> myHPStatusTriggers = [];

    public override int myClassId => myWeaponInfo.ClassId;
    public WeaponBreakableEntity? myWeaponBreakableEntity => myEntity as WeaponBreakableEntity;

    public override void DoStart()
    {
        base.DoStart();
        shownQuality = myWeaponEntity!.Quality;
    }

    public override void DoRemove(bool immediate)
    {
        base.DoRemove(immediate);
        myPreStatusTrigger.OrNone()?.Destroy();
    }

    public override int GetHp() => myWeaponBreakableEntity!.Health;
    public override Dictionary<PropType, int>? GetBattlePropDict() => myWeaponBreakableEntity!.BattleProps;
    public override SceneObject? HpSliderPrefab() => myHpSliderPrefab;
    public override SceneObject? GetDamageTrigger() => DamageTrigger;

    public override void SetHp(int hp)
    {
        var entity = myWeaponBreakableEntity!;
        if (hp != entity.Health) entity.Health = hp;
        var (before, now) = (shownQuality, entity.Quality);
        shownQuality = now;
        FireHpUpdated();
        for (var i = 0; i < myQualityRange.Count; i++)
        {
            // Only a fall from at or above the threshold to below it counts; a rise changes no
            // effect. With thresholds 60 and 30, a fall from 70 to 20 starts the first effect,
            // then ends it and leaves the second.
            if (before < myQualityRange[i] || now >= myQualityRange[i]) continue;
            TriggerManager.EndTrigger(myPreStatusTrigger);
            myPreStatusTrigger = TriggerManager.ExecuteTrigger(myHPStatusTriggers[i], Obj, Obj, Obj);
        }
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
}
