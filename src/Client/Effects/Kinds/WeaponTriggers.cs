using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Does something with the weapon that a character holds.</summary>
public abstract class WeaponTrigger : BaseTrigger
{
    protected Weapon? myWeapon { get; set; }

    /// <summary>None is found for an effect that has ended before its start.</summary>
    protected bool FindWeapon()
    {
        if (!this.IsAlive()) return false;
        myWeapon = mySourceCharacter?.myEquipAgent.myWeapon;
        return myWeapon != null;
    }
}

/// <summary>Plays a state of the weapon.</summary>
public sealed class WeaponAnimTrigger : WeaponTrigger
{
    public string myAnim = "";

    /// <summary>Seconds.</summary>
    public float transitionDuration = 0.05f;

    protected override void WhenStarted()
    {
        if (FindWeapon()) myWeapon!.PlayAnimation(myAnim, transitionDuration);
        EndAndDestroy();
    }
}

/// <summary>Lets the weapon grow or shrink while a skill goes on.</summary>
public sealed class WeaponScaleTrigger : WeaponTrigger
{
    float myTimeElapsed;

    public float myFromScale, myToScale;

    /// <summary>Seconds of the skill until it begins, and that it takes.</summary>
    public float myStartTime, myDuration;

    /// <summary>Begins with the weapon's present size; without another size to reach, it keeps that.</summary>
    public bool myUseOriginScale = true;
    public bool myRestoreScaleWhileBreak;

    /// <summary>The signs on the floor that help to aim grow, too.</summary>
    public bool myUpdateIndicate;

    float SkillSpeed => Skill is { Speed: > 0 } skill ? skill.Speed : 1;

    protected override void WhenStarted()
    {
        if (!FindWeapon() && this.IsAlive()) myWeapon = mySource.Get<Weapon>();
        if (myWeapon?.myOwner == null)
        {
            EndAndDestroy();
            return;
        }
        var planned = myToScale - myFromScale;
        if (myUseOriginScale)
        {
            myFromScale = myWeapon.myScale;
            if (myToScale == 0) myToScale = myFromScale;
        }
        // Whatever size it begins with, it grows as fast as the template says.
        var change = myToScale - myFromScale;
        if (myDuration > 0 && change != 0 && planned != 0) myDuration *= change / planned / (SkillSpeed * SkillSpeed);
        if (myDuration > 0)
        {
            LateFrame();
            return;
        }
        myWeapon.UpdateScaleFake(myToScale);
        EndAndDestroy();
    }

    protected override void LateFrame()
    {
        if (myDuration <= 0 || !myWeapon.IsAlive()) return;
        // It may leave the hand in the middle of the skill.
        if (myWeapon.myOwner == null)
        {
            EndAndDestroy();
            return;
        }
        myTimeElapsed += Time.Delta;
        var time = (myTimeElapsed - myStartTime) / SkillSpeed;
        if (time <= 0) return;
        UpdateIndicate(myWeapon.UpdateScaleFake(float.Lerp(myFromScale, myToScale, MathF.Min(time / myDuration, 1))));
    }

    public void OnTriggerEnd()
    {
        // Its object is there until the end of the frame, and must not take the size back.
        Enabled = false;
        UpdateIndicate(1);
        if (myRestoreScaleWhileBreak && myWeapon.IsAlive()) myWeapon.UpdateScale(force: true, immediate: true);
    }

    void UpdateIndicate(float scale)
    {
        if (myUpdateIndicate && mySourceCharacter.IsAlive()) IndicateManager.Instance?.UpdateScale(mySourceCharacter, scale);
    }
}

/// <summary>Lets a weapon float and turn where it can be taken.</summary>
public sealed class WeaponSpawnTrigger : BaseTrigger
{
    /// <summary>So slow that nobody sees it move.</summary>
    const float StillDuration = 1000;

    Weapon? myWeapon;
    Vector3 myFloatFrom, myFloatTo;
    Quaternion myRot = Quaternion.Identity;

    /// <summary>How it is held while it turns.</summary>
    Quaternion spawnRotation = Quaternion.Identity;
    float myTime;

    /// <summary>From the highest place to the lowest, over one round.</summary>
    public Curve? myFloatCurve;

    /// <summary>Seconds of a round.</summary>
    public float myFloatDuration;

    public float Duration => myFloatDuration > 0 ? myFloatDuration : StillDuration;

    protected override void WhenStarted()
    {
        myWeapon = mySource.Get<Weapon>();
        if (myWeapon == null) return;
        if (GameEntityManager.Instance.GetEntityInfo(myWeapon.myClassId) is WeaponInfo info) spawnRotation = Space.Rotation(info.SpawnRotation);
        mySource.LocalScale = myWeapon.mySpawnScale;
        myFloatFrom = mySource.Position + myWeapon.mySpawnFloatOffset;
        myFloatTo = mySource.Position - myWeapon.mySpawnFloatOffset;
    }

    protected override void EachFrame()
    {
        if (!myWeapon.IsAlive()) return;
        if (myWeapon.mySpawnRotationSpeed != Vector3.Zero)
        {
            myRot *= Space.Rotation(myWeapon.mySpawnRotationSpeed * Time.Delta);
            mySource.Rotation = myRot * spawnRotation;
        }
        if (myWeapon.mySpawnFloatOffset == Vector3.Zero) return;
        myTime = (myTime + Time.Delta / Duration) % 1;
        mySource.Position = Vector3.Lerp(myFloatFrom, myFloatTo, Math.Clamp(myFloatCurve?.Evaluate(myTime) ?? 0, 0, 1));
    }

    /// <summary>In the same frame it may be in somebody's hand already.</summary>
    public void OnTriggerEnd() => myWeapon = null;
}

/// <summary>Draws the weapon's way into the air while the effect lasts.</summary>
public sealed class WeaponTrailTrigger : WeaponTrigger
{
    Trail? myTrail;

    /// <summary>Seconds in which it goes.</summary>
    public float myFadeoutTime = 0.2f;

    protected override void WhenStarted()
    {
        if (FindWeapon()) myTrail = myWeapon!.myTrail;
        if (myTrail != null) myTrail.Activate();
        else EndAndDestroy();
    }

    public void OnTriggerEnd()
    {
        if (myTrail.IsAlive()) myTrail.FadeOut(myFadeoutTime);
    }
}
