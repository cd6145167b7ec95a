using Base;
using Common;
using Engine;

namespace Client;

/// <summary>How many shots are left, in numbers and as a row of pips.</summary>
public sealed class BulletUIMsg : Component
{
    const float Pause = 0.1f;

    WeaponWithBullet? myWeapon;
    float wait;

    public Text myBulletText;
    public Image[] myBulletObj = [];
    public Colour myFullColor = Colour.White, myEmptyColor = Colour.Black;

    /// <summary>Weapons without shots have no such gauge.</summary>
    public void Init(Weapon? weapon)
    {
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

    /// <summary>A skill may use up shots while it goes on.</summary>
    protected override void EachFrame()
    {
        if (!myWeapon.IsAlive() || !myWeapon.IsInSkill) return;
        wait -= Time.Delta;
        if (wait > 0) return;
        wait = Pause;
        UpdateBullet();
    }

    void UpdateBullet()
    {
        if (!myWeapon.IsAlive() || myWeapon.myOwner == null || MeManager.MainCharacterEntity is not { } me) return;
        var entity = myWeapon.myWeaponWithBulletEntity!;
        var most = Formula.MAX_BULLET(entity.BulletInfo.Bullet, Formula.MergeKitProp(me.GetPropDict(), entity.KitPropDict));
        if (most < 1) return;
        var left = (int)MathF.Floor(Formula.Int2Float(myWeapon.GetBullet()) * most);
        myBulletText.Content = $"{left}/{most}";
        SetBulletNum(left, most);
    }

    void SetBulletNum(int count, int most)
    {
        var shown = Math.Min(most, myBulletObj.Length);
        var full = (int)MathF.Ceiling(shown * ((float)count / most));
        foreach (var (i, pip) in myBulletObj.Index())
        {
            pip.Obj.Active = i < shown;
            pip.Colour = i < full ? myFullColor : myEmptyColor;
        }
    }
}

/// <summary>The energy of a weapon that charges by itself, with a mark for each use that it is good for.</summary>
public sealed class EnegyUIMsg : Component
{
    readonly List<SceneObject> myTagList = [], myTagEnableList = [];
    WeaponCharge? myWeapon;
    int level;

    public Text? myEnegyText;
    public Slider mySlider;

    /// <summary>A mark, and one that is reached.</summary>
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
        foreach (var mark in myTagList.Concat(myTagEnableList)) mark.Destroy();
        myTagList.Clear();
        myTagEnableList.Clear();
        var width = mySlider.Obj.Area!.Width;
        for (var i = 1; skillEnegy > 0 && i <= (int)(mySlider.Max / skillEnegy); i++)
        {
            myTagList.Add(CreateMark(myTagObj, skillEnegy * width * i / mySlider.Max, true));
            myTagEnableList.Add(CreateMark(myTagEnableObj, skillEnegy * width * i / mySlider.Max, false));
        }
        level = 0;
    }

    static SceneObject CreateMark(SceneObject template, float offset, bool shown)
    {
        var mark = UIUtils.Instantiate(template, template.Parent!);
        mark.LocalPosition = template.LocalPosition + new System.Numerics.Vector3(offset, 0, 0);
        mark.Active = shown;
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
        if (skillEnegy <= 0 || enegy / skillEnegy == level) return;
        level = enegy / skillEnegy;
        for (var i = 0; i < myTagList.Count; i++) (myTagList[i].Active, myTagEnableList[i].Active) = (i >= level, i < level);
    }
}
