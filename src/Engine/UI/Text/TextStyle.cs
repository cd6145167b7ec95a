using Base;

namespace Engine;

/// <summary>How letters look, by name ("button"). The styles stand in Bundles/Font/styles.xml.</summary>
public sealed record TextStyle
{
    public string Name = "";
    public Font? Font;
    public float Size = 19;
    public Colour Colour = Colour.Black;

    /// <summary>The width of the whole stroke round the letters, half of it outside; 0 for none.</summary>
    public float Outline;
    public Colour OutlineColour = Colour.Black;

    /// <summary>The width of the stroke as a share of the letters' size, for styles that are used in many sizes.</summary>
    public float OutlineShare;

    /// <summary>A second, wider stroke behind the first.</summary>
    public float Rim;
    public Colour RimColour = Colour.White;

    /// <summary>How high the light upper and the dark lower edge of the letters are.</summary>
    public float Bevel;

    /// <summary>The height of a line, as a multiple of the font's own.</summary>
    public float LineSpacing = 1;
}

/// <summary>All text styles, read when first asked for.</summary>
sealed class TextStyles : IResource<TextStyles>
{
    readonly Dictionary<string, TextStyle> styles = [];

    static string IResource<TextStyles>.Folder => "Font";

    static TextStyles? IResource<TextStyles>.Load(string path) =>
        Resources.Files.Find(path) is { } file ? new TextStyles(Markup.Read(file)) : null;

    TextStyles(Markup markup)
    {
        var problems = new List<TemplateException>();
        foreach (var style in markup.Children)
            styles[style["name"] ?? ""] = (TextStyle)new TemplateBuilder(problems).ReadRecord(null, typeof(TextStyle), style, 0);
        foreach (var problem in problems) Loop.Log.Error(problem.Message);
    }

    static Dictionary<string, TextStyle> All => Resources.Find<TextStyles>("styles")?.styles ?? [];

    public static TextStyle Find(string name) => All.GetValueOrDefault(name) ?? Default;

    public static IEnumerable<string> Names => All.Keys;

    static readonly TextStyle Default = new();
}

/// <summary>Holds names of text styles.</summary>
sealed class TextStyleNameAttribute : NameReferenceAttribute
{
    public override string? Problem(object name) => TextStyles.Names.Contains((string)name) ? null
        : $"There is no text style {name}.{Spelling.Hint((string)name, TextStyles.Names)} Styles stand in Bundles/Font/styles.xml.";
}
