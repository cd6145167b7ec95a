namespace Engine;

/// <summary>The stages in which a frame is drawn, in this order.</summary>
public enum DrawStage
{
    /// <summary>Opaque objects.</summary>
    Solid,
    /// <summary>The ground. It is drawn after everything that stands on it, so that its hidden parts cost nothing.</summary>
    Ground,
    /// <summary>Transparent surfaces, from far to near.</summary>
    Transparent,
    /// <summary>UI elements, in the order in which they are painted.</summary>
    Flat,
}

public enum BlendMode { None, Alpha, Add, Multiply }

/// <summary>The way in which a surface is drawn. Materials choose a shader and set its values.</summary>
/// <param name="Name">The name by which materials choose it.</param>
/// <param name="Program">The program file, followed by the preprocessor symbols that the shader defines, separated by spaces.</param>
/// <param name="Properties">The material values that the program reads.</param>
public sealed record Shader(string Name, string Program, DrawStage Stage, params string[] Properties)
{
    /// <summary>The position among all shaders, by which surfaces are sorted.</summary>
    internal int Order { get; set; }

    public BlendMode Blend { get; init; }

    /// <summary>Whether both sides of a surface are drawn.</summary>
    public bool TwoSided { get; init; }

    public bool CastsShadow { get; init; }

    /// <summary>Whether every mesh gets an outline, regardless of the renderer's setting.</summary>
    public bool HasOutline { get; init; }

    /// <summary>For transparent surfaces: whether the near parts of an object still hide its far ones.</summary>
    public bool HasDepthPrepass { get; init; }

    /// <summary>Whether the mesh's colours are multiplied with the material's "_Color" and "_TintColor".</summary>
    public bool TakesTint { get; init; }

    /// <summary>Whether this shader draws the floor, on which shadows fall.</summary>
    public bool IsFloor { get; init; }

    /// <summary>
    /// Whether areas without shadow have a faster program of their own. This is only worthwhile for surfaces that cover much of the image.
    /// </summary>
    public bool HasBrightVariant { get; init; }

    public override string ToString() => Name;
}
