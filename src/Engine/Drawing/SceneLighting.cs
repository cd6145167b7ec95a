using System.Numerics;

namespace Engine;

/// <summary>The lighting of a scene, by default daylight. Colours are linear.</summary>
public sealed record SceneLighting
{
    /// <summary>The direction towards the sun, for a camera that looks along z.</summary>
    public Vector3 Sun = new(-.55f, .85f, -.42f);

    public Vector3 SunColour = new(.63f, .61f, .40f), Sky = new(.47f, .43f, .60f), Ground = new(.42f, .30f, .38f);

    /// <summary>The colour of the light from behind, which shows at the edges of objects.</summary>
    public Vector3 Rim = new(.35f, .42f, .55f);

    /// <summary>How strongly glossy surfaces shine.</summary>
    public float Gloss = .28f;

    /// <summary>The colour that distant objects fade into.</summary>
    public Vector3 Haze = new(.62f, .88f, .95f);

    public float HazeAmount = .55f;

    /// <summary>The distances from the camera at which objects begin to fade into the haze, and have faded completely.</summary>
    public float HazeNear = 17, HazeFar = 34;

    /// <summary>The colours of water.</summary>
    public Vector3 Shallow = new(.10f, .66f, .74f), Deep = new(.02f, .30f, .58f), Foam = new(.92f, 1, .98f);

    /// <summary>The brightness of lamps, from 0 to 1.</summary>
    public float Lamps;

    /// <summary>How dark the corners of the image are, from 0 to 1.</summary>
    public float Vignette;

    public static SceneLighting Blend(SceneLighting a, SceneLighting b, float fraction)
    {
        if (fraction <= 0) return a;
        if (fraction >= 1) return b;
        return new()
        {
            Sun = V(a.Sun, b.Sun), SunColour = V(a.SunColour, b.SunColour), Sky = V(a.Sky, b.Sky), Ground = V(a.Ground, b.Ground),
            Rim = V(a.Rim, b.Rim), Gloss = F(a.Gloss, b.Gloss),
            Haze = V(a.Haze, b.Haze), HazeAmount = F(a.HazeAmount, b.HazeAmount),
            HazeNear = F(a.HazeNear, b.HazeNear), HazeFar = F(a.HazeFar, b.HazeFar),
            Shallow = V(a.Shallow, b.Shallow), Deep = V(a.Deep, b.Deep), Foam = V(a.Foam, b.Foam),
            Lamps = F(a.Lamps, b.Lamps), Vignette = F(a.Vignette, b.Vignette),
        };

        Vector3 V(Vector3 from, Vector3 to) => Vector3.Lerp(from, to, fraction);
        float F(float from, float to) => float.Lerp(from, to, fraction);
    }
}
