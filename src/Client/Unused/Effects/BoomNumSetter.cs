using System.Globalization;
using Engine;

namespace Client;

/// <summary>Shows a number as a burst of particles; one below 0 is a bang without a number.</summary>
public sealed class BoomNumSetter : StringSetter
{
    /// <summary>Plays its particles with each number.</summary>
    public SceneObject? myEffect;

    /// <summary>Plays in place of a number below 0.</summary>
    public SceneObject? myBoom;

    /// <summary>One for each number from 0 on.</summary>
    public Particles[] myNumParticles = [];

    public string myNum = "";

    /// <summary>With it, one system shows any number.</summary>
    public NumberTexture? myNumberTex;
    public Particles? myNumParticle;

    public void SetN() => Set(myNum);

    public override void Set(string text)
    {
        var number = int.Parse(text, CultureInfo.InvariantCulture);
        if (number < 0)
        {
            Play(myBoom?.Get<Particles>());
            return;
        }
        var particles = myNumberTex == null ? myNumParticles.ElementAtOrDefault(number) : myNumParticle;
        if (particles == null) return;
        if (myNumberTex != null && particles.Material is { } material) material.MainTexture = myNumberTex.GetTexture(number);
        Play(particles);
        Play(myEffect?.FindInChildren<Particles>());
    }

    static void Play(Particles? particles)
    {
        particles?.Restart();
        particles?.Play();
    }
}
