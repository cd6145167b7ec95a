/*
 * Follows a WeaponCharge by polling it, without listening to events. Init hides the object for
 * other weapons; otherwise it sets the slider's range, rebuilds the marks and draws the first
 * value, in that order, because mark positions depend on the range and ShowEnergy switches
 * existing marks. EachFrame then redraws only when the whole-number energy differs from the
 * slider's value.
 */
using Engine;

namespace Client;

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
        foreach (var mark in myTagList.Concat(myTagEnableList)) mark.Destroy();
        myTagList.Clear();
        myTagEnableList.Clear();
        var width = mySlider.Obj.Area!.Width;
        // With a maximum of 100, a cost of 30 and a width of 200, 100 / 30 gives 3 marks, at
        // offsets 60, 120 and 180. A cost of zero or less gives none.
        for (var i = 1; skillEnegy > 0 && i <= (int)(mySlider.Max / skillEnegy); i++)
        {
            myTagList.Add(CreateMark(myTagObj, skillEnegy * width * i / mySlider.Max, true));
            myTagEnableList.Add(CreateMark(myTagEnableObj, skillEnegy * width * i / mySlider.Max, false));
        }
        // Matches the new marks, which start with the plain one visible, so ShowEnergy can skip
        // the loop while the count is still 0.
        reachedMarks = 0;
    }

    static SceneObject CreateMark(SceneObject template, float offset, bool isActive)
    {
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
        if (skillEnegy <= 0 || enegy / skillEnegy == reachedMarks) return;
        reachedMarks = enegy / skillEnegy;
        // Both lists are filled in pairs, so one index addresses both versions of a mark.
        for (var i = 0; i < myTagList.Count; i++) (myTagList[i].Active, myTagEnableList[i].Active) = (i >= reachedMarks, i < reachedMarks);
    }
}
