namespace Engine;

/// <summary>When something is drawn within a picture; earlier ones first.</summary>
public enum DrawStage
{
    /// <summary>Toys and props.</summary>
    Solid,
    /// <summary>Ground, drawn after what stands on it, so that what is hidden costs nothing.</summary>
    Ground,
    /// <summary>What one can see through, from far to near.</summary>
    Clear,
    /// <summary>Interface elements, in the order in which they are painted.</summary>
    Flat,
}

public enum BlendMode { None, Alpha, Add, Multiply }

/// <summary>How a surface is drawn. Materials name one and give it values.</summary>
/// <param name="Name">The name by which materials choose it.</param>
/// <param name="Program">The program file, and what is switched on in it, with spaces between.</param>
/// <param name="Properties">The values that it reads.</param>
public sealed record Shader(string Name, string Program, DrawStage Stage, params string[] Properties)
{
    /// <summary>Where it stands among all shaders.</summary>
    internal int Order { get; set; }

    public BlendMode Blend { get; init; }

    /// <summary>Whether both sides of a surface are drawn.</summary>
    public bool TwoSided { get; init; }

    public bool CastsShadow { get; init; }

    /// <summary>Whether it draws a line round every mesh, whatever the renderer says.</summary>
    public bool HasOutline { get; init; }

    /// <summary>Of things that one can see through: whether their near parts hide their far ones all the same.</summary>
    public bool HasDepthPrepass { get; init; }

    /// <summary>Whether the colours "_Color" and "_TintColor" of a material are multiplied with those of the mesh.</summary>
    public bool TakesTint { get; init; }

    /// <summary>Whether it is the floor that shadows fall on.</summary>
    public bool IsFloor { get; init; }

    /// <summary>Whether it covers so much of a picture that it is worth a program of its own where no shadow lies.</summary>
    public bool HasBrightVariant { get; init; }

    public override string ToString() => Name;
}
