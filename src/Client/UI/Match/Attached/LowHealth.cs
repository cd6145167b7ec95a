using Base;
using Engine;

namespace Client;

/// <summary>Colours of health bars. They change below one third of the health, and pulse below one sixth.</summary>
static class LowHealth
{
    const float Low = 1 / 3f, Critical = 1 / 6f;

    /// <summary>Returns a value that oscillates between 0 and 1 twice per second while health is critical; otherwise 0.</summary>
    public static float Pulse(float health) =>
        health is > 0 and < Critical ? 0.5f + MathF.Sin((float)(Time.Seconds % 1) * 2 * MathF.Tau) / 2 : 0;

    public static Colour GetColour(float health, Colour usual, Colour low) =>
        health < Low ? Colour.Lerp(low, Colour.White, Pulse(health)) : usual;
}
