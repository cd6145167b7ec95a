using System.Collections;
using Engine;

namespace Client;

/// <summary>Lets night fall over the map when the day of the match is over; the lamps come on.</summary>
public sealed class NightFall : Component
{
    public WorldLight myLight;
    public MyGameFreeFight myGame;

    /// <summary>Seconds of dusk.</summary>
    public float myDusk = 8;

    protected override void WhenStarted()
    {
        if (myGame.IsNight) myLight.Blend = 1;
        myGame.OnDaytimeChanged += () => Run(Fall());
    }

    IEnumerator Fall()
    {
        for (; myLight.Blend < 1; myLight.Blend = MathF.Min(1, myLight.Blend + Time.Delta / myDusk)) yield return null;
    }
}
