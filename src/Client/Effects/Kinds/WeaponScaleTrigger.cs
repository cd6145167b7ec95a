using Engine;

namespace Client;

/// <summary>Makes the weapon larger or smaller during a skill.</summary>
public sealed class WeaponScaleTrigger : WeaponTrigger
{
    float myTimeElapsed;

    public float myFromScale, myToScale;

    /// <summary>In seconds of the skill.</summary>
    public float myStartTime, myDuration;

    /// <summary>Starts from the weapon's normal size, which is kept if <see cref="myToScale"/> is 0.</summary>
    public bool myUseOriginScale = true;
    public bool myRestoreScaleWhileBreak;

    /// <summary>Also scales the indicators on the ground that help to aim.</summary>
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
        var plannedChange = myToScale - myFromScale;
        if (myUseOriginScale)
        {
            myFromScale = myWeapon.myScale;
            if (myToScale == 0) myToScale = myFromScale;
        }
        // Whatever the initial size, keep the speed of growth that the template defines.
        var change = myToScale - myFromScale;
        if (myDuration > 0 && change != 0 && plannedChange != 0) myDuration *= change / plannedChange / (SkillSpeed * SkillSpeed);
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
        // End the effect if the weapon has left the hand.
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
        // The effect's object exists until the end of the frame, so disable this component before it changes the size again.
        Enabled = false;
        UpdateIndicate(1);
        if (myRestoreScaleWhileBreak && myWeapon.IsAlive()) myWeapon.UpdateScale(force: true, immediate: true);
    }

    void UpdateIndicate(float scale)
    {
        if (myUpdateIndicate && mySourceCharacter.IsAlive()) IndicateManager.Instance?.UpdateScale(mySourceCharacter, scale);
    }
}
