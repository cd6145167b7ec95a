namespace Engine;

/// <summary>The stage of a frame in which something is drawn; earlier ones first.</summary>
public enum DrawStage
{
    /// <summary>Toys and props.</summary>
    Solid,
    /// <summary>The ground. It is drawn after everything that stands on it, so that its hidden parts cost nothing.</summary>
    Ground,
    /// <summary>Transparent surfaces, from far to near.</summary>
    Transparent,
    /// <summary>Interface elements, in the order in which they are painted.</summary>
    Flat,
}

public enum BlendMode { None, Alpha, Add, Multiply }

/// <summary>The way in which a surface is drawn. Materials choose a shader and set its values.</summary>
/// <param name="Name">The name by which materials choose it.</param>
/// <param name="Program">The program file, followed by the words that the shader defines in it, separated by spaces.</param>
/// <param name="Properties">The values that it reads.</param>
public sealed record Shader(string Name, string Program, DrawStage Stage, params string[] Properties)
{
    /// <summary>The position among all shaders, by which surfaces are sorted.</summary>
    internal int Order { get; set; }

    public BlendMode Blend { get; init; }

    /// <summary>Whether both sides of a surface are drawn.</summary>
    public bool TwoSided { get; init; }

    public bool CastsShadow { get; init; }

    /// <summary>Whether it draws an outline around every mesh, regardless of the renderer's setting.</summary>
    public bool HasOutline { get; init; }

    /// <summary>For transparent surfaces: whether the near parts of an object still hide its far ones.</summary>
    public bool HasDepthPrepass { get; init; }

    /// <summary>Whether the colours "_Color" and "_TintColor" of a material are multiplied with those of the mesh.</summary>
    public bool TakesTint { get; init; }

    /// <summary>Whether it is the floor that shadows fall on.</summary>
    public bool IsFloor { get; init; }

    /// <summary>Whether it covers so much of the image that a separate program for areas without shadow is worthwhile.</summary>
    public bool HasBrightVariant { get; init; }

    public override string ToString() => Name;
}
