using System.Numerics;

namespace Engine;

/// <summary>The lighting of a scene. Colours are linear.</summary>
/// <param name="Sun">The direction towards the sun, for a camera that looks along z.</param>
/// <param name="Gloss">How strongly vinyl shines.</param>
/// <param name="HazeNear">The distance from the camera at which objects begin to fade into the haze.</param>
/// <param name="Lamps">The brightness of lamps, from 0 to 1.</param>
/// <param name="Vignette">How dark the corners of the image are, from 0 to 1.</param>
public sealed record SceneLighting(
    Vector3 Sun, Vector3 SunColour, Vector3 Sky, Vector3 Ground, Vector3 Rim, float Gloss,
    Vector3 Haze, float HazeAmount, float HazeNear, float HazeFar,
    Vector3 Shallow, Vector3 Deep, Vector3 Foam, float Lamps, float Vignette)
{
    public static readonly SceneLighting Day = new(
        new(-.55f, .85f, -.42f), new(.63f, .61f, .40f), new(.47f, .43f, .60f), new(.42f, .30f, .38f), new(.35f, .42f, .55f), .28f,
        new(.62f, .88f, .95f), .55f, 17, 34, new(.10f, .66f, .74f), new(.02f, .30f, .58f), new(.92f, 1, .98f), 0, 0);

    public static readonly SceneLighting Night = new(
        new(-.45f, .85f, -.35f), new(.20f, .30f, .54f), new(.19f, .23f, .52f), new(.12f, .09f, .25f), new(.30f, .45f, .95f), .50f,
        new(.03f, .04f, .16f), .55f, 17, 34, new(.08f, .50f, .66f), new(.02f, .16f, .42f), new(.60f, .85f, 1), 1, 1);

    /// <summary>A room, with lamps painted into its walls.</summary>
    public static readonly SceneLighting Lobby = new(
        new(-.45f, .80f, -.75f), new(.66f, .56f, .44f), new(.46f, .40f, .66f), new(.42f, .26f, .42f), new(.55f, .60f, 1), .30f,
        new(.05f, .04f, .18f), 0, 60, 90, new(.10f, .66f, .74f), new(.02f, .30f, .58f), new(.92f, 1, .98f), 0, 1);

    public static SceneLighting Blend(SceneLighting a, SceneLighting b, float fraction)
    {
        if (fraction <= 0) return a;
        if (fraction >= 1) return b;
        return new(
            V(a.Sun, b.Sun), V(a.SunColour, b.SunColour), V(a.Sky, b.Sky), V(a.Ground, b.Ground), V(a.Rim, b.Rim), F(a.Gloss, b.Gloss),
            V(a.Haze, b.Haze), F(a.HazeAmount, b.HazeAmount), F(a.HazeNear, b.HazeNear), F(a.HazeFar, b.HazeFar),
            V(a.Shallow, b.Shallow), V(a.Deep, b.Deep), V(a.Foam, b.Foam), F(a.Lamps, b.Lamps), F(a.Vignette, b.Vignette));

        Vector3 V(Vector3 from, Vector3 to) => Vector3.Lerp(from, to, fraction);
        float F(float from, float to) => float.Lerp(from, to, fraction);
    }
}
