using System.Globalization;
using Engine;

namespace Client;

/// <summary>Shows a number as a burst of particles. A negative number shows an explosion instead.</summary>
public sealed class BoomNumSetter : StringSetter
{
    /// <summary>Contains the particles that are played with every number.</summary>
    public SceneObject? myEffect;

    /// <summary>Contains the particles that are played instead of a negative number.</summary>
    public SceneObject? myBoom;

    /// <summary>The particles for each number, starting at 0.</summary>
    public Particles[] myNumParticles = [];

    public string myNum = "";

    /// <summary>If set, provides a texture of the number for <see cref="myNumParticle"/>.</summary>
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
