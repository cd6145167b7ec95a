using Base;

namespace Engine;

/// <summary>A named style of text ("button"). Styles are defined in Bundles/Font/styles.xml.</summary>
public sealed record TextStyle
{
    public string Name = "";
    public Font? Font;
    public float Size = 19;
    public Colour Colour = Colour.Black;

    /// <summary>Total width of the outline, half of which lies outside the glyphs; 0 for none.</summary>
    public float Outline;
    public Colour OutlineColour = Colour.Black;

    /// <summary>Width of the outline as a fraction of the font size, for styles that are used in many sizes.</summary>
    public float OutlineShare;

    /// <summary>Total width of a second, wider outline behind the first; 0 for none.</summary>
    public float Rim;
    public Colour RimColour = Colour.White;

    /// <summary>Height of the light upper edge and the dark lower edge of the glyphs.</summary>
    public float Bevel;

    /// <summary>Line height as a multiple of the font's own.</summary>
    public float LineSpacing = 1;
}

/// <summary>Marks settings that contain the name of a text style.</summary>
sealed class TextStyleNameAttribute : NameReferenceAttribute
{
    public override string? GetProblem(object name) => TextStyles.Names.Contains((string)name) ? null
        : $"There is no text style {name}.{Spelling.Hint((string)name, TextStyles.Names)} Styles are in Bundles/Font/styles.xml.";
}
