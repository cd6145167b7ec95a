/*
 * Keeps a breakable map object registered with the ground from DoStart to DoRemove, when its
 * destruction effects play. Hit points live in the entity: SetHp stores them there before it
 * notifies listeners, so handlers read the new value. HandleOnDamage leaves them unchanged and
 * only starts the damage animation, which EachFrame ends by disabling the animator.
 */
using Common;
using Engine;

namespace Client;

/// <summary>A breakable object of the map.</summary>
public class FixtureObject : MyGameObject, IBattleObject, IAnimatorObject
{
    /// <summary>
    /// Zero means that no damage animation is being timed.
    /// </summary>
    double myLastDamageTime;

    public MyEntityInfo myFixtureInfo;

    /// <summary>Only enabled during the damage animation.</summary>
    public Animator? myAnimator;
    public List<Renderer> myRenderers;
    public bool myUseDefaultDestroyEffect = true, myHasDamageAnim;
    public SceneObject? myDestroyEffectPrefab, myHpSliderPrefab;
    public int myDamageAnimLayerIndex;
    public float myDamageAnimLength = 1;

    public event Action<IBattleObject>? OnHpUpdated;

    public override int myClassId => myFixtureInfo.ClassId;
    FixtureEntity Entity => (FixtureEntity)myEntity!;

    /// <summary>The object disappears quickly, because a separate effect shows its destruction.</summary>
    public FixtureObject() => myDestroyDelay = 0.05f;

    public override void DoStart()
    {
        base.DoStart();
        (Navigation.Ground as MapGround)?.Add(Entity);
    }

    public override void DoRemove(bool immediate)
    {
        (Navigation.Ground as MapGround)?.Remove(Entity);
        // The flag suppresses only the shared effect; the object's own prefab is passed on
        // regardless.
        if (myUseDefaultDestroyEffect) TriggerManager.Play(TriggerManager.Instance?.myFixtureDestroyTrigger, Obj);
        TriggerManager.Play(myDestroyEffectPrefab, Obj);
        base.DoRemove(immediate);
    }

    public MyGameObject GetObject() => this;
    public int GetFaction() => Const.WEAPON_FACTION;
    public int GetHp() => Entity.Hp;

    public void SetHp(int hp)
    {
        Entity.Hp = hp;
        OnHpUpdated?.Invoke(this);
    }

    public Dictionary<PropType, int> GetBattlePropDict() => Entity.FixtureInfo.BattlePropDict;
    public SceneObject? HpSliderPrefab() => myHpSliderPrefab;
    public Animator? GetAnimator() => myAnimator;
    public void HandleActionList(List<ActionEntity?> actionList) { }

    public void HandleOnDamage(IBattleObject? source, int damageValue, bool playDamageAnimation)
    {
        // Checks the current hit points, so no animation starts if they have already dropped to 0.
        if (!playDamageAnimation || Entity.Hp <= 0) return;
        if (myAnimator == null || !myHasDamageAnim) return;
        myAnimator.Enabled = true;
        myAnimator.Play("damage", myDamageAnimLayerIndex);
        myLastDamageTime = Time.Seconds;
    }

    protected override void EachFrame()
    {
        // Each hit restarts the timing: with a length of 1, hits at 10 and 10.6 seconds keep the
        // animator enabled until just after 11.6. With a length of 0 or less, it is never disabled
        // here.
        var isShown = myLastDamageTime > 0 && myDamageAnimLength > 0;
        if (!isShown || Time.Seconds - myLastDamageTime <= myDamageAnimLength) return;
        myAnimator!.Enabled = false;
        myLastDamageTime = 0;
    }
}

/// <summary>A fixture that uses a skill automatically.</summary>
public sealed class FixtureSkillObject : FixtureObject
{
    /// <summary>
    /// Null for any other kind of entity, whereas the base class's cast throws.
    /// </summary>
    public FixtureSkillEntity? myFixtureBlockEntity => myEntity as FixtureSkillEntity;
}
