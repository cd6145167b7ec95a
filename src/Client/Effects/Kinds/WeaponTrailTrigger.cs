using Engine;

namespace Client;

/// <summary>Shows the weapon's trail while the effect lasts.</summary>
public sealed class WeaponTrailTrigger : WeaponTrigger
{
    Trail? myTrail;

    /// <summary>Seconds in which the trail fades out.</summary>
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
