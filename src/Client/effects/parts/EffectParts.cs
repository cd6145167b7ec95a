using System.Globalization;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>Stretches a beam or a jet to the length that it has room for.</summary>
public class EffectRangeAdjuster : Component
{
    float? current;

    /// <summary>The length that the effect was made for.</summary>
    public float myDefRange = 1;

    /// <summary>Fly as much faster as the effect gets longer.</summary>
    public List<Particles> myParticles = [];

    /// <summary>Are stretched along their own z axis.</summary>
    public List<SceneObject> myItems = [];

    public float myCurRange
    {
        get => current ?? myDefRange;
        set
        {
            if (value == myCurRange) return;
            value = MathF.Max(value, 0.00001f);
            UpdateRange(value / myCurRange);
            current = value;
        }
    }

    protected virtual void UpdateRange(float scale)
    {
        var longer = new Vector3(1, 1, scale);
        foreach (var particles in myParticles) particles.SpeedFactor *= scale;
        foreach (var item in myItems)
            // One that places itself each frame has to know.
            if (item.Get<AttachToBoneTrigger>() is { } placed) placed.myAddistionScale *= longer;
            else item.LocalScale *= longer;
    }
}

/// <summary>A part of an effect that moves by itself, as fast as the effect goes.</summary>
public class SpeedScaledObj : Component
{
    public float mySpeedScale { get; set; } = 1;
    public float DeltaTimeScaled => Time.Delta * mySpeedScale;
}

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
        if (myNumberTex != null && myNumParticle?.Material is { } material) material.MainTexture = myNumberTex.GetTexture(number);
        if ((myNumberTex != null ? myNumParticle : myNumParticles.ElementAtOrDefault(number)) is not { } particles) return;
        Play(particles);
        Play(myEffect?.GetBelow<Particles>());
    }

    static void Play(Particles? particles)
    {
        particles?.Restart();
        particles?.Play();
    }
}
