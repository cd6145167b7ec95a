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
        secondsUntilUpdate = UpdateInterval;
        UpdateBullet();
    }

    void UpdateBullet()
    {
        if (!myWeapon.IsAlive() || myWeapon.myOwner == null || MeManager.MainCharacterEntity is not { } me) return;
        var entity = myWeapon.myWeaponWithBulletEntity!;
        var max = Formula.MAX_BULLET(entity.BulletInfo.Bullet, Formula.MergeKitProp(me.GetPropDict(), entity.KitPropDict));
        if (max < 1) return;
        var left = (int)MathF.Floor(Formula.Int2Float(myWeapon.GetBullet()) * max);
        myBulletText.Content = $"{left}/{max}";
        SetBulletNum(left, max);
    }

    void SetBulletNum(int count, int max)
    {
        var visibleCount = Math.Min(max, myBulletObj.Length);
        var fullCount = (int)MathF.Ceiling(visibleCount * ((float)count / max));
        foreach (var (i, pip) in myBulletObj.Index())
        {
            pip.Obj.Active = i < visibleCount;
            pip.Colour = i < fullCount ? myFullColor : myEmptyColor;
        }
    }
}
