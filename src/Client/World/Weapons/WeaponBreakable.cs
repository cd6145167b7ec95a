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
        foreach (var (stage, threshold) in myQualityRange.Index())
        {
            if (previousQuality < threshold || shownQuality >= threshold) continue;
            TriggerManager.EndTrigger(myPreStatusTrigger);
            myPreStatusTrigger = TriggerManager.ExecuteTrigger(myHPStatusTriggers[stage], Obj, Obj, Obj);
        }
    }
}
