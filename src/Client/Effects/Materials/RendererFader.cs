using Base;
using Engine;

namespace Client;

/// <summary>
/// Makes renderers see-through and solid again, step by step. One that turns round midway goes on from where it is. What is veiled keeps
/// its shadow.
/// </summary>
/// <param name="colour">What whole ones are tinted with; a half in all its parts leaves them as they are.</param>
public sealed class RendererFader(IReadOnlyList<Renderer> renderers, Colour colour)
{
    readonly List<TransparentObject> covers = [];

    /// <summary>How much is seen of them: 1 is all.</summary>
    float level = 1;

    /// <summary>Goes on towards a level.</summary>
    /// <returns>Whether it is still on its way.</returns>
    public bool Step(float to, float change)
    {
        if (level == to) return false;
        if (covers.Count == 0)
            foreach (var renderer in renderers)
                if (renderer is not Particles) covers.Add(TransparentObject.CreateWithShadow(renderer));
        level = level < to ? MathF.Min(to, level + change) : MathF.Max(to, level - change);
        foreach (var cover in covers) cover.SetColor(colour with { A = colour.A * level });
        if (level == 1) Drop();
        return level != to;
    }

    /// <summary>They are whole again at once.</summary>
    public void Drop()
    {
        level = 1;
        foreach (var cover in covers) ShaderEffect.Destroy(cover);
        covers.Clear();
    }
}
