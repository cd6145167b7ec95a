using System.Collections;
using Engine;

namespace Client;

/// <summary>Makes night fall when the day of a match is over. The lamps switch on.</summary>
public sealed class NightFall : Component
{
    public WorldLight myLight;
    public MyGameFreeFight myGame;

    /// <summary>The duration of dusk, in seconds.</summary>
    public float myDusk = 8;

    protected override void WhenStarted()
    {
        if (myGame.IsNight) myLight.Blend = 1;
        myGame.OnDaytimeChanged += () => Run(FadeToNight());
    }

    IEnumerator FadeToNight()
    {
        for (; myLight.Blend < 1; myLight.Blend = MathF.Min(1, myLight.Blend + Time.Delta / myDusk)) yield return null;
    }
}
