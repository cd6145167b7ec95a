using Base;
using Engine;

namespace Client;

/// <summary>Fades renderers out and in again. The direction can change midway. Transparent renderers keep their shadow.</summary>
/// <param name="colour">The tint at full opacity; 0.5 in all components leaves the renderers as they are.</param>
public sealed class RendererFader(IReadOnlyList<Renderer> renderers, Colour colour)
{
    readonly List<TransparentObject> covers = [];

    /// <summary>Current opacity, from 0 to 1.</summary>
    float opacity = 1;

    /// <summary>Moves the opacity towards a target value.</summary>
    /// <returns>Whether it hasn't reached the target yet.</returns>
    public bool Step(float target, float change)
    {
        if (opacity == target) return false;
        if (covers.Count == 0)
            foreach (var renderer in renderers)
                if (renderer is not Particles) covers.Add(TransparentObject.CreateWithShadow(renderer));
        opacity = opacity < target ? MathF.Min(target, opacity + change) : MathF.Max(target, opacity - change);
        foreach (var cover in covers) cover.SetColor(colour with { A = colour.A * opacity });
        if (opacity == 1) Reset();
        return opacity != target;
    }

    /// <summary>Makes the renderers opaque immediately.</summary>
    public void Reset()
    {
        opacity = 1;
        foreach (var cover in covers) ShaderEffect.Destroy(cover);
        covers.Clear();
    }
}
