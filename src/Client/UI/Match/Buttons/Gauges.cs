/*
 * Draws two independent weapon gauges, each given its weapon through Init and hidden if the weapon
 * is of the wrong type. The bullet gauge redraws on the weapon's events and, while a skill runs,
 * also on a timer. The energy gauge compares the current energy with the slider in each frame and
 * redraws on a difference.
 */
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The remaining bullets, as a number and as a row of pips.</summary>
public sealed class BulletUIMsg : Component
{
    const float UpdateInterval = 0.1f;

    WeaponWithBullet? myWeapon;
    float secondsUntilUpdate;

    public Text myBulletText;
    public Image[] myBulletObj = [];
    public Colour myFullColor = Colour.White, myEmptyColor = Colour.Black;

    /// <summary>Hides the gauge for weapons without bullets.</summary>
    public void Init(Weapon? weapon)
    {
        // Must run before myWeapon is replaced, or the previous weapon's events would keep
        // triggering updates here.
        this.StopListening(myWeapon);
        myWeapon = weapon as WeaponWithBullet;
        Obj.Active = myWeapon != null;
        if (myWeapon == null) return;
        this.Listen(myWeapon, nameof(myWeapon.SkillStartEvent), UpdateBullet);
        this.Listen(myWeapon, nameof(myWeapon.SkillEndEvent), UpdateBullet);
        this.Listen(myWeapon, nameof(myWeapon.WeaponArmedEvent), UpdateBullet);
        this.Listen(myWeapon, nameof(myWeapon.BulletChangedEvent), UpdateBullet);
        UpdateBullet();
    }

    /// <summary>Updates the gauge while a skill is running, because it may use up bullets.</summary>
    protected override void EachFrame()
    {
        if (!myWeapon.IsAlive() || !myWeapon.IsInSkill) return;
        secondsUntilUpdate -= Time.Delta;
        if (secondsUntilUpdate > 0) return;
        // Restarts the full interval instead of adding to the remainder, so a slow frame causes
        // one update, not several to catch up.
        secondsUntilUpdate = UpdateInterval;
        UpdateBullet();
    }

    void UpdateBullet()
    {
        if (!myWeapon.IsAlive() || myWeapon.myOwner == null || MeManager.MainCharacterEntity is not { } me) return;
        var entity = myWeapon.myWeaponWithBulletEntity!;
        // Calculated anew at each update, because the maximum depends on the character's
        // properties merged with those of the weapon's kit.
        var max = Formula.MAX_BULLET(entity.BulletInfo.Bullet, Formula.MergeKitProp(me.GetPropDict(), entity.KitPropDict));
        // Also protects the division by max in SetBulletNum.
        if (max < 1) return;
        // The weapon's bullets are stored as a fraction of the maximum. A fraction of 0.5 with a
        // maximum of 5 gives 2.5, shown as 2/5, so a partly refilled bullet doesn't count.
        var left = (int)MathF.Floor(Formula.Int2Float(myWeapon.GetBullet()) * max);
        myBulletText.Content = $"{left}/{max}";
        SetBulletNum(left, max);
    }

    void SetBulletNum(int count, int max)
    {
        var visibleCount = Math.Min(max, myBulletObj.Length);
        // Rounds up so that the last bullets stay visible when there are fewer pips than bullets:
        // with 10 pips and 1 of 30 bullets left, 0.33 becomes 1 full pip. Only 0 bullets empty the
        // row.
        var fullCount = (int)MathF.Ceiling(visibleCount * ((float)count / max));
        foreach (var (i, pip) in myBulletObj.Index())
        {
            pip.Obj.Active = i < visibleCount;
            pip.Colour = i < fullCount ? myFullColor : myEmptyColor;
        }
    }
}

/// <summary>The energy of a weapon that recharges automatically, with a mark for each use that the full energy allows.</summary>
public sealed class EnegyUIMsg : Component
{
    readonly List<SceneObject> myTagList = [], myTagEnableList = [];
    WeaponCharge? myWeapon;
    int reachedMarks;

    public Text? myEnegyText;
    public Slider mySlider;

    /// <summary>Templates for the marks. <see cref="myTagEnableObj"/> is shown once the energy has reached the mark.</summary>
    public SceneObject myTagObj, myTagEnableObj;

    public void Init(Weapon? weapon)
    {
        myWeapon = weapon as WeaponCharge;
        Obj.Active = myWeapon != null;
        if (myWeapon == null) return;
        mySlider.Max = myWeapon.myWeaponChargeEntity!.ChargeInfo.MaxEnegy;
        InitTag(myWeapon.myWeaponChargeEntity.ChargeInfo.SkillEnegy);
        ShowEnergy(myWeapon.myWeaponChargeEntity.CalcEnegy());
    }

    void InitTag(int skillEnegy)
    {
        // Clearing the lists alone would leave the previous weapon's marks on the slider, with
        // nothing referring to them.
        foreach (var mark in myTagList.Concat(myTagEnableList)) mark.Destroy();
        myTagList.Clear();
        myTagEnableList.Clear();
        var width = mySlider.Obj.Area!.Width;
        for (var i = 1; skillEnegy > 0 && i <= (int)(mySlider.Max / skillEnegy); i++)
        {
            // Mark i stands where the slider has the energy for i uses. The plain and the reached
            // version share that position, and only one is visible at a time.
            myTagList.Add(CreateMark(myTagObj, skillEnegy * width * i / mySlider.Max, true));
            myTagEnableList.Add(CreateMark(myTagEnableObj, skillEnegy * width * i / mySlider.Max, false));
        }
        reachedMarks = 0;
    }

    static SceneObject CreateMark(SceneObject template, float offset, bool isActive)
    {
        // The copy gets the template's parent, so the template's local position is a valid
        // starting point for the offset.
        var mark = UIUtils.Instantiate(template, template.Parent!);
        mark.LocalPosition = template.LocalPosition + new System.Numerics.Vector3(offset, 0, 0);
        mark.Active = isActive;
        return mark;
    }

    protected override void EachFrame()
    {
        if (!myWeapon.IsAlive()) return;
        var enegy = myWeapon.myWeaponChargeEntity!.CalcEnegy();
        if (enegy != (int)mySlider.Value) ShowEnergy(enegy);
    }

    void ShowEnergy(int enegy)
    {
        mySlider.Value = enegy;
        myEnegyText?.Content = $"{enegy}";
        var skillEnegy = myWeapon!.myWeaponChargeEntity!.ChargeInfo.SkillEnegy;
        // Integer division counts the affordable uses: energy 65 at a cost of 30 gives 2. The
        // marks change only when this count does, although the number and slider change more
        // often.
        if (skillEnegy <= 0 || enegy / skillEnegy == reachedMarks) return;
        reachedMarks = enegy / skillEnegy;
        for (var i = 0; i < myTagList.Count; i++) (myTagList[i].Active, myTagEnableList[i].Active) = (i >= reachedMarks, i < reachedMarks);
    }
}
